#include "core/audio/audio_util.h"
#include "core/game_config.h"
#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "engine/app/log.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "persistence/db_server.h"
#include "persistence/net/masked_request.h"
#include "persistence/net/pack_save.h"
#include "ui/common/sending.h"

#include <charconv>

namespace {

enum eText { Title = 5190, NoSave = 5207 };

// A toggle's name carries its type: "Toggle_2", "Toggle_99_Good".
uint32_t TypeOf(const std::string& szName)
{
    uint32_t nType = 1;
    if (const size_t nAt = szName.find('_'); nAt != std::string::npos)
        std::from_chars(szName.data() + nAt + 1, szName.data() + szName.size(), nType);
    return nType;
}

// Empty when there is none.
Server::Bytes PackSave()
{
    std::error_code ignored;
    if (!std::filesystem::exists(CAccountUtil::GetDBPath() + CDBServer::szDBName_GameWorld, ignored))
        return {};
    try {
        return Server::PackSave();
    } catch (const std::exception& error) {
        engine::log::Error("CUI_Comman_Advice PackSave error : {}", error.what());
        return {};
    }
}

} // namespace

// Lets the player tell us something. The save goes along, so that we see what the player saw.
class CUI_Comman_Advice : public CUIBase_SecondWnd {
public:
    // The Escape key does nothing here: what was typed stays.
    CUI_Comman_Advice()
    {
        m_onEscapeCallback = {*this, [] {}};
    }

protected:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Send", &CUI_Comman_Advice::OnClickSend);
        m_pInput = GetNode<engine::InputField>("InputField_Content");
        for (engine::Toggle* pToggle : GetNode("Panel_ToggleGroup")->GetAllBelow<engine::Toggle>())
            pToggle->changed.Add(*this, &CUI_Comman_Advice::OnToggleChange);
        m_pInput->changed.Add(*this, [this](const std::string&) { UpdateState(); });
        return true;
    }

    bool OnShowPre() override
    {
        if (!CanSend(Title))
            return false;
        GetNode<engine::Toggle>("Panel_ToggleGroup")->SetOn(true); // the first one
        m_pInput->SetContent({});
        UpdateState();
        return true;
    }

private:
    void OnToggleChange(bool bOn)
    {
        if (bOn && IsVisable())
            CAudioUtil::Instance().PlayClickSound();
    }
    void UpdateState();
    void OnClickSend();
    uint32_t GetType() const;

    engine::Ref<engine::InputField> m_pInput;
    CMaskedRequest m_request;
};
static const CWndMaker<CUI_Comman_Advice> s_maker(CUIDefine::UI_Common_Advice, "UI_Common_Advice");

void CUI_Comman_Advice::UpdateState()
{
    ShowTextCount(*this, *m_pInput, DGameConfig::nAdvice_TextLengthLimit, "Bt_Send");
}

uint32_t CUI_Comman_Advice::GetType() const
{
    for (const engine::Toggle* pToggle : GetNode("Panel_ToggleGroup")->GetAllBelow<engine::Toggle>()) {
        if (pToggle->IsOn())
            return TypeOf(pToggle->GetObject().Name());
    }
    return 1;
}

void CUI_Comman_Advice::OnClickSend()
{
    const Server::Bytes save = PackSave();
    if (save.empty())
        return TellNotSent(Title, {}, TextOf(NoSave));

    const Server::sNetwork_SendAdvice_Req request{
        .nUserID = CAccountUtil::user_id(),
        .nType = GetType(),
        .szMD5 = CStreamUtil::GetMD5Hash(save),
        .szText = m_pInput->Content(),
    };
    m_request.Send(CAccountUtil::GetServerIP_DB(), Server::eNetworkCommand::SendAdvice,
                   Server::CNetUtil::Pack(request, save),
                   {*this,
                    [this](const Server::Bytes&) {
                        Hide();
                        TellSent(Title);
                    }},
                   {*this, [](std::optional<uint32_t> nErrorCode, const std::string& szMsg) {
                        TellNotSent(Title, nErrorCode, szMsg);
                    }});
}
