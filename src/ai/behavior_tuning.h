#pragma once

#include "combat/fight_data.h"

// What comes after a strike: another one at once, so many in a row at most (0: no limit), or after him again, or a rest.
struct sEndRule {
    int32_t nComboPercent;
    int32_t nComboMaxCount;
    int32_t nSeekAgainPercent;
    float fEndWait_Min;
    float fEndWait_Max;
};

// Drawing back for something that is no blow.
struct sAct {
    float fChargeTime = 0;
    float fDoTime = 0;
    BuffChances arrayBuff{};
};

// How one kind of creature fights and moves: a species is a constant of this. Distances are in the units of the tables (100 are
// 1.3 in the world), times in seconds, angles in degrees, chances in percent. What is left out doesn't happen.
struct sBehaviorTuning {
    bool Create_bAddHPToMax = false; // whoever meets it again finds it well

    // How far a blow throws it back, and how far the last one.
    int32_t Dist_HitMove = 25;
    int32_t Dist_DeadMove = 20;
    const char* szTemplate_BloodEffect = "BloodBleed_hit";

    // On patrol it gets well: so much of its health, every so many seconds.
    int32_t AddHP_nAddHPPercent = 0;
    float AddHP_fAddHPCycle = 0;

    int32_t Dist_FindTarget = 0; // it notices whom it hates

    // Keeping a distance, first by walking and then by running.
    struct sMoveSlow {
        bool AlwaysRotateToTarget = false;
        float fThinkTime = 0.1f;
        int32_t nIdleDist = 0;  // where it likes to stand
        int32_t nDelayDist = 0; // how far off that it lets the other come before it moves
    };
    struct sMoveFast {
        bool AlwaysRotateToTarget = false;
        float fThinkTime = 0.5f;
        int32_t nIdleDist = 0;
        int32_t nNearDist = 0; // nearer than this it runs away,
        int32_t nFarDist = 0;  // and farther than this it runs after
    };
    int32_t Dist_nEnterFollow = 0;
    float Follow_fTime_Min = 0;
    float Follow_fTime_Max = 0;
    sMoveSlow Follow_MoveSlow;
    sMoveFast Follow_MoveFast;
    sMoveSlow Follow_MoveSlow_2;
    sMoveFast Follow_MoveFast_2;

    int32_t Warning_nRange = 0; // it comes so near to warn
    float Warning_fTime_Min = 0;
    float Warning_fTime_Max = 0;

    int32_t Dist_nEnterSeek = 0;     // who is seen so near is hunted
    int32_t Seek_nStopDistance = 10; // and struck from here

    // See sEndRule.
    int32_t Attack_nComboPercent = 0;
    int32_t Attack_nComboMaxCount = 0;
    int32_t Attack_nSeekAgainPercent = 0;
    float Attack_fEndWait_Min = 0;
    float Attack_fEndWait_Max = 0;

    // The ways to strike. fChargeTime is how long it draws back and warns, fDoTime how long the blow's clip takes.
    struct sMoveFront {
        float fChargeTime = 0;
        float fFlyTime = 0; // for the whole length
        float fDoTime = 0;
        int32_t nJumpDist = 0;
        int32_t nJumpWidth = 0;
        BuffChances arrayBuff{};
    } Attack_MoveFront;
    struct sFrontSector {
        float fChargeTime = 0;
        float fKeepTime = 0; // a flame, a spray: it goes on so long,
        float fGapTime = 0;  // and hits every so often
        float fDoTime = 0;
        int32_t nFrontDist = 0;
        int32_t nFrontAngle = 0;
        BuffChances arrayBuff{};
    };
    sFrontSector Attack_FrontSector;
    sFrontSector Attack_FrontSectorKeep;
    struct sCircle {
        float fChargeTime = 0;
        int32_t nFlySpeed = 0; // of who doesn't get there at once,
        float fDoTime = 0;
        int32_t nCircleRadius = 0;
        int32_t nDeviationDist = 0; // and lands so far beside him
        BuffChances arrayBuff{};
    };
    sCircle Attack_MoveCircle;
    sCircle Attack_FlyCircle;
    struct sShoot {
        float fChargeTime = 0;
        float fDoTime = 0;
        BuffChances arrayBuff{};
        int32_t nAmmoFlySpeed = 0;
        float fDelayAngle = 0; // shots go astray up to half of this to each side
        int32_t nAttackDist = 0;
        const char* szTemplate = "anim_ammo_mp5";
    } Attack_Shoot;
    struct sFrontBox {
        float fChargeTime = 0;
        float fKeepTime = 0;
        float fGapTime = 0;
        float fDoTime = 0;
        int32_t nStartDist = 0;
        int32_t nAttackDist = 0;
        int32_t nAttackWidth = 0;
        BuffChances arrayBuff{};
    } Attack_FrontBox;

    // Who is full of powder goes off a while after his death, with one of his attacks.
    struct sBlast {
        int32_t nAttackIndex = 0;
        float fChargeTime = 0;
        int32_t nRadius = 0;
        const char* szTemplate = "fightobj_monster_powder";
    } Dead_Blast;

    int32_t Flee_nHPPercent = 0;
    int32_t Dist_nEnterFlee = 0; // it runs again when he comes so near
    int32_t Flee_nDistance = 0;
    sMoveSlow FleeKeepDist_MoveSlow;
    sMoveFast FleeKeepDist_MoveFast;

    int32_t Dist_nEnterDefense = 0;
    int32_t Dist_nExitDefense = 0;

    int32_t Dist_nEnterQuitFight = 0; // so far from home it gives up,
    float QuitFight_fNeedTime = 0;    // or after so long without a blow

    // Who talks does so only above this part of his health, and comes this near for it.
    int32_t nWarnningHPPercent = 80;
    int32_t nTalk_nRange = 0;
};

// "That one, with these changes."
template <class Tuning, class Change>
constexpr Tuning Like(Tuning tuning, Change change)
{
    change(tuning);
    return tuning;
}
