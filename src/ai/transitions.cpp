#include "ai/transitions.h"

#include "ai/monster_root.h"
#include "engine/app/time.h"
#include "entity/entity_system.h"

#include <glm/geometric.hpp>

namespace {

// None when it isn't there, or dead.
std::optional<float> DistToTarget(const CMonsterRoot& owner)
{
    const engine::Object* pTarget = owner.GetCurTarget();
    if (!pTarget)
        return std::nullopt;
    return glm::distance(owner.GetObject().Position(), pTarget->Position());
}

// The record of a blow that it has survived.
const eMSG::sUnitOnHit* GetOwnHit(const CMonsterRoot& owner, const BaseCore::CEventData* pData)
{
    const auto* pHit = pData ? pData->Get<eMSG::Game_Unit_OnHit>() : nullptr;
    const CFightPart* pFight = owner.GetFightPart();
    return pHit && pHit->uUnitUID == owner.GetUID() && pFight && pFight->GetCurHP() > 0 ? pHit : nullptr;
}

bool Watches(const CFightPart& fight, int32_t nGroup)
{
    const std::vector<int32_t>& listGroup = fight.GetOberserGroupList();
    return nGroup != 0 && std::ranges::find(listGroup, nGroup) != listGroup.end();
}

// Nobody is no enemy: some die of themselves.
bool TurnOn(const CMonsterRoot& owner, uint64_t uEnemyUID)
{
    CFightPart& fight = *owner.GetFightPart();
    if (uEnemyUID != 0)
        fight.SetCurTarget(uEnemyUID);
    return fight.HasTarget();
}

} // namespace

bool CTransition_AnyState_Dead::CheckAchieve(const BaseCore::CEventData* pData)
{
    const auto* pDead = pData ? pData->Get<eMSG::Game_Unit_Dead>() : nullptr;
    return Owner().GetMonster()->IsDead() || (pDead && pDead->uUnitUID == Owner().GetUID());
}

bool CTransition_Event_OnHit::CheckAchieve(const BaseCore::CEventData* pData)
{
    const eMSG::sUnitOnHit* pHit = GetOwnHit(Owner(), pData);
    if (!pHit || !TurnOn(Owner(), pHit->uAttackerUID))
        return false;
    Owner().SetFightTime(engine::time::Now());
    return true;
}

bool CTransition_Event_GroupAttack::CheckAchieve(const BaseCore::CEventData* pData)
{
    const auto* pAttack = pData ? pData->Get<eMSG::Game_Unit_GroupAttack>() : nullptr;
    const CFightPart& fight = *Owner().GetFightPart();
    if (!pAttack || fight.IsDead() || !Watches(fight, pAttack->nBelongGroup))
        return false;
    return fight.HasTarget() || TurnOn(Owner(), pAttack->uTargetUID);
}

bool CTransition_GroupAttack_MemberDead::CheckAchieve(const BaseCore::CEventData* pData)
{
    const auto* pDead = pData ? pData->Get<eMSG::Game_Unit_Dead>() : nullptr;
    const auto* pMember =
        pDead ? EntitySystem().GetEntityMgr<CMonster>(CEntitySystem::Monster, pDead->uUnitUID) : nullptr;
    const auto* pMemberFight = pMember ? pMember->GetPart<CFightPart>() : nullptr;
    if (!pMemberFight || !Watches(*Owner().GetFightPart(), pMemberFight->GetBelongGroup()) ||
        !TurnOn(Owner(), pDead->uAttackerUID))
        return false;
    Owner().SetFightTime(engine::time::Now());
    return true;
}

bool CTransitionBase_RealTime_Dist::CheckAchieve(const BaseCore::CEventData*)
{
    const std::optional<float> fDist = Measure();
    return fDist && Compare(*fDist, m_eCompare, m_fCompareDist);
}

std::optional<float> CTransition_RealTime_DistToTarget::Measure() const
{
    return DistToTarget(Owner());
}

// The ray costs most, so it comes last.
bool CTransition_RealTime_DistToTargetLOS::CheckAchieve(const BaseCore::CEventData* pData)
{
    return CTransition_RealTime_DistToTarget::CheckAchieve(pData) &&
           Wayfen2D::current().CheckLOS(Owner().GetObject().Position(), Owner().GetCurTarget()->Position());
}

bool CTransition_Update_DistToTarget::CheckAchieve(const BaseCore::CEventData*)
{
    const std::optional<float> fDist = DistToTarget(Owner());
    return fDist && Owner().GetFightPart()->GetCurHP() != 0 && Compare(*fDist, m_eCompare, m_fCompareDist);
}

std::optional<float> CTransition_RealTime_DistToLastPartrolPos::Measure() const
{
    return glm::distance(Owner().GetObject().Position(), Owner().GetBehaviorData().partrol.v2QuitFightPos);
}

bool CTransition_RealTime_LessEqualHpAndDist::CheckAchieve(const BaseCore::CEventData*)
{
    const std::optional<float> fDist = DistToTarget(Owner());
    return fDist && *fDist <= m_fCompareDist && Owner().GetHPPercent() <= m_nCompareHPPercent;
}

bool CTransition_RealTime_NoTarget::CheckAchieve(const BaseCore::CEventData*)
{
    return !Owner().GetCurTarget();
}

bool CTransition_Mix_TimeQuitFight::CheckAchieve(const BaseCore::CEventData*)
{
    return engine::time::Now() >= Owner().GetFightTime() + m_fQuitFightTime;
}

void CTransition_Mix_TimeQuitFight::OnExecute(const BaseCore::CEventData& data)
{
    if (GetOwnHit(Owner(), &data))
        Owner().SetFightTime(engine::time::Now());
}
