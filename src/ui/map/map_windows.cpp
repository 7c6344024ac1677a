#include "ui/map/map_windows.h"

#include "data/table.h"
#include "entity/played.h"
#include "parts/task_part.h"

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
