#include "ai/attack_sector_front.h"
#include "creatures/hunter.h"

// The Hushed: neighbours who ran out of things to say. They grab whoever still talks.

namespace {

constexpr sBehaviorTuning SANGSHI1{
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 60,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_FrontSector = {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nFrontDist = 100, .nFrontAngle = 50},
    .Dist_nEnterQuitFight = 1000,
};
constexpr sBehaviorTuning SANGSHI2 = Like(SANGSHI1, [](sBehaviorTuning& t) {
    t.Attack_FrontSector.nFrontAngle = 90;
    t.Dist_nEnterQuitFight = 1500;
});
constexpr sBehaviorTuning SANGSHI2_ZHAOHUAN = Like(SANGSHI2, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 2500;
    t.Dist_nEnterSeek = 2500;
    t.Dist_nEnterQuitFight = 3000;
});
constexpr sBehaviorTuning SANGSHI1XINSHOU = Like(SANGSHI1, [](sBehaviorTuning& t) {
    t.Dist_DeadMove = 100;
    t.Seek_nStopDistance = 50;
    t.Dist_nEnterQuitFight = 0;
});
constexpr sBehaviorTuning SANGSHI1XINSHOU_QIAO = Like(SANGSHI1XINSHOU, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 1;
    t.Dist_nEnterSeek = 1;
});
constexpr sBehaviorTuning KUANGGONG_ZOMBIE = Like(SANGSHI1, [](sBehaviorTuning& t) {
    t.AddHP_nAddHPPercent = 20;
    t.AddHP_fAddHPCycle = 4;
    t.Dist_nEnterSeek = 300;
    t.Attack_nSeekAgainPercent = 30;
    t.Attack_FrontSector = {.fChargeTime = 0.6f, .fDoTime = 0.5f, .nFrontDist = 120, .nFrontAngle = 110};
    t.Dist_nEnterQuitFight = 1500;
});
constexpr sBehaviorTuning ZHONGLIU_ZOMBIE = Like(SANGSHI1, [](sBehaviorTuning& t) {
    t.AddHP_nAddHPPercent = 5;
    t.AddHP_fAddHPCycle = 5;
});

} // namespace

struct CMonsterBehaviorData_Sangshi1 : CBehaviorDataOf<SANGSHI1> {};
struct CMonsterBehaviorData_Sangshi2 : CBehaviorDataOf<SANGSHI2> {};
struct CMonsterBehaviorData_Sangshi2_Zhaohuan : CBehaviorDataOf<SANGSHI2_ZHAOHUAN> {};
struct CMonsterBehaviorData_Sangshi3 : CBehaviorDataOf<SANGSHI2> {};
struct CMonsterBehaviorData_Sangshi3_Qiang : CBehaviorDataOf<SANGSHI2> {};
struct CMonsterBehaviorData_Sangshi1xinshou : CBehaviorDataOf<SANGSHI1XINSHOU> {};
struct CMonsterBehaviorData_Sangshi1xinshou_qiao : CBehaviorDataOf<SANGSHI1XINSHOU_QIAO> {};
struct CMonsterBehaviorData_KuanggongZombie : CBehaviorDataOf<KUANGGONG_ZOMBIE> {};
struct CMonsterBehaviorData_ZhongliuZombie : CBehaviorDataOf<ZHONGLIU_ZOMBIE> {};

struct CMonsterState_Partrol_Sangshi1 : CMonsterState_Partrol_TargetDistLOS {};
struct CMonsterState_AttackFrontSector_Sangshi1 : CMonsterState_AttackSectorFront {};
struct CMonsterState_AttackFrontSector_Sangshi1xinshou : CMonsterState_AttackSectorFront {};
struct CMonsterState_Dead_Sangshi1xinshou : CMonsterState_Dead {};

namespace {

struct sSangshi1 : sHunter {
    using Seek = CMonsterState_Seek_Warning;
    using Attack = CMonsterState_AttackFrontSector_Sangshi1;
    static constexpr float fSight = 0.2f;
    static constexpr float fLeash = 0.2f;
    static constexpr bool bHushed = true;
};
struct sSangshi2 : sSangshi1 {
    static constexpr float fSight = 0.5f;
    static constexpr float fLeash = 0.5f;
};
// Comes through the whole house when it is called.
struct sSangshi2_Zhaohuan : sSangshi2 {
    using Partrol = CMonsterState_Partrol_TargetDist;
    static constexpr bool bSeesThroughWalls = true;
};
struct sKuanggongZombie : sSangshi1 {
    using Partrol = CMonsterState_Partrol_TargetDistLOS_AddHP;
};
struct sZhongliuZombie : sKuanggongZombie {
    static constexpr bool bGroup = false;
};

} // namespace

struct CMonsterRoot_Sangshi1 : CHunterRoot<sSangshi1> {};
struct CMonsterRoot_Sangshi2 : CHunterRoot<sSangshi2> {};
struct CMonsterRoot_Sangshi2_Zhaohuan : CHunterRoot<sSangshi2_Zhaohuan> {};
struct CMonsterRoot_Sangshi3 : CHunterRoot<sSangshi2> {};
struct CMonsterRoot_Sangshi3_Qiang : CHunterRoot<sSangshi1> {};
struct CMonsterRoot_KuanggongZombie : CHunterRoot<sKuanggongZombie> {};
struct CMonsterRoot_ZhongliuZombie : CHunterRoot<sZhongliuZombie> {};

// The first of them that one meets. It never sleeps and never gives up, and it forgets you as soon as you are gone.
struct CMonsterState_Partrol_Sangshi1xinshou : CMonsterState_Partrol_TargetDist {
    bool CheckSceneGrid() override { return false; }
};
class CMonsterRoot_Sangshi1xinshou : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_Sangshi1xinshou>(Partrol).Provoked(
            Seek, 0.2f, GetBehaviorData().Tuning().Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack).To<CTransition_RealTime_NoTarget>(Partrol, 0.2f);
        machine.AddState<CMonsterState_AttackFrontSector_Sangshi1xinshou>(Attack, Seek)
            .To<CTransition_RealTime_NoTarget>(Partrol, 0.2f);
        machine.AddState<CMonsterState_Dead_Sangshi1xinshou>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_Sangshi1, CMonsterBehaviorData_Sangshi2, CMonsterBehaviorData_Sangshi2_Zhaohuan,
                   CMonsterBehaviorData_Sangshi3, CMonsterBehaviorData_Sangshi3_Qiang,
                   CMonsterBehaviorData_Sangshi1xinshou, CMonsterBehaviorData_Sangshi1xinshou_qiao,
                   CMonsterBehaviorData_KuanggongZombie, CMonsterBehaviorData_ZhongliuZombie>
    s_data;
static const Known<CMonsterRoot_Sangshi1, CMonsterRoot_Sangshi2, CMonsterRoot_Sangshi2_Zhaohuan, CMonsterRoot_Sangshi3,
                   CMonsterRoot_Sangshi3_Qiang, CMonsterRoot_Sangshi1xinshou, CMonsterRoot_KuanggongZombie,
                   CMonsterRoot_ZhongliuZombie>
    s_roots;
