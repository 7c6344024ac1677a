#pragma once

#include "data/task_config.h"
#include "entity/entity_unit.h"

// Which tasks somebody, or something, in a place has to do with. In the order of the table.
class CTaskQueryPart : public CPart<CEntityWorld, WorldPart_TaskQueryPart> {
public:
    // Offered here, and ready to be accepted.
    std::vector<int32_t> GetCanAcceptList() const;
    // Handed in with this person, and ready for it.
    std::vector<int32_t> GetCanFinishList() const;
    // Accepted, and handed in with this person by giving things away.
    std::vector<int32_t> GetAcceptTaskList() const;

private:
    bool IsIt(const sTaskConfig::sTaskData& data) const;
    template <class Test>
    std::vector<int32_t> SelectHandedIn(Test test) const;
};
