#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/platform/account_util.h"
#include "core/platform/attribution.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "engine/audio/audio_source.h"
#include "engine/draw/screen.h"
#include "engine/tween/tween.h"
#include "parts/clock_part.h"
#include "persistence/db_server.h"
#include "persistence/net/masked_request.h"
#include "shell/menu/enter_world.h"
#include "shell/menu/start_confirm.h"
#include "shell/nodes.h"

namespace {

constexpr std::string_view PLACE = "mainscene_bg_1";
constexpr int32_t TEXT_SAVED_TIME = 5028;
constexpr std::string_view SLIDING[] = {"Bt_Continue", "Bt_Start", "Bt_Option", "Bt_Quit", "Bt_Advice"};

bool HasSave()
{
    return CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld);
}

} // namespace

// What the player sees first and between two games: a place with people in it, and the way to them.
class CUI_Main : public CUIBase {
private:
    bool OnLoadWidget() override
    {
        OnClick("Bt_Continue", &CUI_Main::OnClickContinue);
        OnClick("Bt_Start", &CUI_Main::OnClickStart);
        OnClick("Bt_Option", &CUI_Main::OnClickOption);
        OnClick("Bt_Quit", &CUI_Main::OnClickQuit);
        OnClick("Bt_Advice", &CUI_Main::OnClickAdvice);
        OnClick("Bt_QQGroup", &CUI_Main::OnClickQQGroup);
        CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) { ShowSavedTime(); });
        CDBServer::Instance().OnDBDeleted.Add(*this, &CUI_Main::ShowSave);
        m_pMainSceneBG = CAssetMgr::Load<engine::Object>(PLACE);
        return true;
    }
    void OnFreeWidget() override
    {
        if (m_pMainSceneBG)
            m_pMainSceneBG->Destroy();
    }

    bool OnShowPre() override
    {
        FadeIn();
        ShowSave();
        for (const std::string_view szButton : SLIDING)
            SlideIn(GetNode(szButton));
        Nodes::Show(GetRootNode(), "Bt_QQGroup", !CAccountUtil::GetServerIP_Game().empty());
        Nodes::SetText(GetRootNode(), "Lb_Version", CPlatformUtil::GetVerisionName());
        return true;
    }

    void FadeIn()
    {
        Nodes::SetAlpha<engine::Image>(GetRootNode(), "UI_Mask", 1);
        if (auto* pFade = Nodes::Find<engine::Tween>(GetRootNode(), "UI_Mask"))
            pFade->Play();
    }

    // The red button is the one that this player is looking for.
    void ShowSave()
    {
        ShowSavedTime(); // the first save may still be written: it waits for that
        const bool bExist = HasSave();
        Nodes::Show(GetRootNode(), "Bt_Advice", !CAccountUtil::GetServerIP_Enter().empty()); // nobody would read it
        if (auto* pButton = Nodes::Find<engine::Button>(GetRootNode(), "Bt_Continue"))
            pButton->SetInteractable(bExist);
        Nodes::SetAlpha<engine::Text>(GetRootNode(), "Bt_Continue", bExist ? 1 : 0.3f);
        Nodes::Show(GetNode("Bt_Continue"), "Lb_Intro", bExist);
        Nodes::Show(GetNode("Bt_Continue"), "Img_First", bExist);
        Nodes::Show(GetNode("Bt_Start"), "Img_First", !bExist);
    }

    // "3d 07h 05m"; nothing when it can't be read now
    void ShowSavedTime()
    {
        const auto nSaved = CDBServer::Instance().GetGameTimeFromDB();
        Nodes::SetText(GetNode("Bt_Continue"), "Lb_Intro", nSaved ? CGameTime(*nSaved).In(TEXT_SAVED_TIME) : "");
    }

    // From beyond the right edge to its place.
    static void SlideIn(engine::Object* pButton)
    {
        auto* pSlide = pButton ? pButton->Get<engine::Tween>() : nullptr;
        if (!pSlide)
            return;
        pSlide->Complete(); // shown again quickly, it still ends in its own place
        engine::Rect& rect = *pButton->GetRect();
        const glm::vec2 v2Place = rect.AnchoredPosition();
        rect.SetAnchoredPosition({rect.Width() + float(int32_t(engine::Screen::Size().x) / 2), v2Place.y});
        pSlide->to = v2Place;
        pSlide->Play();
    }

    void OnClickContinue()
    {
        Fire<eMSG::Player_ContinueGame>();
        EnterWorld::Continue();
        if (m_pMainSceneBG) {
            for (engine::AudioSource* pSource : m_pMainSceneBG->GetAllBelow<engine::AudioSource>())
                CAudioUtil::Instance().FadeOutAudio(pSource, 2, 0, false);
        }
        CAttribution::SendOnce("1st_manual_load");
    }

    void OnClickStart()
    {
        if (EnterWorld::OfferToCloseSecondGame())
            return;
        ShowSave(); // it may have come since the menu opened, from another game
        if (HasSave()) {
            ShowWnd(sStartConfirmData{{*this, &CUI_Main::ExStartGame}});
        } else {
            ExStartGame();
        }
        CAttribution::SendOnce("create_role");
    }
    void ExStartGame()
    {
        Fire<eMSG::Player_StartNewGame>();
        EnterWorld::BeginAnew(eGameDiffculty::Easy, EnterWorld::eSettings::Forget);
    }

    void OnClickOption() { CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Main_Setting); }
    void OnClickQuit() { CPlatformUtil::RequestExit(); }
    void OnClickAdvice() { CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Common_Advice); }

    // The game server knows the key to the players' chat group, and the platform opens it.
    void OnClickQQGroup()
    {
        const Server::sNetwork_RequestQQGroupKey_Req request{CPlatformUtil::GetChannel()};
        m_request.Send(CAccountUtil::GetServerIP_Game(), Server::eNetworkCommand::RequestQQGroupKey,
                       Server::CNetUtil::Pack(request),
                       {*this, [](const Server::Bytes& answer) {
                            using Answer = Server::sNetwork_RequestQQGroupKey_Res;
                            const auto key = CStreamUtil::BytesToStuct<Answer>(answer);
                            if (answer.size() == Server::RecordSize<Answer> && !key->szKey.empty())
                                CPlatformUtil::RequestJoinQQGroup(key->szKey);
                        }});
    }

    engine::Ref<engine::Object> m_pMainSceneBG;
    CMaskedRequest m_request;
};
static const CWndMaker<CUI_Main> s_maker(CUIDefine::UI_Main, "UI_Main");
