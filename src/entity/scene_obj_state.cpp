#include "entity/scene_obj_state.h"

#include "data/fields/scene_obj.h"
#include "entity/entity_system.h"

bool IsSceneObjIn(int32_t nConfigID, int32_t nStateID)
{
    const auto* pSceneObj = EntitySystem().FindFirst<CEntityBase>(CEntitySystem::SceneObj, nConfigID);
    return pSceneObj && pSceneObj->GetPropNum(CPropValue::Original, int32_t(SceneObjField_StateID)) == nStateID;
}
