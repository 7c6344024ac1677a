#include "creatures/people/trader.h"

#include "creatures/known.h"
#include "data/camp_config.h"
#include "data/table.h"
#include "entity/played.h"

#include <glm/geometric.hpp>

static CNPCRoot& NPC(CMonsterRoot& root)
{
    return static_cast<CNPCRoot&>(root);
}

// --- On patrol

void CMonsterState_Partrol_Bussinessman::OnActive()
{
    CMonsterState_Partrol_TargetDistLOS::OnActive();
    NPC(*m_pOwner).ReduceGreetTime();
    if (IsCurrent())
        PlayIdleAnimation();
}

void CMonsterState_Partrol_Bussinessman::OnDestinationReached(bool bArrived)
{
    CMonsterState_Partrol_TargetDistLOS::OnDestinationReached(bArrived);
    if (IsCurrent())
        PlayIdleAnimation();
}

void CMonsterState_Partrol_Bussinessman::PlayIdleAnimation()
{
    const bool bIsWell = m_pOwner->GetHPPercent() > Tuning().nWarnningHPPercent;
    m_pOwner->PlayAnim(bIsWell ? eMonsterAnimationState::Idle : eMonsterAnimationState::IdleFight);
}

void CMonsterState_Partrol_Bussinessman::SeekTarget()
{
    const float fSight = ToWorld(Tuning().Dist_FindTarget);
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    if (pTarget && glm::distance(Position(), pTarget->Position()) <= fSight) {
        TickTransitions();
        return;
    }
    const CCharacter* pPlayer = Played::Character();
    if (!pPlayer)
        return;
    const glm::vec2 v2Player = pPlayer->GetPlayerPos();
    CFightPart& fight = *m_pOwner->GetFightPart();
    if (glm::distance(Position(), v2Player) > fSight || !Wayfen2D::current().CheckLOS(Position(), v2Player))
        return fight.RemoveCurTarget();
    fight.SetCurTarget(pPlayer->GetUID());
    TickTransitions();
}

bool CTransition_Bussinessman_Partrol_Talk::CheckAchieve(const BaseCore::CEventData* pData)
{
    const CCharacter* pPlayer = Played::Character();
    return pPlayer && Owner().GetFightPart()->GetCurTarget() == pPlayer->GetUID() &&
           CTransition_HP::CheckAchieve(pData);
}

bool HasRival(const CNPCRoot& root)
{
    const CEntityUnit* pTarget = FindUnitInScene(root.GetFightPart()->GetCurTarget());
    const sCampConfig* pCamp = Table<CCampConfigLoader>().GetConfig(root.GetMonster()->GetCamp());
    return pTarget && pCamp && pCamp->IsRival(pTarget->GetCamp());
}

// --- With the player

void CMonsterState_Talk_Bussinessman::OnActive()
{
    CMonsterState_Movement::OnActive();
    Face();
    const engine::Object* pTarget = m_pOwner->GetCurTarget();
    const glm::vec2 v2Way = pTarget ? pTarget->Position() - Position() : glm::vec2();
    const float fTooFar = glm::length(v2Way) - ToWorld(Tuning().nTalk_nRange);
    if (fTooFar > 0)
        SetDestination({.v2TargetPos = Position() + glm::normalize(v2Way) * fTooFar, .eType = eMoveType::Walk});
    else
        StartTalking();
    if (IsCurrent())
        TickTransitions();
}

void CMonsterState_Talk_Bussinessman::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    StartTalking();
}

void CMonsterState_Talk_Bussinessman::StartTalking()
{
    m_pOwner->PlayIdle();
    m_listening += EachFrame(*this, &CMonsterState_Talk_Bussinessman::Face);
    CNPCRoot& root = NPC(*m_pOwner);
    if (!root.CanGreet())
        return;
    root.Say(root.GetMonster()->GetConfig().listTalk_Talk);
    root.AddGreetTime();
}

// The player, whoever of the team it is, and whoever has struck him meanwhile.
void CMonsterState_Talk_Bussinessman::Face()
{
    if (const CCharacter* pPlayer = Played::Character())
        m_pOwner->GetFightPart()->SetCurTarget(pPlayer->GetUID());
    LookAtTarget();
}

void CMonsterState_Warning_Bussinessman::OnActive()
{
    CMonsterState_Movement::OnActive();
    StopDestination();
    if (!m_pOwner->GetCurTarget())
        return GoToExitState();
    LookAtTarget();
    m_listening += EachFrame(*this, &CMonsterState_Warning_Bussinessman::LookAtTarget);
    m_pOwner->PlayAnim(eMonsterAnimationState::Warning, 1, {},
                       {*this, &CMonsterState_Warning_Bussinessman::GoToExitState});
    m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning, 2);
}

void CMonsterState_QuitFightWalk_Bussinessman::OnActive()
{
    CMonsterState_Movement::OnActive();
    SetDestination({.v2TargetPos = GetBehaviorData().partrol.v2QuitFightPos, .eType = eMoveType::Walk});
    m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_QuitFight);
}

void CMonsterState_QuitFightWalk_Bussinessman::OnDestinationReached(bool bArrived)
{
    m_pOwner->GetFightPart()->RemoveCurTarget();
    CMonsterState_QuitFight::OnDestinationReached(bArrived);
}

// --- One who only trades: hits make him wary, no more

namespace {

constexpr sBehaviorTuning BUSSINESS_ONLY{.Dist_FindTarget = 400, .Dist_nEnterQuitFight = 1000, .nTalk_nRange = 200};

} // namespace

struct CMonsterBehaviorData_NPCBussinessOnly : CBehaviorDataOf<BUSSINESS_ONLY> {};

class CNPCRoot_BussinessOnly : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Talk, QuitFight_Walk };

    bool CanOperateTalk() const override { return GetCurState() && CNPCRoot::CanOperateTalk(); }

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fFindDist = ToWorld(tuning.Dist_FindTarget);
        machine.AddState<CMonsterState_Partrol_Bussinessman>(Partrol).To<CTransition_Bussinessman_Partrol_Talk>(
            Talk, 0.2f, fFindDist, tuning.nWarnningHPPercent);
        machine.AddState<CMonsterState_Talk_Bussinessman>(Talk).To<CTransition_RealTime_DistToTarget>(
            QuitFight_Walk, 0.1f, fFindDist, eCompareType::Greater);
        machine.AddState<CMonsterState_QuitFightWalk_Bussinessman>(QuitFight_Walk, Partrol)
            .To<CTransition_NPCMain_Partrol_Talk>(Talk);
    }
};

static const Known<CMonsterBehaviorData_NPCBussinessOnly, CNPCRoot_BussinessOnly> s_known;
