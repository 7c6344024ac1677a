#include "core/text/language_mgr.h"
#include "core/text/string_format.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "persistence/db_server.h"
#include "ui/common/save_part.h"

#include <fmt/chrono.h>

namespace {

// The save point's: it shows when the world was saved last, and saves it.
class CUI_Game_Save : public CUIBase_SecondWnd {
    static constexpr int32_t TEXT_GAME_TIME = 5003;

    bool OnLoadWidget() override
    {
        OnClick("Bt_Client", &CUI_Game_Save::OnClickSaveClient);
        GetNode<engine::Toggle>("Toggle_AutoSave")->changed.Add(*this, [](bool bIsOn) {
            CDBServer::Instance().SetSaveDBEnable(bIsOn);
        });
        return true;
    }
    bool OnShowPre() override
    {
        GetNode<engine::Toggle>("Toggle_AutoSave")->SetOn(CDBServer::Instance().IsAutoSaveDB());
        UpdateView(false);
        return true;
    }
    void UpdateView(bool bIsSaving)
    {
        GetNode<engine::Button>("Bt_Client")->SetInteractable(!bIsSaving);
        GetNode("Panel_Have")->SetActive(!bIsSaving);
        GetNode("Panel_Block")->SetActive(bIsSaving);
        if (bIsSaving)
            return;
        CDBServer& server = CDBServer::Instance();
        const int32_t nTime = server.GetGameTimeFromDB().value_or(0);
        const std::string szGameTime =
            CStringFormat::Fill(CLanguageMgr::Instance().GetString(TEXT_GAME_TIME), nTime / CGameTime::DAY,
                                fmt::format("{:02}", nTime % CGameTime::DAY / CGameTime::HOUR),
                                fmt::format("{:02}", nTime % CGameTime::HOUR / CGameTime::MINUTE));
        const bool bExists = server.IsDBExist(CDBServer::szDBName_GameWorld);
        const std::time_t nWritten = bExists ? std::chrono::system_clock::to_time_t(server.GetRealTimeWithDB()) : 0;
        GetNode<engine::Text>("Lb_GameTime")->SetText(szGameTime);
        GetNode<engine::Text>("Lb_FileTime")
            ->SetText(bExists ? fmt::format("{:%Y-%m-%d %H:%M}", fmt::localtime(nWritten)) : "");
    }
    void OnClickSaveClient()
    {
        auto* pSave = Played::DirectorPart<CSavePart>();
        if (!pSave)
            return;
        UpdateView(true);
        pSave->SaveClient({*this, [this](bool) { UpdateView(false); }});
    }
};
const CWndMaker<CUI_Game_Save> s_maker(CUIDefine::UI_Game_Save, "UI_Game_Save");

} // namespace
