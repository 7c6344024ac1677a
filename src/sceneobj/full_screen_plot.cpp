#include "sceneobj/full_screen_plot.h"

#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "entity/game_world.h"

#include <algorithm>

namespace {

struct CFullScreenPlotBase {
    int32_t nID;
    const char* szSceneName; // a template
    float fTimeLength;       // seconds
    int32_t nNextSceneID;    // and where the player stands there
    int32_t nNextSpawnPointID;
};

constexpr CFullScreenPlotBase PLOTS[] = {
    {1004, "Opening_plot", 57, 1, 999}, // how it all began
};

// The game comes back behind the loading window, in its new place.
void OnPlayEnd(CGameWorld& world, const CFullScreenPlotBase& plot)
{
    const auto goOn = [&world, &plot] {
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Plot);
        world.GoToScene(plot.nNextSceneID, plot.nNextSpawnPointID);
    };
    ShowWnd(sLoadingData{{world, goOn}, true});
}

} // namespace

void CFullScreenPlotMgr::PlayFullScreenPlot(int32_t nID)
{
    const auto* pPlot = std::ranges::find(PLOTS, nID, &CFullScreenPlotBase::nID);
    CGameWorld* pWorld = CGameWorld::Active();
    if (!pWorld || pPlot == std::end(PLOTS))
        return;
    const auto onPlayEnd = [pWorld, pPlot] { OnPlayEnd(*pWorld, *pPlot); };
    ShowWnd(sPlotSceneData{pPlot->szSceneName, pPlot->fTimeLength, {*pWorld, onPlayEnd}});
}
