#include "ai/attack_shoot.h"
#include "ai/keep_distance.h"
#include "creatures/hunter.h"

// The Gravel-Thrower: a stone or two, as at a window, and then he keeps his distance and looks whether a light goes on.

namespace {

constexpr sBehaviorTuning YUANCHENGSANGSHI{
    .Dist_FindTarget = 400,
    .Follow_fTime_Min = 2,
    .Follow_fTime_Max = 4,
    .Follow_MoveSlow = {.AlwaysRotateToTarget = true, .nIdleDist = 300, .nDelayDist = 50},
    .Follow_MoveFast =
        {.AlwaysRotateToTarget = true, .fThinkTime = 0.1f, .nIdleDist = 250, .nNearDist = 200, .nFarDist = 400},
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 300,
    .Attack_nComboPercent = 50,
    .Attack_nComboMaxCount = 2,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 0.8f,
    .Attack_Shoot = {.fChargeTime = 0.5f,
                     .fDoTime = 0.5f,
                     .arrayBuff = {{{71, 100}, {72, 100}}},
                     .nAmmoFlySpeed = 2000,
                     .fDelayAngle = 5,
                     .nAttackDist = 1000,
                     .szTemplate = "anim_ammo_duye"},
    .Dist_nEnterQuitFight = 1300,
};
constexpr sBehaviorTuning ZHAOHUAN = Like(YUANCHENGSANGSHI, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 2500;
    t.Dist_nEnterSeek = 2500;
    t.Dist_nEnterQuitFight = 3000;
});

} // namespace

struct CMonsterBehaviorData_Yuanchengsangshi : CBehaviorDataOf<YUANCHENGSANGSHI> {};
struct CMonsterBehaviorData_Yuanchengsangshi_Zhaohuan : CBehaviorDataOf<ZHAOHUAN> {};

struct CMonsterState_AttackShoot_Yuanchengsangshi : CMonsterState_AttackShoot {};
struct CMonsterState_Follow_Yuanchengsangshi : CMonsterState_TimedFollow {};

namespace {

struct sYuanchengsangshi : sHunter {
    using Seek = CMonsterState_Seek_Warning;
    using Attack = CMonsterState_AttackShoot_Yuanchengsangshi;
    using Follow = CMonsterState_Follow_Yuanchengsangshi;
};
// Who was called comes from anywhere.
struct sYuanchengsangshi_Zhaohuan : sYuanchengsangshi {
    using Partrol = CMonsterState_Partrol_TargetDist;
    static constexpr bool bSeesThroughWalls = true;
};

} // namespace

struct CMonsterRoot_Yuanchengsangshi : CHunterRoot<sYuanchengsangshi> {};
struct CMonsterRoot_Yuanchengsangshi_Zhaohuan : CHunterRoot<sYuanchengsangshi_Zhaohuan> {};

static const Known<CMonsterBehaviorData_Yuanchengsangshi, CMonsterBehaviorData_Yuanchengsangshi_Zhaohuan,
                   CMonsterRoot_Yuanchengsangshi, CMonsterRoot_Yuanchengsangshi_Zhaohuan>
    s_known;
