#include "creatures/charger.h"
#include "engine/app/random.h"

// The armadillo of the menagerie. It charges while it is well, and rolls up when it isn't.

namespace {

constexpr sBehaviorTuning KAISHU{
    .Dist_HitMove = 0,
    .Dist_DeadMove = 0,
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 200,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 0.5f,
    .Attack_MoveFront = {.fChargeTime = 1, .fFlyTime = 1.2f, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 80},
    .Flee_nDistance = 150,
    .Dist_nEnterQuitFight = 1000,
    .QuitFight_fNeedTime = 20,
};
constexpr sBehaviorTuning KAISHU_ZHUDONG = Like(KAISHU, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 350;
    t.Dist_nEnterSeek = 350;
    t.Attack_nComboPercent = 30;
    t.Attack_fEndWait_Min = 0.5f;
    t.Attack_fEndWait_Max = 1.5f;
    t.Dist_nEnterQuitFight = 0;
});

} // namespace

struct CMonsterBehaviorData_Kaishu : CBehaviorDataOf<KAISHU> {
    static constexpr int32_t Flee_fLowHPPercent = 50;
    static constexpr int32_t Flee_nDistance2Defense = 400;
    static constexpr float Defense_TimeGap_Min = 10;
    static constexpr float Defense_TimeGap_Max = 15;
};
struct CMonsterBehaviorData_Kaishu_Zhudong : CBehaviorDataOf<KAISHU_ZHUDONG> {};

// Away, and then it rolls up.
struct CMonsterState_Flee_Kaishu : CMonsterState_FleeFarAwayOnce {
    int32_t GetFleeDistance() const override { return CMonsterBehaviorData_Kaishu::Flee_nDistance2Defense; }
    void OnDestinationReached(bool) override
    {
        destinationReached = true;
        m_pOwner->PlayAnim(eMonsterAnimationState::Attack_Prepare_1, 1, {},
                           {*this, &CMonsterState_Flee_Kaishu::GoToExitState});
    }
};

// A ball that nothing hurts. After a while it comes out, and runs on.
class CMonsterState_Defense_Kaishu : public CMonsterState_Defense {
public:
    bool CanReceiveDamage() const override { return !m_bRolledUp; }

protected:
    void OnActive() override
    {
        using Data = CMonsterBehaviorData_Kaishu;
        CMonsterState_Movement::OnActive();
        m_bRolledUp = true;
        m_pOwner->PlayAnim(eMonsterAnimationState::Fly_1);
        m_listening += After(engine::Random(Data::Defense_TimeGap_Min, Data::Defense_TimeGap_Max), *this,
                             &CMonsterState_Defense_Kaishu::ComeOut);
    }

private:
    void ComeOut()
    {
        m_bRolledUp = false;
        m_pOwner->PlayAnim(eMonsterAnimationState::Attack_1, 1, {},
                           {*this, &CMonsterState_Defense_Kaishu::GoToExitState});
    }

    bool m_bRolledUp = false;
};

// Out of its ball first.
struct CMonsterState_QuitFight_Kaishu : CMonsterState_QuitFight {
    void OnActive() override
    {
        m_pOwner->PlayAnim(eMonsterAnimationState::Attack_1, 1, {},
                           {*this, [this] { CMonsterState_QuitFight::OnActive(); }});
    }
};

class CMonsterRoot_Kaishu : public CMonsterRoot {
public:
    enum eMonsterFSMState {
        Partrol,
        FleeAttack,
        QuitFight_Normal,
        QuitFight_FromDefense,
        Seek,
        Attack,
        Flee,
        Defense,
        Dead
    };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using LowHP = CTransition_RealTime_LessEqualHpAndDist;
        constexpr int32_t nLowHP = CMonsterBehaviorData_Kaishu::Flee_fLowHPPercent;
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fDist = ToWorld(tuning.Dist_nEnterQuitFight);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<LowHP>(Flee, 0.5f, fDist, nLowHP)
            .To<CTransition_Event_OnHit>(FleeAttack)
            .To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_FleeFarAwayOnce>(FleeAttack, Seek).To<LowHP>(Flee, 0.5f, fDist, nLowHP);
        machine.AddState<CMonsterState_Seek>(Seek, Attack)
            .To<LowHP>(Flee, 0.5f, fDist, nLowHP)
            .To<CTransition_Mix_TimeQuitFight>(QuitFight_Normal, tuning.QuitFight_fNeedTime);
        machine.AddState<CMonsterState_AttackMoveFront_YeNiu>(Attack, Seek);
        machine.AddState<CMonsterState_Flee_Kaishu>(Flee, Defense)
            .To<CTransition_RealTime_NoTarget>(QuitFight_Normal, 0.5f);
        machine.AddState<CMonsterState_Defense_Kaishu>(Defense, Flee)
            .To<CTransition_RealTime_DistToTarget>(QuitFight_FromDefense, 0.5f, fDist, eCompareType::Greater)
            .To<CTransition_RealTime_NoTarget>(QuitFight_FromDefense, 0.5f);
        machine.AddState<CMonsterState_QuitFight>(QuitFight_Normal, Partrol);
        machine.AddState<CMonsterState_QuitFight_Kaishu>(QuitFight_FromDefense, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};
struct CMonsterRoot_Kaishu_Zhudong : CActiveChargerRoot {};

static const Known<CMonsterBehaviorData_Kaishu, CMonsterBehaviorData_Kaishu_Zhudong, CMonsterRoot_Kaishu,
                   CMonsterRoot_Kaishu_Zhudong>
    s_kaishu;
