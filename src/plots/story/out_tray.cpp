#include "plots/story/scene.h"

namespace {

// Out Tray. At four to, Vail talks into a dead line; at noon the outside asks and waits three minutes; at four past,
// Reed replies to nobody.
struct CPlotGroup_Yanjiusuo_9901 : CFilmPlot {
    CPlotGroup_Yanjiusuo_9901() : CFilmPlot({999801}, {999900}, {999802}, {999801}) {}
};
const CPlotMaker<CPlotGroup_Yanjiusuo_9901> s_9901(9901);

// Out Tray. The doctor answers what she has not asked and apologises for what he has not done.
struct CPlotGroup_Yanjiusuo_9905 : CStoryScene {
    CPlotGroup_Yanjiusuo_9905() : CStoryScene(6)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{999806});
        Add<CPlotCommand_Director_HidePlayer>(2);
        PlayFilm(2, SceneObj{999805});
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 0.5, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{999805});
        Add<CPlotCommand_Cinema_SetCameraActive>(4, true);
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(4, SceneObj{999806});
        Add<CPlotCommand_Rotate_Player2Sceneobj>(4, SceneObj{999807});
        Add<CPlotCommand_CinematicMode_Shutdown>(5, false);
        GiveStageBack(6);
    }
};
const CPlotMaker<CPlotGroup_Yanjiusuo_9905> s_9905(9905);

// Out Tray, then Handle Station. She stops the clock, the hand passes three, nobody hangs up; upstairs her question
// has arrived.
struct CPlotGroup_Yanjiusuo_9910 : CStoryScene {
    CPlotGroup_Yanjiusuo_9910() : CStoryScene(8)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(2, SceneObj{999806});
        Add<CPlotCommand_Director_HidePlayer>(2);
        PlayFilm(2, SceneObj{999810});
        Add<CPlotCommand_ScreenFader_Show>(3, 1, 1000, 1);
        Add<CPlotCommand_SceneObjTrigger>(4, SceneObj{999810});
        Add<CPlotCommand_Director_ShowPlayer>(4);
        Add<CPlotCommand_LoadingScene>(4, 90, 90);
        Add<CPlotCommand_AI_Stop>(5);
        Add<CPlotCommand_ScreenFader_Show>(5, 0, 0, 1);
        Add<CPlotCommand_Character_SetPosition_SceneObj>(5, SceneObj{909805});
        Add<CPlotCommand_Rotate_Player2NPC>(5, 0, Npc{9008});
        Add<CPlotCommand_Rotate_NPC2Player_Keep>(5, 1, Npc{9008});
        Add<CPlotCommand_Dialog>(6, Reply{5150});
        Add<CPlotCommand_CinematicMode_Shutdown>(7, false);
        GiveStageBack(8);
    }
};
const CPlotMaker<CPlotGroup_Yanjiusuo_9910> s_9910(9910);

} // namespace
