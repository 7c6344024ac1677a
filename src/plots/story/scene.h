#pragma once

#include "plots/commands/acting.h"
#include "plots/commands/camera.h"
#include "plots/commands/screen.h"
#include "plots/commands/world.h"

// The story's scenes lie here by the place in which they begin, named as in content/templates/scenes.
//
// What most share: they begin with the player watching, and end with her playing on. If a task ends with the scene, what she
// says next is its FinishAction in Task.csv, and takes the place of the scene's last words.
class CStoryScene : public CPlotCommandGroup {
protected:
    using CPlotCommandGroup::CPlotCommandGroup;

    // Nobody moves who isn't told to, and of the screen only the bars are left.
    void TakeStage()
    {
        Add<CPlotCommand_CinematicMode_Active>(0, false);
        Add<CPlotCommand_GameLayout_Hide>(0);
        Add<CPlotCommand_UI_Hide>(0, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle);
        Add<CPlotCommand_Character_ResetInput>(0);
        Add<CPlotCommand_AI_Stop>(0);
    }
    // The player sees nothing else until it is over.
    void PlayFilm(float fTime, SceneObj film)
    {
        Add<CPlotCommand_Cinema_SetCameraActive>(fTime, false);
        Add<CPlotCommand_SceneObjTrigger>(fTime, film);
        Add<CPlotCommand_WaitForEvent>(fTime, eMSG::Game_TimeLine_Finish);
    }
    void GiveStageBack(float fTime)
    {
        Add<CPlotCommand_AI_Resume>(fTime);
        Add<CPlotCommand_GameLayout_Show>(fTime);
        Add<CPlotCommand_UI_Show>(fTime, CUIDefine::UI_Game_Input);
    }
};

// A film, which shows something of the place itself, and so that is away meanwhile.
struct CFilmPlot : CStoryScene {
    CFilmPlot(SceneObj film, SceneObj shown, SceneObj after, SceneObj lookedAt) : CStoryScene(6)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, film);
        Add<CPlotCommand_Director_HidePlayer>(2);
        Add<CPlotCommand_SceneObjActive>(2, shown, false);
        PlayFilm(2, film);
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0.5, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, film);
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_SceneObjActive>(4, shown, true);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(4, after);
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4, lookedAt);
        Add<CPlotCommand_CinematicMode_Shutdown>(5, false);
        GiveStageBack(6);
    }
};

// Somebody has come out for something, and is promised it by this action: right after the talk, or else she could open a map
// behind it, or go home. Whoever stands about there waits as long.
struct CPromisePlot : CPlotCommandGroup {
    CPromisePlot(Npc who, Reply talk, int32_t nAction) : CPlotCommandGroup(1)
    {
        Add<CPlotCommand_AI_Stop>(0);
        Add<CPlotCommand_Character_SetState>(0, eCharacterState::Idle); // else she might go home in the middle of it
        Add<CPlotCommand_Rotate_Player2NPC>(0, 0, who);
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(0, 0, who);
        Add<CPlotCommand_Dialog>(0, talk);
        Add<CPlotCommand_Action>(0.01, nAction);
        Add<CPlotCommand_AI_Resume>(0.01);
    }
};
