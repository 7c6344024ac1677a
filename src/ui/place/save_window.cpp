#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/platform/account_util.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "persistence/db_server.h"
#include "persistence/save_part.h"

#include <fmt/chrono.h>

namespace {

enum eText : int32_t { CloudSave = 1943, GuestTitle = 1954, GuestText = 1955, GameTime = 5003, AgainIn = 5030 };
constexpr float LOOK_SECONDS = 0.1f;

std::string GetGameTimeText(int32_t nSecond)
{
    return TextOf(GameTime, nSecond / CGameTime::DAY, fmt::format("{:02}", nSecond % CGameTime::DAY / CGameTime::HOUR),
                  fmt::format("{:02}", nSecond % CGameTime::HOUR / CGameTime::MINUTE));
}

std::string GetFileTimeText(std::time_t nTime)
{
    return fmt::format("{:%Y-%m-%d %H:%M}", fmt::localtime(nTime));
}

// The save point's: it shows when the world was saved last, and saves it.
class CUI_Game_Save : public CUIBase_SecondWnd {

    bool OnLoadWidget() override
    {
        OnClick("Bt_Client", &CUI_Game_Save::OnClickSaveClient);
        OnClick("Bt_Upload", &CUI_Game_Save::OnClickSaveServer);
        GetNode<engine::Toggle>("Toggle_AutoSave")->changed.Add(*this, [this](bool bIsOn) {
            if (IsVisable()) // else it only comes to show what is set
                CAudioUtil::Instance().PlayClickSound();
            CDBServer::Instance().SetSaveDBEnable(bIsOn);
        });
        return true;
    }
    bool OnShowPre() override
    {
        GetNode<engine::Toggle>("Toggle_AutoSave")->SetOn(CDBServer::Instance().IsAutoSaveDB());
        UpdateView();
        return true;
    }
    // One that was asked for before may still wait for its moment.
    void UpdateView()
    {
        const auto* pSave = Played::DirectorPart<CSavePart>();
        const bool bIsSaving = pSave && pSave->IsSaving();
        GetNode<engine::Button>("Bt_Client")->SetInteractable(!bIsSaving);
        GetNode<engine::Button>("Bt_Upload")->SetInteractable(!bIsSaving);
        GetNode("Bt_Upload")->SetActive(!CAccountUtil::GetServerIP_DB().empty());
        GetNode("Panel_Have")->SetActive(!bIsSaving);
        GetNode("Panel_Block")->SetActive(bIsSaving);
        if (bIsSaving) {
            After(LOOK_SECONDS, *this, &CUI_Game_Save::UpdateView);
            return;
        }
        CDBServer& server = CDBServer::Instance();
        const bool bExists = server.IsDBExist(CDBServer::szDBName_GameWorld);
        const std::time_t nWritten = bExists ? std::chrono::system_clock::to_time_t(server.GetRealTimeWithDB()) : 0;
        GetNode<engine::Text>("Lb_GameTime")->SetText(GetGameTimeText(server.GetGameTimeFromDB().value_or(0)));
        GetNode<engine::Text>("Lb_FileTime")->SetText(bExists ? GetFileTimeText(nWritten) : "");
    }
    void OnClickSaveClient()
    {
        if (auto* pSave = Played::DirectorPart<CSavePart>())
            pSave->SaveClient({});
        UpdateView();
    }
    // A guest's save belongs to a device, not to somebody.
    void OnClickSaveServer()
    {
        if (!CPlatformUtil::IsBindedAccount()) {
            CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(
                eTipsUrgentType::Error, TextOf(GuestTitle), TextOf(GuestText), {*this, &CUI_Game_Save::BindAccount});
            return;
        }
        Hide();
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_SaveServer);
    }
    void BindAccount()
    {
        if (CPlatformUtil::IsChannel_Pavrin())
            CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Common_BindAccountType);
        else
            CPlatformUtil::RequestBindAccount();
    }
};
const CWndMaker<CUI_Game_Save> s_maker(CUIDefine::UI_Game_Save, "UI_Game_Save");

// What the account has in the cloud, and how soon it takes the next save.
class CUI_Game_SaveServer : public CUIBase_SecondWnd {
    using Answer = Server::sNetwork_RequestCloudDBInfo_Res;

    bool OnLoadWidget() override
    {
        OnClick("Bt_Save", &CUI_Game_SaveServer::OnClickSave);
        return true;
    }
    void OnShowEnd() override
    {
        CUIBase_SecondWnd::OnShowEnd();
        ShowSave({});
        m_request.Send(CAccountUtil::GetServerIP_DB(), Server::eNetworkCommand::RequestCloudDBInfo,
                       Server::CNetUtil::Pack(Server::sNetwork_RequestCloudDBInfo_Req{{CAccountUtil::user_id()}}),
                       {*this, &CUI_Game_SaveServer::OnRequestCloudDBInfoSucc},
                       {*this, [this](std::optional<uint32_t>, const std::string& szMsg) { Fail(szMsg); }});
    }
    void OnHideEnd() override { m_cooling.End(); }

    void OnRequestCloudDBInfoSucc(const Server::Bytes& answer)
    {
        const auto message = Server::CNetUtil::Unpack<Answer>(answer);
        if (!message || !message->trailing.empty())
            return Fail("");
        ShowSave(message->record);
    }
    void Fail(const std::string& szMsg)
    {
        Hide();
        CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Error, TextOf(CloudSave), szMsg);
    }

    void ShowSave(const Answer& save)
    {
        GetNode<engine::Text>("Lb_GameTime")->SetText(GetGameTimeText(int32_t(save.nGameTime)));
        GetNode<engine::Text>("Lb_FileTime")
            ->SetText(save.bExist ? GetFileTimeText(Server::CNetWorkDefine::timeStart + save.nFileTimeSpamp) : "");
        m_nColdTimeCount = save.bExist ? save.nColdTimeSecond : 0;
        UpdateViewByTimeCount();
        if (m_nColdTimeCount > 0)
            m_cooling = Every(1, *this, &CUI_Game_SaveServer::OnTimer);
    }
    void OnTimer()
    {
        --m_nColdTimeCount;
        UpdateViewByTimeCount();
    }
    void UpdateViewByTimeCount()
    {
        const bool bIsCooling = m_nColdTimeCount > 0;
        GetNode<engine::Button>("Bt_Save")->SetInteractable(!bIsCooling);
        GetNode("Lb_TimeCount")->SetActive(bIsCooling);
        GetNode<engine::Text>("Lb_TimeCount")
            ->SetText(TextOf(AgainIn, fmt::format("{:02}:{:02}:{:02}", m_nColdTimeCount / 3600,
                                                  m_nColdTimeCount / 60 % 60, m_nColdTimeCount % 60)));
        if (!bIsCooling)
            m_cooling.End();
    }

    void OnClickSave()
    {
        if (auto* pSave = Played::DirectorPart<CSavePart>())
            pSave->SaveServer({*this, [this](bool) { Hide(); }});
    }

    CMaskedRequest m_request;
    engine::Token m_cooling;
    uint32_t m_nColdTimeCount = 0; // seconds
};
const CWndMaker<CUI_Game_SaveServer> s_serverMaker(CUIDefine::UI_Game_SaveServer, "UI_Game_SaveServer");

} // namespace
