#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "core/event/listen.h"
#include "core/game_config.h"
#include "core/text/language_mgr.h"
#include "core/ui/layout.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/tween/tween.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "persistence/db_server.h"
#include "script/action_group.h"
#include "script/dialog.h"

namespace {

enum eText : int32_t {
    LoadFailedTitle = 29,
    LoadFailed = 5118,
    BusyTitle = 1945,
    BusyText = 1952,
    LoadTitle = 4152,
    LoadText = 4158,
    HomeTitle = 4154,
    HomeText = 4159,
    MorningText = 4160,
    WokenAtHome = 60030,
};

// The end of the main character, and what comes after it: home, hurt, or the last save.
class CUI_Game_Dead : public CUIBase {
    static constexpr int32_t FIRST_MORNING = 1001; // nobody comes home from there
    static constexpr int32_t HOME_SPAWN_POINT = 999;

    using eRespawnType = eMSG::sCharacter_Respawn::eRespawnType;

    bool OnLoadWidget() override
    {
        OnClick("Bt_Main", &CUI_Game_Dead::OnClickMain);
        OnClick("Bt_Load", &CUI_Game_Dead::OnClickLoad);
        return true;
    }
    bool OnShowPre() override
    {
        GetNode("Panel_Main")->SetActive(!IsFirstMorning());
        GetNode("Bt_Load")->SetActive(CanGoBack() || CDBServer::Instance().IsDBLocked());
        CloseAll();
        return true;
    }
    // One may have died over one's bag, or in the middle of a scene. What waits for the end of that may begin another one.
    static void CloseAll()
    {
        constexpr int MOST = 8;
        CActionFactory::HurryAll(); // else its windows would open behind this one
        CUIMgr& mgr = CUIMgr::GetInstance();
        for (int i = 0; i < MOST && IsPlayerListening(); ++i) {
            mgr.HideWnd(CUIDefine::UI_Common_Dialog);
            CPlotCommandMgr::BreakOffCurPlot();
        }
        mgr.HideWnd(CUIDefine::UI_Common_Plot);
        mgr.HideWnd(CUIDefine::UI_Common_Vote);
        CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout)->Show(); // an action may have hidden it
        mgr.HideOpened();
    }
    void OnShowEnd() override
    {
        for (engine::Tween* pTween : engine::FindTweens(*m_pRootNode, "come"))
            pTween->Play();
    }

    void OnClickMain() { Ask(HomeTitle, HomeText, eRespawnType::Home, &CUI_Game_Dead::BackToHome); }
    void OnClickLoad()
    {
        if (!CanLoad())
            return;
        Ask(LoadTitle, IsFirstMorning() ? MorningText : LoadText, eRespawnType::LoadDB, &CUI_Game_Dead::Load);
    }
    static bool IsFirstMorning()
    {
        const CScene* pScene = CGameWorld::ActiveScene();
        return pScene && pScene->GetConfigID() == FIRST_MORNING;
    }
    // Without a save the first morning begins anew. Elsewhere that would take her whole world from her.
    static bool CanGoBack()
    {
        return IsFirstMorning() || CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld);
    }
    // The save that is being written may be the one to go back to. This world is left only for one that can be read.
    static bool CanLoad()
    {
        CDBServer& server = CDBServer::Instance();
        const bool bBusy = server.IsDBLocked();
        if (!bBusy && CanGoBack() && server.GetGameTimeFromDB())
            return true;
        Tips().ShowWndTips(eTipsUrgentType::Error, TextOf(bBusy ? BusyTitle : LoadFailedTitle),
                           TextOf(bBusy ? BusyText : LoadFailed));
        return false;
    }
    static CTipsSystem& Tips() { return CClientGlobal::Instance()->GetTipsSystem(); }

    void Ask(eText eTitle, eText eQuestion, eRespawnType eType, void (CUI_Game_Dead::*goOn)())
    {
        const auto onYes = [this, eType, goOn] {
            Fire<eMSG::Game_Character_Respawn>({eType});
            ShowWnd(sLoadingData{{*this, goOn}});
        };
        Tips().ShowWndTips(eTipsUrgentType::Warning, TextOf(eTitle), TextOf(eQuestion), {*this, onYes});
    }

    void BackToHome()
    {
        CGameWorld* pWorld = CGameWorld::Active();
        const CScene* pHome = pWorld ? pWorld->GetHomeScene() : nullptr;
        const CCharacter* pMain = Played::MainCharacter();
        auto* pFight = pMain ? pMain->GetPart<CFightPart>() : nullptr;
        if (!pHome || !pFight)
            return;
        pMain->GetPart<CBuffPart>()->EndWounds(); // else she would soon be back here
        pFight->AddHP(DGameConfig::nCharacerRespawnHP);
        pMain->GetPart<IViewPart>()->UpdateAnimation(); // she is on her feet again
        if (!pWorld->GoToScene(pHome->GetConfigID(), HOME_SPAWN_POINT))
            return;
        CDirector::Say({{.szText = TextOf(WokenAtHome), .fDelayTime = 2, .fKeepTime = 4}});
        Hide();
    }
    // This window goes with the world that it belongs to.
    void Load()
    {
        if (!CanLoad())
            return;
        const eGameDiffculty eDiffculty = Played::Director()->GetGameDiffculty();
        CGameWorldSystem& system = *CClientGlobal::Instance()->GetGameWorldSystem();
        system.ShutDownCurGameWorld();
        system.LaunchGameWorld(1, false, eDiffculty);
    }
};
const CWndMaker<CUI_Game_Dead> s_maker(CUIDefine::UI_Game_Dead, "UI_Game_Dead");

} // namespace
