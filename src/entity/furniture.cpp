#include "entity/furniture.h"

#include "data/fields/furniture.h"
#include "data/save_records.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/entity_system.h"
#include "entity/game_world.h"

static const CWorldBuildStep s_step(eWorldBuild::Furniture, [](CGameWorld& world) {
    for (const sFurnitureConfig* pConfig : Table<CFurnitureConfigLoader>().GetAllConfig()) {
        sEntityFurnitureBuild build(pConfig->nID);
        build.pScene = world.GetScene(pConfig->nBelongScene);
        CFurniture::create(build);
    }
});

CFurniture* CFurniture::create(const sEntityFurnitureBuild& build)
{
    using eClass = sFurnitureConfig::eFurnitureClass;
    const sFurnitureConfig* pConfig = Table<CFurnitureConfigLoader>().GetConfig(build.nConfigID);
    if (!pConfig)
        return nullptr;
    switch (pConfig->eClass) {
    case eClass::Create: return Make<CFurnitureCreate>(build);
    case eClass::Bed: return Make<CFurnitureBed>(build);
    case eClass::Unuseful: return Make<CFurnitureUnuseful>(build);
    }
    engine::log::Error(" CFurniture create 家具创建失败");
    return nullptr;
}

// It offers no tasks and is in no scene's list.
bool CFurniture::OnCreate(const sEntityBaseBuild& build)
{
    m_pConfig = Table<CFurnitureConfigLoader>().GetConfig(build.nConfigID);
    SetPropNum(CPropValue::Original, FurnitureField_CanUseGrid, m_pConfig->nGridDefault);
    SetPropNum(CPropValue::Original, FurnitureField_TimeEffectPercent, 100);
    EntitySystem().AddEntityMgr(CEntitySystem::Furniture, GetUID(), *this);
    BindPart(WorldPart_PackPart);
    BindPart(WorldPart_EquipmentPart);
    Restore(*this, &sDBGameWorld::list_DBFurniture,
            [&](sDBFurniture& record) { record.PropTable["FurnitureField_BelongScene"] = m_pConfig->nBelongScene; });
    EnterSave();
    return true;
}
