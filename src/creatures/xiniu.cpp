#include "creatures/charger.h"

// The rhinoceros of the menagerie: a boar whom nothing moves.

namespace {

constexpr sBehaviorTuning XINIU{
    .Dist_HitMove = 0,
    .Dist_DeadMove = 0,
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 200,
    .Attack_nComboPercent = 30,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1.2f,
    .Attack_MoveFront = {.fChargeTime = 0.5f, .fFlyTime = 1.2f, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 100},
    .Flee_nDistance = 150,
    .QuitFight_fNeedTime = 20,
};
constexpr sBehaviorTuning XINIU_ZHUDONG = Like(XINIU, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 350;
    t.Dist_nEnterSeek = 350;
});

} // namespace

struct CMonsterBehaviorData_Xiniu : CBehaviorDataOf<XINIU> {};
struct CMonsterBehaviorData_Xiniu_Zhudong : CBehaviorDataOf<XINIU_ZHUDONG> {};

struct CMonsterRoot_Xiniu : CChargerRoot<CMonsterState_AttackMoveFront_YeNiu, CMonsterState_Seek_Wildboar> {};
struct CMonsterRoot_Xiniu_Zhudong : CActiveChargerRoot {};

static const Known<CMonsterBehaviorData_Xiniu, CMonsterBehaviorData_Xiniu_Zhudong, CMonsterRoot_Xiniu,
                   CMonsterRoot_Xiniu_Zhudong>
    s_xiniu;
