#include "ai/seek_state.h"

#include "ai/monster_root.h"
#include "engine/app/time.h"

void CMonsterState_Seek::OnActive()
{
    constexpr float LONG_CHASE = 3;
    CMonsterState_Movement::OnActive();
    if (m_pOwner->GetFightTime() == 0)
        m_pOwner->SetFightTime(engine::time::Now());
    m_fLastTarget = engine::time::Now();
    m_listening += Every(0.3f, *this, &CMonsterState_Seek::OnTimer);
    if (Tuning().Follow_fTime_Max == 0) // else it says so as it keeps its distance: CMonsterState_TimedFollow
        m_listening += After(LONG_CHASE, *this, &CMonsterState_Seek::CallAfterTarget);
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

void CMonsterState_Seek::CallAfterTarget()
{
    if (m_pOwner->GetCurTarget())
        m_pOwner->SayInTurn(m_pOwner->GetMonster()->GetConfig().listTalk_Follow);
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

void CMonsterState_Seek_Warning::OnActive()
{
    const double fFightTime = m_pOwner->GetFightTime();
    if (fFightTime == 0 || fFightTime == engine::time::Now()) // it was struck just now
        m_pOwner->SayInTurn(m_pOwner->GetMonster()->GetConfig().listTalk_Warning);
    CMonsterState_Seek::OnActive();
}
