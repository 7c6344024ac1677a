#include "ai/attack_box_front.h"
#include "ai/attack_circle.h"
#include "combat/monster_shell.h"
#include "creatures/hunter.h"

// What is small and bites: the toad, the gilt toad, and the wolf spider, which leaps. The gilt one's blood is
// poison, and lies behind it where it was hit.

namespace {

constexpr sBehaviorTuning BIANYIWA{
    .AddHP_nAddHPPercent = 20,
    .AddHP_fAddHPCycle = 4,
    .Dist_FindTarget = 300,
    .Dist_nEnterSeek = 300,
    .Seek_nStopDistance = 80,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 0.8f,
    .Attack_FrontBox = {.fChargeTime = 0.4f,
                        .fDoTime = 0.5f,
                        .nStartDist = 10,
                        .nAttackDist = 150,
                        .nAttackWidth = 40,
                        .arrayBuff = {{{53, 100}}}},
    .Dist_nEnterQuitFight = 1000,
};
constexpr sBehaviorTuning JINCHANCHU = Like(BIANYIWA, [](sBehaviorTuning& t) {
    t.Attack_FrontBox.fChargeTime = 0.5f;
    t.Dist_nEnterQuitFight = 800;
});
constexpr sBehaviorTuning LANGZHU{
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 300,
    .Seek_nStopDistance = 100,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1.5f,
    .Attack_MoveCircle =
        {.fChargeTime = 0.5f, .nFlySpeed = 800, .fDoTime = 0.5f, .nCircleRadius = 40, .nDeviationDist = 20},
    .Dist_nEnterQuitFight = 1000,
};

} // namespace

struct CMonsterBehaviorData_Bianyiwa : CBehaviorDataOf<BIANYIWA> {};
struct CMonsterBehaviorData_Langzhu : CBehaviorDataOf<LANGZHU> {};
struct CMonsterBehaviorData_Jinchanchu : CBehaviorDataOf<JINCHANCHU> {
    static constexpr int32_t Shell_Raduis = 50;
    static constexpr float Shell_DeadTime = 12;
    static constexpr float Shell_CycleTime = 1;
    static constexpr BuffChances Shell_arrayBuff{{{52, 100}}};
    static constexpr int32_t Shell_FlyDist = 30;
    static constexpr int32_t Shell_FlySpeed = 2000;
};

struct CMonsterState_Seek_Jinchanchu : CMonsterState_Seek {};
struct CMonsterState_AttackBoxFront_Jinchanchu : CMonsterState_AttackBoxFront {};

namespace {

struct sBianyiwa : sHunter {
    using Partrol = CMonsterState_Partrol_TargetDistLOS_AddHP;
    using Attack = CMonsterState_AttackBoxFront;
    static constexpr float fSight = 1;
    static constexpr bool bSeesThroughWalls = true; // whom it has once seen
    static constexpr float fLeash = 0.3f;
    static constexpr bool bHushed = true;
};
struct sJinchanchu : sBianyiwa {
    using Seek = CMonsterState_Seek_Jinchanchu;
    using Attack = CMonsterState_AttackBoxFront_Jinchanchu;
};
struct sLangzhu : sBianyiwa {
    using Attack = CMonsterState_AttackMoveCircle;
    static constexpr float fSight = 0.3f;
    static constexpr float fLeash = 0.2f;
};

} // namespace

struct CMonsterRoot_Bianyiwa : CHunterRoot<sBianyiwa> {};
struct CMonsterRoot_Langzhu : CHunterRoot<sLangzhu> {};

class CMonsterRoot_Jinchanchu : public CHunterRoot<sJinchanchu> {
public:
    void OnHit(const sFightData& data) override
    {
        CHunterRoot::OnHit(data);
        CreateShell(data);
    }

private:
    void CreateShell(const sFightData& hit) const
    {
        using Data = CMonsterBehaviorData_Jinchanchu;
        CFlyObj_MonsterShell::Data data{
            {GetObject().Position(), hit.v2AttackDir, ToWorld(Data::Shell_FlyDist), ToWorld(Data::Shell_FlySpeed)}};
        data.fightData.uAttackerUID = GetUID();
        data.arrayBuff = Data::Shell_arrayBuff;
        data.fR = ToWorld(Data::Shell_Raduis);
        data.fDeadTime = Data::Shell_DeadTime;
        data.fCycleTime = Data::Shell_CycleTime;
        CFlyObj::Launch<CFlyObj_Chanchuduye>("fightobj_monster_chanchuduye", data);
    }
};

static const Known<CMonsterBehaviorData_Bianyiwa, CMonsterBehaviorData_Jinchanchu, CMonsterBehaviorData_Langzhu,
                   CMonsterRoot_Bianyiwa, CMonsterRoot_Jinchanchu, CMonsterRoot_Langzhu>
    s_known;
