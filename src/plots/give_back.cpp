#include "character/game_camera.h"
#include "core/ui/head_talk.h"
#include "core/ui/ui_mgr.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "plots/commands/acting.h"
#include "plots/commands/camera.h"
#include "plots/commands/screen.h"
#include "plots/commands/world.h"

namespace {

struct StopWalking {
    void OnTrigger() const
    {
        const engine::Object* pFigure = FigureOf(Player());
        if (auto* pAgent = pFigure ? pFigure->GetBelow<WayfenAgent>() : nullptr)
            pAgent->Stop();
    }
};

struct FollowPlayer {
    void OnTrigger() const
    {
        const engine::CameraControl* pControl = engine::CameraControl::Get();
        if (auto* pCamera = pControl ? pControl->GetObject().Get<IGameCamera>() : nullptr)
            pCamera->FollowPlayer();
    }
};

// Unless the world is gone with them.
struct ShowControls {
    void OnTrigger() const
    {
        if (CUIBase* pControls = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Input))
            pControls->Show();
    }
};

struct SoundAsBefore {
    void OnTrigger() const
    {
        CAudioUtil::Instance().SysVolume();
        CAudioUtil::Instance().ComeBack();
    }
};

// Whoever speaks in the place that the player is in.
struct Silence {
    void OnTrigger() const
    {
        const CScene* pScene = CGameWorld::ActiveScene();
        const CDirector* pDirector = Played::Director();
        for (const engine::Object* pRoot : {pScene ? pScene->GetSceneGameObjRoot() : nullptr,
                                            pDirector ? pDirector->GetPlayerWorldRoot() : nullptr}) {
            for (CUIHeadTalk* pHeadTalk : pRoot ? pRoot->GetAllBelow<CUIHeadTalk>() : std::vector<CUIHeadTalk*>())
                pHeadTalk->FallSilent();
        }
    }
};

// None of it stays over the next scene.
struct CPlotGroup_ClearStage : CPlotCommandGroup {
    CPlotGroup_ClearStage() : CPlotCommandGroup(0)
    {
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Common_TextIntro);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Common_ScreenFader);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_StartStroyIntro);
        Add<Silence>(0);
    }
};
const CPlotMaker<CPlotGroup_ClearStage> s_clearStage(CPlotGroupFactory::CLEAR_STAGE);

// What plots take from the player, all of it: who was interrupted doesn't say how far it had come.
struct CPlotGroup_GiveBack : CPlotCommandGroup {
    CPlotGroup_GiveBack() : CPlotCommandGroup(0)
    {
        Add<StopWalking>(0);
        Add<CPlotCommand_CinematicMode_Shutdown>(0, true);
        Add<CPlotCommand_Director_ShowPlayer>(0);
        Add<FollowPlayer>(0);
        Add<SoundAsBefore>(0);
        Add<CPlotCommand_AI_Resume>(0);
        Add<CPlotCommand_GameLayout_Show>(0);
        Add<ShowControls>(0);
    }
};
const CPlotMaker<CPlotGroup_GiveBack> s_giveBack(CPlotGroupFactory::GIVE_BACK);

} // namespace
