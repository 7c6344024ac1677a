#include "ai/attack_shoot.h"
#include "creatures/hunter.h"
#include "creatures/people/npc_root.h"
#include "creatures/people/talking_attack.h"

// Soldiers and guards: they patrol, run at whom they see, and shoot from where they stand. Who leads them too far from their post
// gets rid of them, and they are as good as new when they are back.

namespace {

constexpr sBehaviorTuning GUARD{
    .Create_bAddHPToMax = true,
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 200,
    .Attack_nComboPercent = 50,
    .Attack_nComboMaxCount = 2,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1,
    .Attack_Shoot =
        {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nAmmoFlySpeed = 3000, .fDelayAngle = 10, .nAttackDist = 800},
    .Dist_nEnterQuitFight = 2000,
};
constexpr sBehaviorTuning SOLDIER = Like(GUARD, [](sBehaviorTuning& t) { t.Dist_FindTarget = 2000; });
constexpr sBehaviorTuning SOLDIER_BEIDONG = Like(GUARD, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 0;
    t.Attack_Shoot.fDoTime = 0.8f;
    t.Dist_nEnterQuitFight = 1500;
});
constexpr sBehaviorTuning HUANGCHONGSHOUWEI =
    Like(SOLDIER, [](sBehaviorTuning& t) { t.Attack_Shoot.fDelayAngle = 15; });
constexpr sBehaviorTuning DESERTER = Like(GUARD, [](sBehaviorTuning& t) {
    t.Attack_Shoot = {
        .fChargeTime = 0.5f, .fDoTime = 0.8f, .nAmmoFlySpeed = 2000, .fDelayAngle = 15, .nAttackDist = 500};
    t.Dist_nEnterQuitFight = 1300;
});

// With nobody left to shoot he doesn't look round for long: he goes back to his gate.
class CMonsterState_Seek_Cunzhuangshouwei : public CMonsterState_Seek {
protected:
    void OnTimer() override
    {
        if (!m_pOwner->GetCurTarget())
            LookForTarget(true);
        if (!IsCurrent())
            return;
        if (m_pOwner->GetCurTarget())
            RunTo(Target());
        else
            m_pOwner->GiveUp();
    }
};

struct CMonsterState_AttackShoot_Micaijunren : CShoutingAttack<CMonsterState_AttackShoot> {};
struct CMonsterState_AttackShoot_Micaijunren_Beidong : CMonsterState_AttackShoot_Micaijunren {};
struct CMonsterState_AttackShoot_Cunzhuangshouwei : CMonsterState_AttackShoot_Micaijunren {};
struct CMonsterState_AttackShoot_Huangchongshouwei : CMonsterState_AttackShoot_Micaijunren {};
struct CMonsterState_AttackShoot_SOTSoldier_Didui : CMonsterState_AttackShoot_Micaijunren {};

template <class AttackState>
struct sGuard : sHunter {
    using Attack = AttackState;
    using QuitFight = CMonsterState_QuitFight_AddHpToMax;
    static constexpr float fSight = 0.2f;
    static constexpr float fLeash = 0.2f;
};
struct sCunzhuangshouwei : sGuard<CMonsterState_AttackShoot_Cunzhuangshouwei> {
    using Seek = CMonsterState_Seek_Cunzhuangshouwei;
    static constexpr float fLeash = 0.5f;
};
struct sMicaijunren_Beidong : sGuard<CMonsterState_AttackShoot_Micaijunren_Beidong> {
    using Partrol = CMonsterState_Partrol;
    static constexpr float fSight = 0;
};
struct sDeserter : sGuard<CMonsterState_AttackShoot_SOTSoldier_Didui> {
    using Base = CNPCRoot;
};

} // namespace

struct CMonsterBehaviorData_Cunzhuangshouwei : CBehaviorDataOf<GUARD> {};
struct CMonsterBehaviorData_Huangchongshouwei : CBehaviorDataOf<HUANGCHONGSHOUWEI> {};
struct CMonsterBehaviorData_Micaijunren_Zhudong : CBehaviorDataOf<SOLDIER> {};
struct CMonsterBehaviorData_Micaijunren_Beidong : CBehaviorDataOf<SOLDIER_BEIDONG> {};
struct CMonsterBehaviorData_SOTSolider_Didui : CBehaviorDataOf<DESERTER> {};

struct CNPCRoot_Cunzhuangshouwei : CHunterRoot<sCunzhuangshouwei> {};
struct CNPCRoot_Huangchongshouwei : CHunterRoot<sGuard<CMonsterState_AttackShoot_Huangchongshouwei>> {};
struct CNPCRoot_Micaijunren_Zhudong : CHunterRoot<sGuard<CMonsterState_AttackShoot_Micaijunren>> {};
struct CNPCRoot_Micaijunren_Beidong : CHunterRoot<sMicaijunren_Beidong> {};
struct CNPCRoot_SOTSolider_Didui : CHunterRoot<sDeserter> {};

static const Known<CMonsterBehaviorData_Cunzhuangshouwei, CMonsterBehaviorData_Huangchongshouwei,
                   CMonsterBehaviorData_Micaijunren_Zhudong, CMonsterBehaviorData_Micaijunren_Beidong,
                   CMonsterBehaviorData_SOTSolider_Didui, CNPCRoot_Cunzhuangshouwei, CNPCRoot_Huangchongshouwei,
                   CNPCRoot_Micaijunren_Zhudong, CNPCRoot_Micaijunren_Beidong, CNPCRoot_SOTSolider_Didui>
    s_known;
