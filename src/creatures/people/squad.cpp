#include "ai/attack_shoot.h"
#include "ai/dead_state.h"
#include "ai/partrol_state.h"
#include "creatures/hp_transition.h"
#include "creatures/known.h"
#include "creatures/people/npc_root.h"
#include "creatures/people/talking_attack.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "sceneobj/scene_obj.h"

#include <glm/geometric.hpp>

// The squad of the first morning. It stands and keeps watch until the story sends it on; then it runs its way, shoots whoever of
// the Hushed comes near, and waits for the player wherever he falls behind. At the end its sergeant calls, and that begins the
// next scene.

namespace {

constexpr int32_t LEADER = 1008;
constexpr int32_t CALL = 100123; // the scene object that hears it

constexpr sBehaviorTuning SQUAD{
    .Dist_FindTarget = 400,
    .Attack_Shoot =
        {.fChargeTime = 0.3f, .fDoTime = 0.5f, .nAmmoFlySpeed = 2000, .fDelayAngle = 15, .nAttackDist = 400},
};

// --- On the way

class CMonsterState_Partrol_SOTSoldier : public CMonsterState_Partrol_TargetDistLOS {
public:
    // He may run to the end of his way once more.
    void GoToNextPartrolPoint()
    {
        ++m_nPartrolLock;
        if (IsCurrent())
            StartPartrol();
    }
    void WalkTo(glm::vec2 v2Point) override { SetDestination({.v2TargetPos = v2Point, .eType = eMoveType::Run}); }
    bool AutoGoToNextPoint() override { return IsSent(); }

protected:
    bool IsSent() const { return m_nPartrolLock > 0; }
    void StartPartrol() override
    {
        if (IsSent())
            CMonsterState_Partrol_TargetDistLOS::StartPartrol();
        else
            m_pOwner->PlayIdle();
    }
    void OnDestinationReached(bool bArrived) override
    {
        const auto& listPoint = Partrol().listPoint;
        if (IsSent() && !listPoint.empty() && glm::distance(Position(), listPoint.back().v2Pos) < 1)
            --m_nPartrolLock;
        CMonsterState_Partrol_TargetDistLOS::OnDestinationReached(bArrived);
    }
    // The story needs them wherever they are.
    bool CheckSceneGrid() override { return false; }

private:
    int32_t m_nPartrolLock = 0; // how often they were sent and haven't come to the end yet
};

class CMonsterState_Partrol_SOTK : public CMonsterState_Partrol_SOTSoldier {
protected:
    void StartPartrol() override
    {
        CMonsterState_Partrol_SOTSoldier::StartPartrol();
        if (m_talk.IsTime())
            m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Walk);
    }
    void OnDestinationReached(bool bArrived) override
    {
        CMonsterState_Partrol_SOTSoldier::OnDestinationReached(bArrived);
        if (!IsSent())
            GoToExitState();
    }
    void SmallTalk() override {} // he has no time for it

private:
    CHeadTalkGap m_talk{7, 3};
};

class CMonsterState_Wait_SOTSoldier : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        m_pOwner->PlayIdle();
        m_listening += Every(0.15f, *this, &CMonsterState_Wait_SOTSoldier::SeekTarget);
    }

private:
    void SeekTarget() { LookForTarget(true); }
};

class CMonsterState_Call_SOTK : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        m_pOwner->PlayAnim(eMonsterAnimationState::Call);
        if (auto* pCall = CSceneObj::Find(CALL))
            pCall->Trigger();
    }
};

// How far up the road the player is of the sergeant.
class CTransition_SOT_DistPlayerToK : public CTransitionBase_RealTime_Dist {
public:
    using CTransitionBase_RealTime_Dist::CTransitionBase_RealTime_Dist;

protected:
    std::optional<float> Measure() const override
    {
        const auto* pLeader = EntitySystem().FindFirst<CNPC>(CEntitySystem::NPC, LEADER);
        const engine::Object* pAhead = pLeader ? pLeader->GetTransform() : nullptr;
        const CCharacter* pPlayer = Played::Character();
        if (!pAhead || !pPlayer)
            return std::nullopt;
        return pPlayer->GetPlayerPos().y - pAhead->Position().y;
    }
};

struct CTransition_SOTSoldier_PartrolToAttack_FindTarget : CTransition_Asked {
    bool CheckAchieve(const BaseCore::CEventData*) override { return Owner().GetCurTarget(); }
};
struct CTransition_SOTK_PartrolToAttack_FindTarget : CTransition_SOTSoldier_PartrolToAttack_FindTarget {};

// --- Bursts, one after another, for as long as somebody stands before them

class CMonsterState_AttackShoot_SOTSoldier : public CMonsterState_AttackShoot {
protected:
    void OnStartAttack() override
    {
        m_pOwner->PlayAnim(eMonsterAnimationState::Fly_0, 1, {*this, &CMonsterState_AttackShoot_SOTSoldier::OnFlyEvent},
                           {*this, &CMonsterState_AttackShoot_SOTSoldier::OnFlyEnd});
    }
    void OnAttackEventCallback() override {}
    void WaitForExitState() override { GoToExitState(); }
    void Shout() override {} // that is for the sergeant

private:
    // The clip has more than one shot.
    void OnFlyEvent()
    {
        OnStartAttack();
        Shoot();
    }
    void OnFlyEnd()
    {
        const engine::Object* pTarget = m_pOwner->GetCurTarget();
        if (pTarget && glm::distance(Position(), pTarget->Position()) <= ToWorld(Tuning().Dist_FindTarget))
            return StartAttack();
        m_pOwner->GetFightPart()->RemoveCurTarget();
        PlayAttack();
    }
};
struct CMonsterState_AttackShoot_SOTK : CShoutingAttack<CMonsterState_AttackShoot_SOTSoldier, 5, 0> {};

} // namespace

struct CMonsterBehaviorData_SOTSolider : CBehaviorDataOf<SQUAD> {};
struct CMonsterBehaviorData_SOTK : CBehaviorDataOf<SQUAD> {};

class CNPCRoot_SOTSolider : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Wait, Attack, Dead };

    // An order counts whatever he does just then, and while everybody is held.
    void Create() override
    {
        CNPCRoot::Create();
        m_order = On<eMSG::Game_NewGuide_SOT_MoveForward>(*this, &CNPCRoot_SOTSolider::MoveForward);
    }

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        AddWay<CMonsterState_Partrol_SOTSoldier, CTransition_SOTSoldier_PartrolToAttack_FindTarget>(machine, Attack);
        machine.AddState<CMonsterState_AttackShoot_SOTSoldier>(Attack, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }

    template <class PartrolState, class FindTarget>
    static void AddWay(CMachine& machine, int32_t nAttack, int32_t nAtTheEnd = CMonsterStateBase::NO_EXIT)
    {
        constexpr float BEHIND = -12, BACK = -5;
        machine.AddState<PartrolState>(Partrol, nAtTheEnd)
            .template To<FindTarget>(nAttack)
            .template To<CTransition_Event_OnHit>(nAttack)
            .template To<CTransition_SOT_DistPlayerToK>(Wait, 0.1f, BEHIND, eCompareType::LessOrEqual);
        machine.AddState<CMonsterState_Wait_SOTSoldier>(Wait, Partrol)
            .template To<CTransition_SOTSoldier_PartrolToAttack_FindTarget>(nAttack)
            .template To<CTransition_Event_OnHit>(nAttack)
            .template To<CTransition_SOT_DistPlayerToK>(Partrol, 0.1f, BACK, eCompareType::GeraterOrEqual);
    }

private:
    void MoveForward() { static_cast<CMonsterState_Partrol_SOTSoldier*>(GetState(Partrol))->GoToNextPartrolPoint(); }

    engine::Token m_order;
};

class CNPCRoot_SOTK : public CNPCRoot_SOTSolider {
public:
    enum eMonsterFSMState { Partrol, Wait, Call, Attack, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        AddWay<CMonsterState_Partrol_SOTK, CTransition_SOTK_PartrolToAttack_FindTarget>(machine, Attack, Call);
        machine.AddState<CMonsterState_Call_SOTK>(Call, Partrol);
        machine.AddState<CMonsterState_AttackShoot_SOTK>(Attack, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_SOTSolider, CMonsterBehaviorData_SOTK, CNPCRoot_SOTSolider, CNPCRoot_SOTK>
    s_known;
