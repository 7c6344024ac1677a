#pragma once

#include "plots/commands/acting.h"
#include "plots/commands/camera.h"
#include "plots/commands/screen.h"
#include "plots/commands/world.h"

// What most scenes share: they begin with the player watching, and end with her playing on.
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
    void GiveStageBack(float fTime)
    {
        Add<CPlotCommand_AI_Resume>(fTime);
        Add<CPlotCommand_GameLayout_Show>(fTime);
        Add<CPlotCommand_UI_Show>(fTime, CUIDefine::UI_Game_Input);
    }
};
