#include "combat/fight_part.h"

#include "combat/buff_part.h"
#include "data/fields/unit.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "entity/game_world.h"

CEntityUnit* FindUnitInScene(uint64_t uUID)
{
    const CGameWorld* pWorld = CGameWorld::Active();
    auto* pUnit = EntitySystem().GetEntity<CEntityUnit>(uUID);
    if (!pWorld || !pUnit || !pWorld->GetCurScene())
        return nullptr;
    const CDirector* pDirector = EntitySystem().GetDirector();
    const bool bIsHere = pUnit->GetScene() == pWorld->GetCurScene();
    return bIsHere || (pDirector && pUnit == pDirector->GetCurrentCharacter()) ? pUnit : nullptr;
}

bool CFightPart::OnCreate()
{
    if (const sMonsterConfig* pConfig = Table<CMonsterConfigLoader>().GetConfig(Owner().GetConfigID())) {
        m_listObserverGroup = pConfig->listOberserGroup;
        SetBelongGroup(pConfig->nBelongGroup);
    }
    return true;
}

int32_t CFightPart::GetCurHP() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur);
}

int32_t CFightPart::GetMaxHP() const
{
    return Owner().GetPropNum(CPropValue::AfterCul, UnitField_Hp_Max);
}

int32_t CFightPart::GetBelongGroup() const
{
    return Owner().GetPropNum(CPropValue::Original, UnitField_BelongGroup);
}

void CFightPart::SetBelongGroup(int32_t nGroupID)
{
    Owner().SetPropNum(CPropValue::Original, UnitField_BelongGroup, nGroupID);
}

bool CFightPart::Active()
{
    m_unitDead = On<eMSG::Game_Unit_Dead>(*this, &CFightPart::OnUnitDead);
    return true;
}

void CFightPart::DisActive()
{
    m_unitDead.End();
}

void CFightPart::OnUnitDead(const eMSG::sUnitDead& dead)
{
    if (dead.uUnitUID == m_uCurTarget)
        RemoveCurTarget();
}

// --- Blows

void CFightPart::Hit(const sFightData& data)
{
    if (!IsDead())
        AddBuff(data);
}

void CFightPart::AddBuff(const sFightData& data)
{
    auto* pBuffPart = Owner().GetPart<CBuffPart>();
    if (!pBuffPart || GetCurHP() < 1)
        return;
    for (const int32_t nBuffID : data.listBuff)
        pBuffPart->AddBuff(nBuffID);
}

// Who has more than fits, because a bonus ended, keeps it until it is lost.
void CFightPart::AddHP(int32_t nValue)
{
    const int32_t nOld = GetCurHP();
    const int32_t nNew = std::min(nOld + nValue, GetMaxHP());
    Owner().SetPropNum(CPropValue::Original, UnitField_Hp_Cur, std::max(nOld, nNew));
}

void CFightPart::ReduceHP(int32_t nValue, const sFightData* pData)
{
    const int32_t nOld = GetCurHP();
    if (nOld < 1)
        return;
    Owner().SetPropNum(CPropValue::Original, UnitField_Hp_Cur, std::max(nOld - nValue, 0));
    if (nOld - nValue < 1)
        OnDead(pData);
}

// --- Friend and foe

void CFightPart::SetAttackingTarget(uint64_t uTargetUID)
{
    m_uCurTarget = uTargetUID;
    if (uTargetUID != m_uObservedTarget)
        LeaveObservedTarget();
    const CEntityUnit* pTarget = FindUnitInScene(uTargetUID);
    if (auto* pFight = pTarget ? pTarget->GetPart<CFightPart>() : nullptr) {
        m_uObservedTarget = uTargetUID;
        pFight->AddObserver(Owner().GetUID());
    }
}

void CFightPart::RemoveCurTarget()
{
    LeaveObservedTarget();
    m_uCurTarget = 0;
}

// Its target may have been replaced meanwhile, or have left the place.
void CFightPart::LeaveObservedTarget()
{
    const auto* pTarget = EntitySystem().GetEntity<CEntityUnit>(std::exchange(m_uObservedTarget, 0));
    if (auto* pFight = pTarget ? pTarget->GetPart<CFightPart>() : nullptr)
        pFight->RemoveObserver(Owner().GetUID());
}

void CFightPart::AddObserver(uint64_t uUID)
{
    if (std::ranges::find(m_listObserver, uUID) == m_listObserver.end())
        m_listObserver.push_back(uUID);
}

void CFightPart::InsertOberserGroup(int32_t nGroupID)
{
    if (std::ranges::find(m_listObserverGroup, nGroupID) == m_listObserverGroup.end())
        m_listObserverGroup.push_back(nGroupID);
}
