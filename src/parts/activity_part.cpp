#include "data/activity_config.h"
#include "data/scene_obj_config.h"
#include "data/table.h"
#include "entity/entity_unit.h"
#include "entity/part_needs.h"

namespace {

// Some things are only there while their activity runs.
class CActivityPart : public CPart<CEntityWorld, SceneObjPart_ActivityPart>, public IVisiblePart {
public:
    bool GetVisible() const override
    {
        const auto* pConfig = Table<CSceneObjConfigLoader>().GetConfig(Owner().GetConfigID());
        return pConfig &&
               (pConfig->nActivityID == 0 || pConfig->nActivityID == Table<CActivityConfigLoader>().GetActivityID());
    }
};
const CPartMaker<CActivityPart> s_maker{eEntityType::SceneObj};

} // namespace
