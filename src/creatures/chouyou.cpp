#include "ai/attack_base.h"
#include "ai/keep_distance.h"
#include "combat/monster_shell.h"
#include "creatures/hunter.h"

// The stinker. It warns, if it isn't a touchy one; then it leaves a cloud, and stays beside it. Hurt it keeps away, and
// leaves more.

namespace {

constexpr sBehaviorTuning CHOUYOU{
    .Dist_FindTarget = 400,
    .Warning_nRange = 300,
    .Warning_fTime_Min = 5,
    .Warning_fTime_Max = 8,
    .Dist_nEnterSeek = 250,
    .Seek_nStopDistance = 60,
    .Attack_fEndWait_Min = 1,
    .Attack_fEndWait_Max = 2,
    .Flee_nHPPercent = 30,
    .Flee_nDistance = 800,
    .FleeKeepDist_MoveSlow = {.nIdleDist = 300, .nDelayDist = 50},
    .FleeKeepDist_MoveFast = {.nIdleDist = 250, .nNearDist = 80},
    .Dist_nEnterQuitFight = 800,
};
constexpr sBehaviorTuning CHOUYOU_ZHUDONG = Like(CHOUYOU, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 350;
    t.Dist_nEnterSeek = 350;
});

struct sSquirt : sAct {
    const char* szTemplate = "";
    int32_t nFlyDist = 0;
};
constexpr sSquirt ATTACK{{.fChargeTime = 0.5f, .fDoTime = 1}, "fightobj_chouyouzidan_gongji", 100};
constexpr sSquirt ATTACK_FLEE{{.fChargeTime = 0.5f, .fDoTime = 1}, "fightobj_chouyouzidan_taopao", 30};

} // namespace

struct CMonsterBehaviorData_Chouyou : CBehaviorDataOf<CHOUYOU> {
    static constexpr float FleeAttack_TimeCount = 5;
    static constexpr int32_t Shell_Raduis = 50;
    static constexpr float Shell_DeadTime = 13;
    static constexpr float Shell_CycleTime = 1;
    static constexpr int32_t Shell_FlySpeed = 2000;
};
struct CMonsterBehaviorData_Chouyou_Zhudong : CBehaviorDataOf<CHOUYOU_ZHUDONG> {
    static constexpr float Shell_DeadTime = 15;
};

namespace {

template <class Cloud, const sSquirt& SQUIRT>
class CMonsterState_Squirt : public CMonsterState_Act {
public:
    CMonsterState_Squirt(int32_t nAttackIndex, float fDeadTime)
        : CMonsterState_Act(nAttackIndex, SQUIRT), m_fDeadTime(fDeadTime)
    {}

protected:
    void OnAttackEventCallback() override
    {
        using Data = CMonsterBehaviorData_Chouyou;
        CFlyObj_MonsterShell::Data data{
            {Position(), Facing(), ToWorld(SQUIRT.nFlyDist), ToWorld(Data::Shell_FlySpeed)}};
        data.fightData = MakeFightData();
        data.fR = ToWorld(Data::Shell_Raduis);
        data.fDeadTime = m_fDeadTime;
        data.fCycleTime = Data::Shell_CycleTime;
        CFlyObj::Launch<Cloud>(SQUIRT.szTemplate, data);
    }

private:
    const float m_fDeadTime;
};

} // namespace

struct CMonsterState_AttackShoot_Chouyou : CMonsterState_Squirt<CFlyObj_ChouyouShell_Attack, ATTACK> {
    using CMonsterState_Squirt::CMonsterState_Squirt;
};
struct CMonsterState_FleeAttack_Chouyou : CMonsterState_Squirt<CFlyObj_ChouyouShell_Flee, ATTACK_FLEE> {
    using CMonsterState_Squirt::CMonsterState_Squirt;
};

template <class Data, bool bWarns>
class CChouyouRoot : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Warning, Seek = 1 + bWarns, Attack, QuitFight, Flee, FleeAttack, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Dist = CTransition_RealTime_DistToTarget;
        using LowHP = CTransition_RealTime_LessEqualHpAndDist;
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fFindDist = ToWorld(tuning.Dist_FindTarget);
        const float fSeekDist = ToWorld(tuning.Dist_nEnterSeek);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .template To<Dist>(bWarns ? Warning : Seek, bWarns ? 0.2f : 0.5f, bWarns ? fFindDist : fSeekDist,
                               eCompareType::Less)
            .template To<CTransition_Event_OnHit>(Seek)
            .template To<CTransition_Event_GroupAttack>(Seek);
        if constexpr (bWarns)
            machine.AddState<CMonsterState_Warning>(Warning, Seek)
                .template To<LowHP>(Flee, 1.0f, fFindDist, tuning.Flee_nHPPercent)
                .Heeded(Seek, 0.2f, QuitFight, 0.5f, tuning);
        machine.AddState<CMonsterState_Seek>(Seek, Attack)
            .template To<LowHP>(Flee, 1.0f, fFindDist, tuning.Flee_nHPPercent)
            .Leashed(QuitFight, 0.5f, tuning.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_AttackShoot_Chouyou>(Attack, Seek, 1, Data::Shell_DeadTime);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_FleeKeepDistance>(Flee)
            .template To<Dist>(QuitFight, 0.5f, ToWorld(tuning.Flee_nDistance), eCompareType::Greater)
            .template To<CTransition_RealTime_NoTarget>(QuitFight, 0.5f)
            .template To<CTransitionBase_TimeCount>(FleeAttack, 0.2f,
                                                    CMonsterBehaviorData_Chouyou::FleeAttack_TimeCount);
        machine.AddState<CMonsterState_FleeAttack_Chouyou>(FleeAttack, Flee, 2, Data::Shell_DeadTime);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};
struct CMonsterRoot_Chouyou : CChouyouRoot<CMonsterBehaviorData_Chouyou, true> {};
struct CMonsterRoot_Chouyou_Zhudong : CChouyouRoot<CMonsterBehaviorData_Chouyou_Zhudong, false> {};

static const Known<CMonsterBehaviorData_Chouyou, CMonsterBehaviorData_Chouyou_Zhudong, CMonsterRoot_Chouyou,
                   CMonsterRoot_Chouyou_Zhudong>
    s_chouyou;
