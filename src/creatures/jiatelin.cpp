#include "ai/attack_box_front.h"
#include "ai/attack_sector_front.h"
#include "creatures/boss.h"
#include "creatures/call.h"
#include "creatures/hp_transition.h"
#include "creatures/hunter.h"
#include "creatures/people/talking_attack.h"

// Lyle Crake. He sprays a strip in front of him, now and then a wide fan, and calls bidders. Badly hurt he loses his temper,
// comes close, and sprays until he falls.

namespace {

constexpr sBehaviorTuning JIATELIN = Like(CALLING_BOSS, [](sBehaviorTuning& t) {
    t.Follow_fTime_Min = 1;
    t.Follow_fTime_Max = 2;
    t.Seek_nStopDistance = 300;
    t.Attack_nComboMaxCount = 2;
    t.Attack_fEndWait_Max = 0.5f;
    t.Attack_FrontSectorKeep = {
        .fChargeTime = 0.5f, .fKeepTime = 2, .fGapTime = 0.2f, .fDoTime = 1, .nFrontDist = 600, .nFrontAngle = 90};
    t.Attack_FrontBox = {.fChargeTime = 0.5f,
                         .fKeepTime = 1,
                         .fGapTime = 0.2f,
                         .fDoTime = 1,
                         .nStartDist = 10,
                         .nAttackDist = 600,
                         .nAttackWidth = 60};
    t.Dist_nEnterQuitFight = 2000;
});

} // namespace

struct CMonsterBehaviorData_Jiatelin : CCallerDataOf<JIATELIN> {
    static constexpr int32_t Call_LowHP = 90;
    static constexpr float Call_fTimeCount = 15;
    static constexpr int32_t Crazy_LowHP = 30;
    static constexpr int32_t CrazySeek_nStopDistance = 100;
    static constexpr float Attack_1_EnterTime = 13;
};

namespace {

using Data = CMonsterBehaviorData_Jiatelin;

struct CMonsterState_Follow_Jiatelin : CMonsterState_Follow_Caller {};
struct CMonsterState_Call_Jiatelin : CMonsterState_Call {};
struct CTransiton_Jiatelin_Follow2Call : CTransition_HP<CTransitionBase_TimeCount, false> {
    using CTransition_HP::CTransition_HP;
};

struct CMonsterState_AttackShootSector_Jiatelin : CMonsterState_AttackSectorFrontKeep {
    void Shout() override {} // his gun speaks for him
};
struct CMonsterState_AttackShootCrazy_Jiatelin : CShoutingAttack<CMonsterState_AttackSectorFrontKeep> {
    using CShoutingAttack::CShoutingAttack;
};
// The barrel goes with whom he aims at, until it fires.
class CMonsterState_AttackShootFront_Jiatelin
    : public CShoutingAttack<CMonsterState_Spray<CMonsterState_AttackBoxFront>> {
public:
    using CShoutingAttack::CShoutingAttack;

protected:
    void EnterAttackState() override
    {
        Aim();
        CShoutingAttack::EnterAttackState();
    }
};

class CMonsterState_Crazy_Jiatelin : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        StopDestination();
        m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning);
        m_pOwner->PlayAnim(eMonsterAnimationState::Defense, 1, {},
                           {*this, &CMonsterState_Crazy_Jiatelin::GoToExitState});
    }
};

struct CMonsterState_SeekCrazy_Jiatelin : CMonsterState_Seek {
    using CMonsterState_Seek::CMonsterState_Seek;
};

} // namespace

class CMonsterRoot_Jiatelin : public CMonsterRoot {
public:
    enum eMonsterFSMState {
        Partrol,
        Follow,
        Seek,
        SeekCrazy,
        Call,
        Crazy,
        Attack_1,
        Attack_2,
        Attack_3,
        QuitFight,
        Dead
    };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        constexpr float ANYWHERE = 100000;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, JIATELIN.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_2).Leashed(QuitFight, 0.5f, JIATELIN.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_Follow_Jiatelin>(Follow, Seek)
            .To<CTransiton_Jiatelin_Follow2Call>(Call, Data::Call_LowHP, 0.5f, Data::Call_fTimeCount)
            .To<CTransition_RealTime_LessEqualHpAndDist>(Crazy, 1.0f, ANYWHERE, Data::Crazy_LowHP)
            .To<CTransitionBase_TimeCount>(Attack_1, 0.5f, Data::Attack_1_EnterTime);
        machine.AddState<CMonsterState_SeekCrazy_Jiatelin>(SeekCrazy, Attack_3, Data::CrazySeek_nStopDistance)
            .Leashed(QuitFight, 0.5f, JIATELIN.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_Crazy_Jiatelin>(Crazy, SeekCrazy);
        machine.AddState<CMonsterState_Call_Jiatelin>(Call, Follow);
        machine.AddState<CMonsterState_AttackShootSector_Jiatelin>(Attack_1, Follow);
        machine.AddState<CMonsterState_AttackShootFront_Jiatelin>(Attack_2, Follow, 2);
        machine.AddState<CMonsterState_AttackShootCrazy_Jiatelin>(Attack_3, SeekCrazy, 3);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<CMonsterBehaviorData_Jiatelin, CMonsterBehaviorData_Caller> s_data;
static const Known<CMonsterRoot_Jiatelin> s_root;
