#include "ai/monster_state.h"

#include "ai/monster_root.h"

void CMonsterStateBase::Create(CMonsterRoot& owner, int32_t nStateID, int32_t nExitStateID)
{
    m_pOwner = &owner;
    m_nStateID = nStateID;
    m_nExitStateID = nExitStateID;
    OnCreate();
}

void CMonsterStateBase::AddTransition(std::unique_ptr<CTransitionBase> pTransition)
{
    m_listTransition.push_back(std::move(pTransition));
}

// Often from inside one of its own calls: its memory stays as long as the root's.
void CMonsterStateBase::Release()
{
    OnRelease();
    Stop();
    DropRefs();
}

void CMonsterStateBase::Active()
{
    for (const auto& pTransition : m_listTransition)
        pTransition->Active();
    OnActive();
}

void CMonsterStateBase::BreakOff()
{
    OnBreakOff();
    Stop();
}

void CMonsterStateBase::ShutDown()
{
    OnShutDown();
    Stop();
}

void CMonsterStateBase::Stop()
{
    m_listening.End();
    for (const auto& pTransition : m_listTransition)
        pTransition->ShutDown();
}

void CMonsterStateBase::GoToExitState()
{
    if (m_pOwner->GetState(m_nExitStateID) && m_pOwner->RemoveCurState(*this))
        m_pOwner->SetCurState(m_nExitStateID);
}

void CMonsterStateBase::GoToExitStateWithoutActive()
{
    if (m_pOwner->GetState(m_nExitStateID) && m_pOwner->RemoveCurState(*this))
        m_pOwner->SetCurStateWithoutActive(m_nExitStateID);
}

bool CMonsterStateBase::TickTransitions()
{
    return std::ranges::any_of(m_listTransition, [](const auto& pTransition) { return pTransition->Tick(); });
}

bool CMonsterStateBase::IsCurrent() const
{
    return m_pOwner->IsActive() && m_pOwner->GetCurState() == this;
}

void CMonsterStateBase::StartRoutine(engine::Routine routine)
{
    m_pOwner->StartRoutine(std::move(routine));
}

void CMonsterStateBase::StopAllRoutines()
{
    m_pOwner->StopRoutines();
}

CMonsterBehaviorData& CMonsterStateBase::GetBehaviorData() const
{
    return m_pOwner->GetBehaviorData();
}

// --- Those who move

void CMonsterState_Movement::OnCreate()
{
    m_wayfenAgent = m_pOwner->GetAgent();
    transform = m_pOwner->GetObject();
}

bool CMonsterState_Movement::SetDestination(sAgentData data)
{
    return m_wayfenAgent->SetDestination(Heard(std::move(data)));
}

bool CMonsterState_Movement::SetDestination(sAgentData data, engine::Path path)
{
    return m_wayfenAgent->SetDestination(Heard(std::move(data)), std::move(path));
}

CMonsterState_Movement::sAgentData CMonsterState_Movement::Heard(sAgentData data)
{
    destinationReached = false;
    if (!data.onFinfishCallback)
        data.onFinfishCallback = {*this, [this](bool bArrived) {
                                      if (IsCurrent())
                                          OnDestinationReached(bArrived);
                                  }};
    return data;
}

void CMonsterState_Movement::LookAtTarget()
{
    if (const engine::Object* pTarget = m_pOwner->GetCurTarget())
        m_pOwner->LookTo(pTarget->Position() - Position());
}

void CMonsterState_Movement::LookForTarget(bool bMustSee)
{
    if (m_pOwner->GetCurTarget() || m_pOwner->FindTarget(bMustSee))
        TickTransitions();
}
