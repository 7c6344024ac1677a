#include "ai/attack_shoot.h"
#include "creatures/people/trader.h"

#include "creatures/known.h"

// The neighbours who still talk. They trade, and stand together when somebody starts a fight.

namespace {

constexpr sBehaviorTuning CUNMIN{
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 60,
    .Attack_nComboMaxCount = 2,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_FrontSector = {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nFrontDist = 110, .nFrontAngle = 110},
    .Dist_nEnterQuitFight = 1000,
    .nTalk_nRange = 200,
};
constexpr sBehaviorTuning CAOYAO = Like(CUNMIN, [](sBehaviorTuning& t) { t.Attack_nComboMaxCount = 0; });
constexpr sBehaviorTuning CHUSHI = Like(CAOYAO, [](sBehaviorTuning& t) { t.Attack_FrontSector.fChargeTime = 1; });

// One has the gun of the whole village.
constexpr sBehaviorTuning CUNZHANG = Like(NEIGHBOUR_WITH_A_GUN, [](sBehaviorTuning& t) {
    t.Seek_nStopDistance = 300;
    t.Attack_Shoot = {
        .fChargeTime = 0.3f, .fDoTime = 0.5f, .nAmmoFlySpeed = 2000, .fDelayAngle = 10, .nAttackDist = 500};
});

} // namespace

struct CMonsterBehaviorData_Cunmin : CBehaviorDataOf<CUNMIN> {};
struct CMonsterBehaviorData_Chushi : CBehaviorDataOf<CHUSHI> {};
struct CMonsterBehaviorData_Cunminnv_Caoyao : CBehaviorDataOf<CAOYAO> {};
struct CMonsterBehaviorData_Cunminnv_Mogu : CBehaviorDataOf<CAOYAO> {};
struct CMonsterBehaviorData_Zahuoshangren : CBehaviorDataOf<CHUSHI> {};

struct CMonsterBehaviorData_Cunminnan_Shitou : CBehaviorDataOf<NEIGHBOUR_WITH_A_GUN> {};
struct CMonsterBehaviorData_Cunminnv : CBehaviorDataOf<NEIGHBOUR_WITH_A_GUN> {};
struct CMonsterBehaviorData_Cunzhang : CBehaviorDataOf<CUNZHANG> {};

struct CMonsterState_AttackShoot_Cunminnv : CTalkingAttack<CMonsterState_AttackShoot> {};
struct CMonsterState_AttackShoot_Cunminnan_Shitou : CMonsterState_AttackShoot_Cunminnv {};
struct CMonsterState_AttackShoot_Cunzhang : CMonsterState_AttackShoot_Cunminnv {};

struct CNPCRoot_Cunmin : CTraderRoot<CMonsterState_AttackSectorFront_Businessman, true> {};
struct CNPCRoot_Chushi : CNPCRoot_Cunmin {};
struct CNPCRoot_Cunminnv_Caoyao : CNPCRoot_Cunmin {};
struct CNPCRoot_Cunminnv_Mogu : CNPCRoot_Cunmin {};
struct CNPCRoot_Zahuoshangren : CNPCRoot_Cunmin {};
struct CNPCRoot_Cunminnv : CTraderRoot<CMonsterState_AttackShoot_Cunminnv, true> {};
struct CNPCRoot_Cunminnan_Shitou : CTraderRoot<CMonsterState_AttackShoot_Cunminnan_Shitou, true> {};
struct CNPCRoot_Cunzhang : CTraderRoot<CMonsterState_AttackShoot_Cunzhang, true> {};

static const Known<CMonsterBehaviorData_Cunmin, CMonsterBehaviorData_Chushi, CMonsterBehaviorData_Cunminnv_Caoyao,
                   CMonsterBehaviorData_Cunminnv_Mogu, CMonsterBehaviorData_Zahuoshangren,
                   CMonsterBehaviorData_Cunminnan_Shitou, CMonsterBehaviorData_Cunminnv, CMonsterBehaviorData_Cunzhang,
                   CNPCRoot_Cunmin, CNPCRoot_Chushi, CNPCRoot_Cunminnv_Caoyao, CNPCRoot_Cunminnv_Mogu,
                   CNPCRoot_Zahuoshangren, CNPCRoot_Cunminnv, CNPCRoot_Cunminnan_Shitou, CNPCRoot_Cunzhang>
    s_known;
