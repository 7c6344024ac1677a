#pragma once

#include "ai/behavior_tuning.h"

// What bosses have in common: nothing pushes them, they come near before they strike, and they are as good as new whenever one
// comes back to them.
constexpr sBehaviorTuning BOSS{
    .Create_bAddHPToMax = true,
    .Dist_HitMove = 0,
    .Dist_DeadMove = 0,
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 100,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1,
};
// Those who strike wide, and now and then come at a run.
constexpr sBehaviorTuning CHARGING_BOSS = Like(BOSS, [](sBehaviorTuning& t) {
    t.Attack_MoveFront = {.fChargeTime = 1.5f,
                          .fFlyTime = 1,
                          .fDoTime = 1,
                          .nJumpDist = 600,
                          .nJumpWidth = 100,
                          .arrayBuff = {{{28, 10}}}};
    t.Attack_FrontSector = {.fChargeTime = 0.5f, .fDoTime = 1, .nFrontDist = 200, .nFrontAngle = 180};
});
// Those who keep their distance, and call others.
constexpr sBehaviorTuning CALLING_BOSS = Like(BOSS, [](sBehaviorTuning& t) {
    t.Follow_MoveSlow = {.AlwaysRotateToTarget = true, .nIdleDist = 300, .nDelayDist = 50};
    t.Follow_MoveFast = {
        .AlwaysRotateToTarget = true, .fThinkTime = 0.1f, .nIdleDist = 250, .nNearDist = 200, .nFarDist = 400};
});
