#include "ui/map/map_windows.h"

#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "parts/task_part.h"

void GoFromMap(int32_t nSceneID, int32_t nSpawnPointID)
{
    CGameWorld* pWorld = CGameWorld::Active();
    const sSceneConfig* pGoal = Table<CSceneConfigLoader>().GetConfig(nSceneID);
    if (!pWorld || !pGoal)
        return;
    const auto onExLoading = [pWorld, pGoal, nSpawnPointID] {
        pWorld->GoToScene(pGoal->nID, nSpawnPointID ? nSpawnPointID : pGoal->nSpawnPointID);
        for (const auto eWnd : {CUIDefine::UI_Game_GoOutMap, CUIDefine::UI_Game_SmallMap, CUIDefine::UI_Game_GoOutPack})
            CUIMgr::GetInstance().HideWnd(eWnd);
    };
    ShowWnd(sLoadingData{{*pWorld, onExLoading}});
}

std::string GetTaskMark(int32_t nSceneID)
{
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    std::string szMark;
    for (const int32_t nTaskID : pTasks ? pTasks->GetTrackTaskList() : std::vector<int32_t>()) {
        const sTaskConfig* pTask = Table<CTaskConfigLoader>().GetConfig(nTaskID);
        if (!pTask || !std::ranges::count(pTask->listFinishScene, nSceneID))
            continue;
        if (pTask->eType == sTaskConfig::eTaskType::Main)
            return "new_ui_xiaoditu_renwu_zhuizhong.png";
        szMark = "new_ui_xiaoditu_renwu_zhuizhonghui.png";
    }
    return szMark;
}
