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

} // namespace

struct CMonsterBehaviorData_Cunmin : CBehaviorDataOf<CUNMIN> {};
struct CMonsterBehaviorData_Chushi : CBehaviorDataOf<CHUSHI> {};
struct CMonsterBehaviorData_Cunminnv_Caoyao : CBehaviorDataOf<CAOYAO> {};
struct CMonsterBehaviorData_Cunminnv_Mogu : CBehaviorDataOf<CAOYAO> {};
struct CMonsterBehaviorData_Zahuoshangren : CBehaviorDataOf<CHUSHI> {};

struct CNPCRoot_Cunmin : CTraderRoot<CMonsterState_AttackSectorFront_Businessman, true> {};
struct CNPCRoot_Chushi : CNPCRoot_Cunmin {};
struct CNPCRoot_Cunminnv_Caoyao : CNPCRoot_Cunmin {};
struct CNPCRoot_Cunminnv_Mogu : CNPCRoot_Cunmin {};
struct CNPCRoot_Zahuoshangren : CNPCRoot_Cunmin {};

static const Known<CMonsterBehaviorData_Cunmin, CMonsterBehaviorData_Chushi, CMonsterBehaviorData_Cunminnv_Caoyao,
                   CMonsterBehaviorData_Cunminnv_Mogu, CMonsterBehaviorData_Zahuoshangren, CNPCRoot_Cunmin,
                   CNPCRoot_Chushi, CNPCRoot_Cunminnv_Caoyao, CNPCRoot_Cunminnv_Mogu, CNPCRoot_Zahuoshangren>
    s_known;
