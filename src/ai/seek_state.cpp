#include "ai/seek_state.h"

#include "ai/monster_root.h"

void CMonsterState_Seek::OnActive()
{
    CMonsterState_Movement::OnActive();
    if (m_pOwner->GetFightTime() == 0)
        m_pOwner->SetFightTime(m_pOwner->Now());
    m_fLastTarget = m_pOwner->Now();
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
        m_fLastTarget = m_pOwner->Now();
        RunTo(Target());
    } else if (m_pOwner->Now() > m_fLastTarget + PATIENCE) {
        m_pOwner->GiveUp();
    }
}

glm::vec2 CMonsterState_Seek::Target() const
{
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    return pTarget ? pTarget->Position() : Position();
}

// At arm's length at the latest: nobody stands on whom he strikes.
bool CMonsterState_Seek::RunTo(glm::vec2 v2Point)
{
    constexpr float ARM = 0.95f;
    const float fStopDistance = ToWorld(m_nStopDistance.value_or(Tuning().Seek_nStopDistance));
    return SetDestination(
        {.v2TargetPos = v2Point, .fStoppingDist = std::max(fStopDistance, ARM), .eType = eMoveType::Run});
}

void CMonsterState_Seek::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    if (m_pOwner->GetCurTarget())
        GoToExitState();
}
