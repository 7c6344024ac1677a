#include "ai/attack_shoot.h"
#include "creatures/known.h"
#include "creatures/people/trader.h"

// Neighbours with a trade. They live as the villagers do; most of them keep a gun for the wood.

namespace {

constexpr sBehaviorTuning KUANGGONG = Like(NEIGHBOUR_WITH_A_GUN, [](sBehaviorTuning& t) {
    t.Seek_nStopDistance = 300;
    t.Attack_Shoot = {
        .fChargeTime = 0.3f, .fDoTime = 0.5f, .nAmmoFlySpeed = 2000, .fDelayAngle = 10, .nAttackDist = 600};
});
constexpr sBehaviorTuning LIEHU = Like(KUANGGONG, [](sBehaviorTuning& t) {
    t.Attack_Shoot.fDelayAngle = 15;
    t.Attack_Shoot.nAttackDist = 400;
    t.Attack_Shoot.szTemplate = "ammo_liehu";
    t.Attack_Shoot.arrayBuff = {{{15, 10}}};
});
constexpr sBehaviorTuning XIULIGONG = Like(NEIGHBOUR_WITH_A_GUN, [](sBehaviorTuning& t) {
    t.Attack_nSeekAgainPercent = 50;
    t.Attack_FrontSector = {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nFrontDist = 130, .nFrontAngle = 50};
});

} // namespace

struct CMonsterBehaviorData_KuanggongNPC : CBehaviorDataOf<KUANGGONG> {};
struct CMonsterBehaviorData_Liehu : CBehaviorDataOf<LIEHU> {};
struct CMonsterBehaviorData_Lieren : CBehaviorDataOf<NEIGHBOUR_WITH_A_GUN> {};
struct CMonsterBehaviorData_Xiuligong : CBehaviorDataOf<XIULIGONG> {};
struct CMonsterBehaviorData_Yumin : CBehaviorDataOf<NEIGHBOUR_WITH_A_GUN> {};

struct CMonsterState_AttackShoot_KuanggongNPC : CTalkingAttack<CMonsterState_AttackShoot> {};
struct CMonsterState_AttackShoot_Liehu : CMonsterState_AttackShoot_KuanggongNPC {};
struct CMonsterState_AttackShoot_Lieren : CMonsterState_AttackShoot_KuanggongNPC {};
struct CMonsterState_AttackShoot_Yumin : CMonsterState_AttackShoot_KuanggongNPC {};

struct CNPCRoot_KuanggongNPC : CTraderRoot<CMonsterState_AttackShoot_KuanggongNPC, false> {};
struct CNPCRoot_Liehu : CTraderRoot<CMonsterState_AttackShoot_Liehu, false> {};
struct CNPCRoot_Lieren : CTraderRoot<CMonsterState_AttackShoot_Lieren, true> {};
struct CNPCRoot_Xiuligong : CTraderRoot<CMonsterState_AttackSectorFront, false> {
}; // works, and strikes, without a word
struct CNPCRoot_Yumin : CTraderRoot<CMonsterState_AttackShoot_Yumin, true> {};

static const Known<CMonsterBehaviorData_KuanggongNPC, CMonsterBehaviorData_Liehu, CMonsterBehaviorData_Lieren,
                   CMonsterBehaviorData_Xiuligong, CMonsterBehaviorData_Yumin, CNPCRoot_KuanggongNPC, CNPCRoot_Liehu,
                   CNPCRoot_Lieren, CNPCRoot_Xiuligong, CNPCRoot_Yumin>
    s_known;
