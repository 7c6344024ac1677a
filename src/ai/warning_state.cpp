#include "ai/warning_state.h"

#include "ai/monster_root.h"
#include "engine/app/random.h"

#include <glm/geometric.hpp>

void CMonsterState_Warning::OnActive()
{
    CMonsterState_Movement::OnActive();
    StopDestination();
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    if (!pTarget)
        return GoToExitState();
    const glm::vec2 v2Way = pTarget->Position() - Position();
    const float fTooFar = glm::length(v2Way) - ToWorld(Tuning().Warning_nRange);
    if (fTooFar > 0)
        SetDestination({.v2TargetPos = Position() + glm::normalize(v2Way) * fTooFar, .eType = eMoveType::Run});
    else
        StartWarning();
}

void CMonsterState_Warning::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    StartWarning();
}

void CMonsterState_Warning::StartWarning()
{
    m_pOwner->PlayAnim(eMonsterAnimationState::Warning);
    m_listening += After(engine::Random(Tuning().Warning_fTime_Min, Tuning().Warning_fTime_Max), *this,
                         &CMonsterState_Warning::OnWarningEnd);
    m_listening += EachFrame(*this, &CMonsterState_Warning::LookAtTarget);
}

void CMonsterState_Warning_EnterCrazy::OnActive()
{
    CMonsterState_Movement::OnActive();
    StopDestination();
    m_pOwner->PlayAnim(eMonsterAnimationState::Warning, 1, {},
                       {*this, &CMonsterState_Warning_EnterCrazy::GoToExitState});
    m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning);
}

// --- Peace

void CMonsterState_QuitFight::OnActive()
{
    CMonsterState_Movement::OnActive();
    GoHome(GetBehaviorData().partrol.v2QuitFightPos);
    m_pOwner->GetFightPart()->RemoveCurTarget();
    m_pOwner->SetFightTime(0);
    m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_QuitFight);
}

void CMonsterState_QuitFight::GoHome(glm::vec2 v2Home)
{
    SetDestination({.v2TargetPos = v2Home, .eType = eMoveType::Run});
}

void CMonsterState_QuitFight::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    // Who struck it on the way is forgotten, too.
    m_pOwner->GetFightPart()->RemoveCurTarget();
    m_pOwner->SetFightTime(0);
    GoToExitState();
}

void CMonsterState_QuitFight_AddHpToMax::OnDestinationReached(bool bArrived)
{
    m_pOwner->AddHPToMax();
    CMonsterState_QuitFight::OnDestinationReached(bArrived);
}
