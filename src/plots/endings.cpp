#include "plots/endings.h"

#include "data/table.h"
#include "entity/played.h"
#include "parts/promise_part.h"
#include "parts/task_part.h"

namespace {

bool HasHelpedSomebody()
{
    const std::vector<int32_t>& listFinish = Played::DirectorPart<CTaskPart>()->GetFinishTaskList();
    return std::ranges::any_of(listFinish, [](int32_t nTaskID) {
        const sTaskConfig* pTask = Table<CTaskConfigLoader>().GetConfig(nTaskID);
        return pTask && pTask->eType == sTaskConfig::eTaskType::Branch;
    });
}

bool IsKept(const sPromiseConfig* pPromise)
{
    return Played::DirectorPart<CPromisePart>()->IsPromiseFinish(pPromise->nID);
}

struct CCondition_Final_1 {
    static bool Judge()
    {
        return HasHelpedSomebody() && std::ranges::none_of(CPromisePart::GetPromiseConfigList(), IsKept);
    }
};
struct CCondition_Final_2 {
    static bool Judge()
    {
        return HasHelpedSomebody() && std::ranges::all_of(CPromisePart::GetPromiseConfigList(), IsKept);
    }
};

} // namespace

eEnding GetEnding()
{
    if (CCondition_Final_1::Judge())
        return eEnding::Names;
    return CCondition_Final_2::Judge() ? eEnding::Arriving : eEnding::Voice;
}
