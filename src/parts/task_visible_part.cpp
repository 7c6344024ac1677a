#include "core/event/listen.h"
#include "data/scene_obj_config.h"
#include "data/table.h"
#include "entity/entity_unit.h"
#include "entity/part_needs.h"
#include "entity/played.h"
#include "parts/task_part.h"

namespace {

// Some things are only there while one of their tasks is under way.
class CTaskVisiblePart : public CPart<CEntityWorld, SceneObjPart_TaskVisiblePart>, public IVisiblePart {
public:
    bool Active() override
    {
        if (!GetBindTask().empty()) {
            m_listening += On<eMSG::Game_Director_AcceptTask>(*this, &CTaskVisiblePart::CheckVisible);
            m_listening += On<eMSG::Game_Director_FinishTask>(*this, &CTaskVisiblePart::CheckVisible);
        }
        return true;
    }
    void DisActive() override { m_listening.End(); }
    bool GetVisible() const override
    {
        const auto* pTasks = Played::DirectorPart<CTaskPart>();
        const std::vector<int32_t>& listTask = GetBindTask();
        return listTask.empty() ||
               (pTasks && std::ranges::any_of(listTask, [&](int32_t nID) { return pTasks->IsAcceptTask(nID); }));
    }

private:
    const std::vector<int32_t>& GetBindTask() const
    {
        static const std::vector<int32_t> NONE;
        const auto* pConfig = Table<CSceneObjConfigLoader>().GetConfig(Owner().GetConfigID());
        return pConfig ? pConfig->listBindTask : NONE;
    }
    void CheckVisible()
    {
        if (auto* pOwner = dynamic_cast<IVisibleOwner*>(&Owner()))
            pOwner->CheckVisible();
    }

    CTokens m_listening;
};
const CPartMaker<CTaskVisiblePart> s_maker{eEntityType::SceneObj};

} // namespace
