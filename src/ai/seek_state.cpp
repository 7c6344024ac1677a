#include "ai/seek_state.h"

#include "ai/monster_root.h"
#include "engine/app/time.h"

void CMonsterState_Seek::OnActive()
{
    CMonsterState_Movement::OnActive();
    if (m_pOwner->GetFightTime() == 0)
        m_pOwner->SetFightTime(engine::time::Now());
    m_fLastTarget = engine::time::Now();
    m_listening += Every(0.3f, *this, &CMonsterState_Seek::OnTimer);
    RunTo(Target());
    if (TickTransitions() || !m_pOwner->GetCurTarget())
        return;
    CFightPart_Monster& fight = *m_pOwner->GetFightPart();
    fight.FireGroupAttackEvent();
    if (IsCurrent())
        fight.SetAttackingTarget(fight.GetCurTarget());
}

void CMonsterState_Seek::OnTimer()
{
    constexpr float PATIENCE = 3;
    if (!m_pOwner->GetCurTarget())
        LookForTarget(true);
    if (!IsCurrent())
        return;
    if (m_pOwner->GetCurTarget()) {
        m_fLastTarget = engine::time::Now();
        RunTo(Target());
    } else if (engine::time::Now() > m_fLastTarget + PATIENCE) {
        m_pOwner->GiveUp();
    }
}

glm::vec2 CMonsterState_Seek::Target() const
{
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    return pTarget ? pTarget->Position() : Position();
}

bool CMonsterState_Seek::RunTo(glm::vec2 v2Point)
{
    const float fStopDistance = ToWorld(m_nStopDistance.value_or(Tuning().Seek_nStopDistance));
    return SetDestination({.v2TargetPos = v2Point, .fStoppingDist = fStopDistance, .eType = eMoveType::Run});
}

void CMonsterState_Seek::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    if (m_pOwner->GetCurTarget())
        GoToExitState();
}
