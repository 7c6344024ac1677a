#include "core/audio/audio_util.h"
#include "core/client_global.h"
#include "core/game_config.h"
#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "core/text/string_format.h"
#include "core/ui/ui_mgr.h"
#include "engine/app/log.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "persistence/db_server.h"
#include "persistence/net/pack_save.h"
#include "ui/common/masked_request.h"

#include <charconv>

namespace {

enum eText { Title = 5190, Sent = 5204, NotSent = 5205, NoSave = 5207, NoServer = 5208 };

std::string GetText(eText eID)
{
    return CLanguageMgr::Instance().GetString(eID);
}

// In the units that the server counts: rare letters take two.
int32_t LengthOf(std::string_view szText)
{
    int32_t nLength = 0;
    for (const char c : szText)
        nLength += (uint8_t(c) & 0xC0) == 0x80 ? 0 : uint8_t(c) >= 0xF0 ? 2 : 1;
    return nLength;
}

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

void ShowResult(const std::string& szText)
{
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Normal, GetText(Title), szText);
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
    constexpr int32_t nLimit = DGameConfig::nAdvice_TextLengthLimit;
    const int32_t nLength = LengthOf(m_pInput->Content());
    const bool bSendable = nLength > 0 && nLength <= nLimit;
    const std::string szFormat = CStringFormat::GetStringAfterReplace(bSendable ? "{0}/{1}" : "<CR>{0}<CEND>/{1}");
    GetNode<engine::Text>("Lb_TextCount")->SetText(CStringFormat::Fill(szFormat, nLength, nLimit));

    engine::Object* pSend = GetNode("Bt_Send");
    pSend->Get<engine::Button>()->SetEnabled(bSendable);
    for (engine::Graphic* pGraphic : pSend->GetAllBelow<engine::Graphic>())
        pGraphic->SetAlpha(bSendable ? 1 : 0.5f);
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
        return ShowResult(GetText(NotSent) + GetText(NoSave));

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
                        ShowResult(GetText(Sent));
                    }},
                   {*this, [](std::optional<uint32_t> nErrorCode, const std::string& szMsg) {
                        const bool bNoServer = !nErrorCode && szMsg.empty();
                        ShowResult(GetText(NotSent) + (bNoServer ? GetText(NoServer) : szMsg));
                    }});
}
