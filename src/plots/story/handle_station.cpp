#include "plots/story/scene.h"

namespace {

// Handle Station. She asks a man at a microphone who he is; he looks at a clock that says four past.
struct CPlotGroup_Yanjiusuo_9001 : CFilmPlot {
    CPlotGroup_Yanjiusuo_9001() : CFilmPlot({909801}, {909900}, {909802}, {909900}) {}
};
const CPlotMaker<CPlotGroup_Yanjiusuo_9001> s_9001(9001);

// Handle Station. She speaks to the outside, and then does not fill the gap.
struct CPlotGroup_Yanjiusuo_9920 : CStoryScene {
    CPlotGroup_Yanjiusuo_9920() : CStoryScene(6)
    {
        TakeStage();
        Add<CPlotCommand_ScreenFader_Show>(1, 1, 0.5, 1);
        PlayFilm(2, SceneObj{909815});
        Add<CPlotCommand_UI_ShowFinal>(3);
        Add<CPlotCommand_SceneObjTrigger>(3, SceneObj{909815}); // whoever plays on can end again
        Add<CPlotCommand_CinematicMode_Shutdown>(5, true);
    }
};
const CPlotMaker<CPlotGroup_Yanjiusuo_9920> s_9920(9920);

} // namespace
