#include "ai/attack_circle.h"
#include "ai/attack_move_front.h"
#include "ai/flee.h"
#include "creatures/hunter.h"

// Wasps, bees, hornets and small spiders. Whoever is new to the world first scatters; then it goes round, strikes in one short
// move, and rests a moment after it.

namespace {

constexpr sBehaviorTuning MAFENG{
    .AddHP_nAddHPPercent = 20,
    .AddHP_fAddHPCycle = 4,
    .Seek_nStopDistance = 100,
    .Attack_nSeekAgainPercent = 30,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_MoveFront = {.fChargeTime = 1, .fFlyTime = 0.5f, .fDoTime = 0.5f, .nJumpDist = 300, .nJumpWidth = 50},
    .Flee_nDistance = 100,
    .Dist_nEnterQuitFight = 1000,
};
constexpr sBehaviorTuning MAFENG_ZHUDONG = Like(MAFENG, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 300;
    t.Dist_nEnterSeek = 300;
});
constexpr sBehaviorTuning MIFENG = Like(MAFENG, [](sBehaviorTuning& t) { t.Dist_nEnterQuitFight = 800; });
constexpr sBehaviorTuning MIFENG_ZHUDONG = Like(MIFENG, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 300;
    t.Warning_nRange = 250;
    t.Warning_fTime_Min = 5;
    t.Warning_fTime_Max = 8;
    t.Dist_nEnterSeek = 200;
});
constexpr sBehaviorTuning SHARENFENG = Like(MAFENG, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 300;
    t.Attack_fEndWait_Min = 0.3f;
    t.Attack_MoveFront.fChargeTime = 0.5f;
    t.Attack_MoveFront.nJumpDist = 400;
    t.Attack_MoveFront.arrayBuff = {{{15, 100}}};
    t.Dist_nEnterQuitFight = 1500;
});
constexpr sBehaviorTuning SHARENFENG_ZHUDONG = Like(SHARENFENG, [](sBehaviorTuning& t) {
    t.Dist_nEnterSeek = 300;
    t.Dist_nEnterQuitFight = 1000;
});
constexpr sBehaviorTuning SMALLSPIDER{
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 100,
    .Attack_fEndWait_Min = 0.1f,
    .Attack_fEndWait_Max = 2,
    .Attack_MoveCircle = {.fChargeTime = 0.3f,
                          .nFlySpeed = 600,
                          .fDoTime = 0.5f,
                          .nCircleRadius = 30,
                          .nDeviationDist = 20,
                          .arrayBuff = {{{51, 100}}}},
    .Flee_nDistance = 100,
    .Dist_nEnterQuitFight = 2000,
};
constexpr sBehaviorTuning SMALLSPIDERPOISON = Like(SMALLSPIDER, [](sBehaviorTuning& t) {
    t.Attack_MoveCircle.arrayBuff = {{{51, 100}, {56, 100}}};
    t.Dist_nEnterQuitFight = 1000;
});

} // namespace

struct CMonsterBehaviorData_Mafeng : CBehaviorDataOf<MAFENG> {};
struct CMonsterBehaviorData_Mafeng_Zhudong : CBehaviorDataOf<MAFENG_ZHUDONG> {};
struct CMonsterBehaviorData_Mifeng : CBehaviorDataOf<MIFENG> {};
struct CMonsterBehaviorData_Mifeng_Zhudong : CBehaviorDataOf<MIFENG_ZHUDONG> {};
struct CMonsterBehaviorData_Sharenfeng : CBehaviorDataOf<SHARENFENG> {};
struct CMonsterBehaviorData_Sharenfeng_Zhudong : CBehaviorDataOf<SHARENFENG_ZHUDONG> {};
struct CMonsterBehaviorData_SmallSpider : CBehaviorDataOf<SMALLSPIDER> {};
struct CMonsterBehaviorData_SmallSpiderPoison : CBehaviorDataOf<SMALLSPIDERPOISON> {};

namespace {

struct CMonsterState_FleeFarAwayOnce_Mafeng : CMonsterState_FleeFarAwayOnce_NoTarget {};
struct CMonsterState_FleeFarAwayOnce_MiFeng : CMonsterState_FleeFarAwayOnce_NoTarget {};
struct CMonsterState_FleeFarAwayOnce_SmallSpider : CMonsterState_FleeFarAwayOnce_NoTarget {};
struct CMonsterState_AttackMoveCircle_SmallSpider : CMonsterState_AttackMoveCircle {};
struct CMonsterState_Dead_SmallSpider : CMonsterState_Dead {};

// Left alone, most of them leave others alone.
struct sMifeng {
    using Flee = CMonsterState_FleeFarAwayOnce_MiFeng;
    using Partrol = CMonsterState_Partrol_TargetDistLOS_AddHP;
    using Sight = void;                   // looks for whom it could hunt, every fSight seconds,
    static constexpr bool bWarns = false; // and threatens him first
    using Attack = CMonsterState_AttackMoveFrontHit;
    using Dead = CMonsterState_Dead;
    static constexpr float fLeash = 0.3f;
};
struct sMifeng_Zhudong : sMifeng {
    using Sight = CTransition_RealTime_DistToTarget;
    static constexpr float fSight = 0.2f;
    static constexpr bool bWarns = true;
};
struct sMafeng : sMifeng {
    using Flee = CMonsterState_FleeFarAwayOnce_Mafeng;
};
struct sMafeng_Zhudong : sMafeng {
    using Sight = CTransition_RealTime_DistToTarget;
    static constexpr float fSight = 0.3f;
};
struct sSharenfeng_Zhudong : sMifeng {
    using Sight = CTransition_RealTime_DistToTargetLOS;
    static constexpr float fSight = 0.5f;
};
struct sSmallSpiderPoison : sMafeng_Zhudong {
    using Flee = CMonsterState_FleeFarAwayOnce_SmallSpider;
    using Attack = CMonsterState_AttackMoveCircle;
    static constexpr float fLeash = 0.2f;
};
struct sSmallSpider : sSmallSpiderPoison {
    using Partrol = CMonsterState_Partrol_TargetDistLOS;
    using Attack = CMonsterState_AttackMoveCircle_SmallSpider;
    using Dead = CMonsterState_Dead_SmallSpider;
};

template <class S>
class CSwarmRoot : public CMonsterRoot {
public:
    enum eMonsterFSMState { Flee, Partrol, Warning, Seek = Partrol + S::bWarns + 1, Attack, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fFindDist = ToWorld(tuning.Dist_FindTarget);
        const float fSeekDist = ToWorld(tuning.Dist_nEnterSeek);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<typename S::Flee>(Flee, Partrol);
        auto partrol = machine.AddState<typename S::Partrol>(Partrol);
        if constexpr (!std::is_void_v<typename S::Sight>)
            partrol.template To<typename S::Sight>(S::bWarns ? Warning : Seek, S::fSight,
                                                   S::bWarns ? fFindDist : fSeekDist, eCompareType::Less);
        partrol.template To<CTransition_Event_OnHit>(Seek).template To<CTransition_Event_GroupAttack>(Seek);
        if (S::bWarns)
            machine.AddState<CMonsterState_Warning>(Warning, Seek).Heeded(Seek, 0.1f, QuitFight, 0.2f, tuning);
        machine.AddState<CMonsterState_Seek>(Seek, Attack).Leashed(QuitFight, S::fLeash, tuning.Dist_nEnterQuitFight);
        machine.AddState<typename S::Attack>(Attack, Seek);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<typename S::Dead>(Dead, Partrol);
    }
};

} // namespace

struct CMonsterRoot_Mafeng : CSwarmRoot<sMafeng> {};
struct CMonsterRoot_Mafeng_Zhudong : CSwarmRoot<sMafeng_Zhudong> {};
struct CMonsterRoot_Mifeng : CSwarmRoot<sMifeng> {};
struct CMonsterRoot_Mifeng_Zhudong : CSwarmRoot<sMifeng_Zhudong> {};
struct CMonsterRoot_Sharenfeng : CSwarmRoot<sMifeng> {};
struct CMonsterRoot_Sharenfeng_Zhudong : CSwarmRoot<sSharenfeng_Zhudong> {};
struct CMonsterRoot_SmallSpider : CSwarmRoot<sSmallSpider> {};
struct CMonsterRoot_SmallSpiderPoison : CSwarmRoot<sSmallSpiderPoison> {};

static const Known<CMonsterBehaviorData_Mafeng, CMonsterBehaviorData_Mafeng_Zhudong, CMonsterBehaviorData_Mifeng,
                   CMonsterBehaviorData_Mifeng_Zhudong, CMonsterBehaviorData_Sharenfeng,
                   CMonsterBehaviorData_Sharenfeng_Zhudong, CMonsterBehaviorData_SmallSpider,
                   CMonsterBehaviorData_SmallSpiderPoison>
    s_data;
static const Known<CMonsterRoot_Mafeng, CMonsterRoot_Mafeng_Zhudong, CMonsterRoot_Mifeng, CMonsterRoot_Mifeng_Zhudong,
                   CMonsterRoot_Sharenfeng, CMonsterRoot_Sharenfeng_Zhudong, CMonsterRoot_SmallSpider,
                   CMonsterRoot_SmallSpiderPoison>
    s_roots;
