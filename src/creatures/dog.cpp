#include "ai/attack_box_front.h"
#include "ai/keep_distance.h"
#include "character/character_states.h"
#include "creatures/hp_transition.h"
#include "creatures/hunter.h"
#include "entity/entity_system.h"

// The stray dog, and the wolf, which heals twice as fast. It bites while it is well. Hurt it keeps off, licks itself, and
// comes back; it never gives up.

namespace {

constexpr sBehaviorTuning DOG{
    .AddHP_nAddHPPercent = 10,
    .AddHP_fAddHPCycle = 30,
    .Dist_FindTarget = 400,
    .Dist_nEnterFollow = 400,
    .Follow_MoveSlow = {.nIdleDist = 250, .nDelayDist = 80},
    .Follow_MoveFast = {.nIdleDist = 250, .nNearDist = 80, .nFarDist = 400},
    .Follow_MoveSlow_2 = {.nIdleDist = 300, .nDelayDist = 100},
    .Follow_MoveFast_2 = {.nIdleDist = 400, .nNearDist = 300, .nFarDist = 500},
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 60,
    .Attack_fEndWait_Min = 0.1f,
    .Attack_fEndWait_Max = 1,
    .Attack_FrontBox = {.fChargeTime = 0.4f, .fDoTime = 0.5f, .nStartDist = 10, .nAttackDist = 80, .nAttackWidth = 50},
};
constexpr sBehaviorTuning LANG = Like(DOG, [](sBehaviorTuning& t) { t.AddHP_nAddHPPercent = 20; });

} // namespace

struct CMonsterBehaviorData_Dog : CBehaviorDataOf<DOG> {
    static constexpr int32_t nHPPercent_Low = 30;    // it keeps off,
    static constexpr int32_t nHPPercent_Middle = 50; // unless a blow leaves it more than this,
    static constexpr int32_t nHPPercent_High = 80;   // or until it is as well as that
};
struct CMonsterBehaviorData_Lang : CBehaviorDataOf<LANG> {};

struct CMonsterState_Seek_Dog : CMonsterState_Seek {};
struct CMonsterState_AttackBoxFront_Dog : CMonsterState_AttackBoxFront {};

// Farther off while somebody swings at it.
class CMonsterState_Follow_Dog : public CMonsterState_Follow {
protected:
    const sBehaviorTuning::sMoveSlow& MoveSlowValues() const override
    {
        return IsTargetAttacking() ? Tuning().Follow_MoveSlow_2 : Tuning().Follow_MoveSlow;
    }
    const sBehaviorTuning::sMoveFast& MoveFastValues() const override
    {
        return IsTargetAttacking() ? Tuning().Follow_MoveFast_2 : Tuning().Follow_MoveFast;
    }

private:
    bool IsTargetAttacking() const
    {
        const auto* pTarget = EntitySystem().GetEntity<CCharacter>(m_pOwner->GetFightPart()->GetCurTarget());
        const auto* pStates = pTarget ? pTarget->GetPart<CCharacterStates>() : nullptr;
        return pStates && pStates->GetCurState() == eCharacterState::Attack;
    }
};

struct CTransition_Dog_PartrolToSeek : CTransition_HP<CTransition_RealTime_DistToTarget, true> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_Dog_PartrolToFollow : CTransition_HP<CTransition_RealTime_DistToTarget, false> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_Dog_SeekToFollow : CTransition_HP<CTransition_RealTime_HasTarget, false> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_Dog_FollowToSeek_HighHP : CTransition_HP<CTransition_RealTime_HasTarget, true> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_Dog_FollowToSeek_OnHit : CTransition_HP<CTransition_Event_Hurt, true> {
    using CTransition_HP::CTransition_HP;
};

class CMonsterRoot_Dog : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Follow, Attack, Dead };

    void Active() override
    {
        CMonsterRoot::Active();
        if (IsActive())
            m_healing = Every(GetBehaviorData().Tuning().AddHP_fAddHPCycle, *this, &CMonsterRoot_Dog::AddHPByCycle);
    }
    void ShutDown() override
    {
        m_healing.End();
        CMonsterRoot::ShutDown();
    }

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Dog;
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<CTransition_Dog_PartrolToSeek>(Seek, Data::nHPPercent_Low, 0.3f, ToWorld(tuning.Dist_nEnterSeek),
                                               eCompareType::LessOrEqual)
            .To<CTransition_Dog_PartrolToFollow>(Follow, Data::nHPPercent_Low, 0.3f, ToWorld(tuning.Dist_nEnterFollow),
                                                 eCompareType::LessOrEqual)
            .To<CTransition_Event_OnHit>(Seek)
            .To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_Follow_Dog>(Follow)
            .To<CTransition_Dog_FollowToSeek_OnHit>(Seek, Data::nHPPercent_Middle)
            .To<CTransition_Dog_FollowToSeek_HighHP>(Seek, Data::nHPPercent_High, 0.1f)
            .To<CTransition_RealTime_NoTarget>(Seek, 0.5f);
        machine.AddState<CMonsterState_Seek_Dog>(Seek, Attack)
            .To<CTransition_Dog_SeekToFollow>(Follow, Data::nHPPercent_Low, 0.3f);
        machine.AddState<CMonsterState_AttackBoxFront_Dog>(Attack, Seek);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }

private:
    // A body lies awake, too.
    void AddHPByCycle()
    {
        CFightPart& fight = *GetFightPart();
        if (!fight.IsDead())
            fight.AddHP(fight.GetMaxHP() * GetBehaviorData().Tuning().AddHP_nAddHPPercent / 100);
    }

    engine::Token m_healing;
};
struct CMonsterRoot_Lang : CMonsterRoot_Dog {};

static const Known<CMonsterBehaviorData_Dog, CMonsterBehaviorData_Lang, CMonsterRoot_Dog, CMonsterRoot_Lang> s_dog;
