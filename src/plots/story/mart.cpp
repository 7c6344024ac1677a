#include "plots/story/scene.h"

namespace {

// Mart. The auctioneer puts up the one person in the valley who can't interrupt him.
struct CPlotGroup_Jiulin_20301 : CStoryScene {
    CPlotGroup_Jiulin_20301() : CStoryScene(7)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{2039805});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(2, SceneObj{2039901});
        Add<CPlotCommand_Director_HidePlayer>(2);
        PlayFilm(2, SceneObj{2039800});
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{2039800});
        Add<CPlotCommand_AI_SetAliveState>(4, 20300, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037000, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037001, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037002, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2037003, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_SetAliveState>(4, 2034000, eMonsterAliveState::Live);
        Add<CPlotCommand_AI_Stop>(4.5);
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_CinematicMode_Shutdown>(4, false);
        Add<CPlotCommand_GameLayout_Show>(5);
        Add<CPlotCommand_UI_Show>(5, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Resume>(6);
        Add<CPlotCommand_AI_Resume>(6);
    }
};
const CPlotMaker<CPlotGroup_Jiulin_20301> s_20301(20301);

// Mart. She asks Bea what she would like for supper, and waits; across the river the Barkers' chain falls.
struct CPlotGroup_Jiulin_20305 : CStoryScene {
    CPlotGroup_Jiulin_20305() : CStoryScene(7)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_AI_SetAliveState>(2, 20300, eMonsterAliveState::Dead);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{2039805});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(2, SceneObj{2039900});
        Add<CPlotCommand_Director_HidePlayer>(2);
        PlayFilm(2, SceneObj{2039801});
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{2039801});
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{609855});
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_CinematicMode_Shutdown>(4, false);
        Add<CPlotCommand_GameLayout_Show>(5);
        Add<CPlotCommand_UI_Show>(5, CUIDefine::UI_Game_Input);
        Add<CPlotCommand_AI_Resume>(6);
    }
};
const CPlotMaker<CPlotGroup_Jiulin_20305> s_20305(20305);

} // namespace
