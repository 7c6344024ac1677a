#include "ui/map/map_windows.h"

#include "data/monster_config.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "parts/task_part.h"
#include "sceneobj/scene_obj.h"
#include "ui/people/task_list.h"

namespace {

// Whether there was something to do for it in that place, and all of it is done.
bool IsDoneIn(const CTask& task, const CScene& scene)
{
    const std::vector<CSceneObj*> listThing = scene.GetEntities<CSceneObj>();
    bool bWasAsked = false;
    for (const auto& pGoal : task.GetTriggerList()) {
        if (std::ranges::none_of(listThing,
                                 [&](const CSceneObj* pThing) { return pGoal->IsTarget(pThing->GetConfigID()); }))
            continue;
        if (!pGoal->IsReach())
            return false;
        bWasAsked = true;
    }
    return bWasAsked;
}

} // namespace

std::vector<int32_t> PlacesOf(const CTask& task)
{
    if (const sMonsterConfig* pWho = WhoTakesBack(task))
        return {pWho->nBelongScene};
    const sTaskConfig& config = task.GetConfig();
    if (!config.listFirstScene.empty() && !task.KnowsBetter())
        return config.listFirstScene;
    std::vector<int32_t> listPlace = config.listFinishScene;
    std::erase_if(listPlace, [&](int32_t nSceneID) {
        const CScene* pScene = CGameWorld::Active()->GetScene(nSceneID);
        return pScene && IsDoneIn(task, *pScene);
    });
    return listPlace;
}

std::string GetTaskMark(int32_t nSceneID, bool bOfAllInIt)
{
    const auto isHere = [&](int32_t nPlace) {
        const auto* pAround = bOfAllInIt ? Table<CSceneConfigLoader>().GetRootScene(nPlace) : nullptr;
        return nSceneID == (pAround ? pAround->nID : nPlace);
    };
    const CTaskPart* pTasks = GetTasks();
    std::string szMark;
    for (const int32_t nTaskID : pTasks ? pTasks->GetTrackTaskList() : std::vector<int32_t>()) {
        const CTask& task = *pTasks->GetTask(nTaskID);
        if (std::ranges::none_of(PlacesOf(task), isHere))
            continue;
        if (task.GetConfig().eType == sTaskConfig::eTaskType::Main)
            return "new_ui_xiaoditu_renwu_zhuizhong.png";
        szMark = "new_ui_xiaoditu_renwu_zhuizhonghui.png";
    }
    return szMark;
}
