/*
 * Goes through the task table and picks the tasks tied to its owner, an NPC or a scene object. The
 * tie is found by kind and config id, and how far the task has come is asked of the player's
 * CTaskPart. Nothing is kept between calls, and without a CTaskPart the lists are empty.
 */
#include "parts/task_query_part.h"

#include "data/table.h"
#include "entity/played.h"
#include "parts/task_part.h"

namespace {

const CPartMaker<CTaskQueryPart> s_maker{eEntityType::NPC, eEntityType::SceneObj};

} // namespace

bool CTaskQueryPart::IsIt(const sTaskConfig::sTaskData& data) const
{
    const eEntityType eType = Owner().GetEntityType();
    const bool bIsKind = (data.eObjType == sTaskConfig::eTaskObj::NPC && eType == eEntityType::NPC) ||
                         (data.eObjType == sTaskConfig::eTaskObj::SceneObj && eType == eEntityType::SceneObj);
    // The id alone isn't enough: NPC 5 and scene object 5 are different targets.
    return bIsKind && Owner().GetConfigID() == data.nID;
}

std::vector<int32_t> CTaskQueryPart::GetCanAcceptList() const
{
    std::vector<int32_t> listTask;
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    for (const sTaskConfig* pConfig : Table<CTaskConfigLoader>().GetAllConfig()) {
        if (pTasks && pConfig->pAcceptObjData && IsIt(*pConfig->pAcceptObjData) && pTasks->CanAcceptTask(pConfig->nID))
            listTask.push_back(pConfig->nID);
    }
    return listTask;
}

// Things never take one.
template <class Test>
std::vector<int32_t> CTaskQueryPart::SelectHandedIn(Test test) const
{
    std::vector<int32_t> listTask;
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (!pTasks || Owner().GetEntityType() != eEntityType::NPC)
        return listTask;
    for (const sTaskConfig* pConfig : Table<CTaskConfigLoader>().GetAllConfig()) {
        const auto isIt = [&](const auto& data) { return IsIt(data); };
        // One match in listFinishData is enough, and a task is listed once however many match.
        if (std::ranges::any_of(pConfig->listFinishData, isIt) && test(*pTasks, *pConfig))
            listTask.push_back(pConfig->nID);
    }
    return listTask;
}

std::vector<int32_t> CTaskQueryPart::GetCanFinishList() const
{
    return SelectHandedIn(
        [](const CTaskPart& tasks, const sTaskConfig& config) { return tasks.CanFinishTask(config.nID); });
}

std::vector<int32_t> CTaskQueryPart::GetAcceptTaskList() const
{
    return SelectHandedIn([](const CTaskPart& tasks, const sTaskConfig& config) {
        // Goals and finish condition aren't asked, so a task that isn't ready yet is listed too.
        return config.bShowFinishConditionWnd && tasks.IsAcceptTask(config.nID);
    });
}
