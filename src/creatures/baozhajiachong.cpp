#include "ai/attack_box_front.h"
#include "creatures/hunter.h"

// Beetles from the powder store. They pinch, and that is all, until they are dead: the large ones go off.

namespace {

constexpr sBehaviorTuning CHILD{
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 200,
    .Seek_nStopDistance = 80,
    .Attack_fEndWait_Min = 1,
    .Attack_fEndWait_Max = 1.5f,
    .Attack_FrontBox = {.fChargeTime = 0.8f, .fDoTime = 0.5f, .nAttackDist = 200, .nAttackWidth = 50},
    .Dist_nEnterQuitFight = 800,
};
constexpr sBehaviorTuning BAOZHAJIACHONG = Like(CHILD, [](sBehaviorTuning& t) {
    t.Attack_nSeekAgainPercent = 20;
    t.Attack_fEndWait_Max = 1.2f;
    t.Attack_FrontBox.fChargeTime = 0.5f;
    t.Dead_Blast = {.nAttackIndex = 2, .fChargeTime = 1, .nRadius = 225};
});
constexpr sBehaviorTuning ZHUDONG = Like(BAOZHAJIACHONG, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 2000;
    t.Dist_nEnterSeek = 350;
    t.Dead_Blast.fChargeTime = 0.8f;
    t.Dead_Blast.nRadius = 250;
    t.Dist_nEnterQuitFight = 3000;
});

} // namespace

struct CMonsterBehaviorData_BaoZhaJiaChong : CBehaviorDataOf<BAOZHAJIACHONG> {};
struct CMonsterBehaviorData_BaoZhaJiaChong_Zhudong : CBehaviorDataOf<ZHUDONG> {};
struct CMonsterBehaviorData_BaoZhaJiaChong_Child : CBehaviorDataOf<CHILD> {};

struct CMonsterState_AttackBoxFront_BaoZhaJiaChong : CMonsterState_AttackBoxFront {};

namespace {

struct sBaoZhaJiaChong_Zhudong : sHunter {
    using Attack = CMonsterState_AttackBoxFront_BaoZhaJiaChong;
};
struct sBaoZhaJiaChong : sBaoZhaJiaChong_Zhudong {
    static constexpr float fSight = 0;
};
struct sBaoZhaJiaChong_Child : sBaoZhaJiaChong {
    static constexpr float fLeash = 0.2f;
};

} // namespace

struct CMonsterRoot_BaoZhaJiaChong : CHunterRoot<sBaoZhaJiaChong> {};
struct CMonsterRoot_BaoZhaJiaChong_Zhudong : CHunterRoot<sBaoZhaJiaChong_Zhudong> {};
struct CMonsterRoot_BaoZhaJiaChong_Child : CHunterRoot<sBaoZhaJiaChong_Child> {};

static const Known<CMonsterBehaviorData_BaoZhaJiaChong, CMonsterBehaviorData_BaoZhaJiaChong_Zhudong,
                   CMonsterBehaviorData_BaoZhaJiaChong_Child>
    s_data;
static const Known<CMonsterRoot_BaoZhaJiaChong, CMonsterRoot_BaoZhaJiaChong_Zhudong, CMonsterRoot_BaoZhaJiaChong_Child>
    s_roots;
