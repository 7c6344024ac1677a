#include "plots/story/scene.h"

namespace {

// Stump. She asks the telephone what it had for breakfast, sits down because her feet hurt, and four minutes later is
// told.
struct CPlotGroup_Duanqiao_2701 : CStoryScene {
    CPlotGroup_Duanqiao_2701() : CStoryScene(7)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{279805});
        Add<CPlotCommand_Director_HidePlayer>(2);
        PlayFilm(2, SceneObj{279805});
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0.5, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{279805});
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(4, SceneObj{279802});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4, SceneObj{277801});
        Add<CPlotCommand_CinematicMode_Shutdown>(6, false);
        GiveStageBack(7);
    }
};
const CPlotMaker<CPlotGroup_Duanqiao_2701> s_2701(2701);

} // namespace
