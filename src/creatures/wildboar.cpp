#include "creatures/charger.h"

namespace {

constexpr sBehaviorTuning WILDBOAR{
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 200,
    .Attack_nComboPercent = 30,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1.5f,
    .Attack_MoveFront = {.fChargeTime = 1, .fFlyTime = 1.2f, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 80},
    .Flee_nDistance = 150,
    .QuitFight_fNeedTime = 20,
};
constexpr sBehaviorTuning WILDBOAR_BIG = Like(WILDBOAR, [](sBehaviorTuning& t) {
    t.Attack_fEndWait_Min = 0.3f;
    t.Attack_fEndWait_Max = 1.2f;
    t.Attack_MoveFront.fChargeTime = 0.8f;
    t.Attack_MoveFront.fFlyTime = 0.8f;
    t.Attack_MoveFront.nJumpWidth = 90;
    t.Attack_MoveFront.arrayBuff = {{{28, 100}}};
});
constexpr sBehaviorTuning WILDBOAR_SMALL = Like(WILDBOAR, [](sBehaviorTuning& t) {
    t.Attack_fEndWait_Min = 0.8f;
    t.Attack_MoveFront = {.fChargeTime = 1.2f, .fFlyTime = 1, .fDoTime = 1, .nJumpDist = 450, .nJumpWidth = 60};
});
// The Touchy Boar, and the big one at the Mart: they attack whoever comes near.
constexpr sBehaviorTuning WILDBOAR_ZHUDONG = Like(WILDBOAR, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 350;
    t.Dist_nEnterSeek = 350;
});

} // namespace

struct CMonsterBehaviorData_Wildboar : CBehaviorDataOf<WILDBOAR> {};
struct CMonsterBehaviorData_Wildboar_Big : CBehaviorDataOf<WILDBOAR_BIG> {};
struct CMonsterBehaviorData_Wildboar_Small : CBehaviorDataOf<WILDBOAR_SMALL> {};
struct CMonsterBehaviorData_Wildboar_Zhudong : CBehaviorDataOf<WILDBOAR_ZHUDONG> {};
struct CMonsterBehaviorData_Wildboar_Big_Zhudong : CBehaviorDataOf<WILDBOAR_ZHUDONG> {};

// A yearling runs where it looked when it drew back.
struct CMonsterState_AttackMoveFront_WildBoard_Small : CMonsterState_AttackMoveFront {
    void Aim() override {}
};

struct CMonsterRoot_Wildboar : CChargerRoot<CMonsterState_AttackMoveFront> {};
struct CMonsterRoot_Wildboar_Big : CMonsterRoot_Wildboar {};
struct CMonsterRoot_Wildboar_Small
    : CChargerRoot<CMonsterState_AttackMoveFront_WildBoard_Small, CMonsterState_Seek_Wildboar> {};
struct CMonsterRoot_Wildboar_Zhudong : CHunterRoot<sChargingHunter> {};
struct CMonsterRoot_Wildboar_Big_Zhudong : CMonsterRoot_Wildboar_Zhudong {};

static const Known<CMonsterBehaviorData_Wildboar, CMonsterBehaviorData_Wildboar_Big,
                   CMonsterBehaviorData_Wildboar_Small, CMonsterBehaviorData_Wildboar_Zhudong,
                   CMonsterBehaviorData_Wildboar_Big_Zhudong>
    s_data;
static const Known<CMonsterRoot_Wildboar, CMonsterRoot_Wildboar_Big, CMonsterRoot_Wildboar_Small,
                   CMonsterRoot_Wildboar_Zhudong, CMonsterRoot_Wildboar_Big_Zhudong>
    s_roots;
