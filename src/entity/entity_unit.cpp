#include "entity/entity_unit.h"

#include "core/ui/head_talk.h"
#include "data/fields/unit.h"
#include "data/save_records.h"
#include "engine/physics/collider.h"
#include "entity/part_needs.h"
#include "entity/scene.h"

CScene* CEntityWorld::GetScene() const
{
    return static_cast<CScene*>(m_pScene.Get());
}

bool CEntityWorld::OnCreate(const sEntityBaseBuild& build)
{
    const auto* pWorldBuild = dynamic_cast<const sEntityWorldBuild*>(&build);
    if (pWorldBuild && pWorldBuild->pScene) {
        m_pScene = pWorldBuild->pScene;
        pWorldBuild->pScene->InsertWorldEntity(*this);
    }
    BindPart(WorldPart_TaskQueryPart);
    return true;
}

bool CEntityUnit::OnCreate(const sEntityBaseBuild& build)
{
    CEntityWorld::OnCreate(build);
    BindPart(UnitPart_BuffPart);
    return true;
}

CUIHeadTalk* CEntityUnit::GetHeadTalk() const
{
    return m_pGameObj ? m_pGameObj->GetBelow<CUIHeadTalk>() : nullptr;
}

float CEntityUnit::GetHitRadius(const engine::Object& object)
{
    for (const auto& pComponent : object.Components()) {
        const auto* pCircle = dynamic_cast<const engine::shape::Circle*>(pComponent.get());
        if (pCircle && pCircle->IsTrigger())
            return pCircle->Radius();
    }
    return 0;
}

int32_t CEntityUnit::GetMaxHP() const
{
    const auto* pFight = GetPart<IFightPart>();
    return pFight ? pFight->GetMaxHP() : GetPropNum(CPropValue::AfterCul, UnitField_Hp_Max);
}

// The parts come last and may raise what the unit can have, so its health is cut only when all of it is there.
bool CEntityUnit::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!CSavedLevel::OnSetDataFromDB(pRecord))
        return false;
    const int32_t nHP = GetPropNum(CPropValue::Original, UnitField_Hp_Cur);
    SetPropNum(CPropValue::Original, UnitField_Hp_Cur, std::min(nHP, GetMaxHP()));
    return true;
}
