#include "ai/attack_circle.h"
#include "ai/attack_sector_front.h"
#include "ai/attack_throw.h"
#include "creatures/boss.h"
#include "creatures/brood.h"
#include "creatures/hunter.h"
#include "creatures/trapper.h"

// Dr. Vail. He strikes wide, throws four trunks in a row, and jumps five times to where one has just been. A trunk that nobody
// breaks lets people out.

namespace {

constexpr sBehaviorTuning BIANYIDUIYOU = Like(BOSS, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 2000;
    t.Attack_FrontSector = {
        .fChargeTime = 0.5f, .fDoTime = 0.8f, .nFrontDist = 200, .nFrontAngle = 180, .arrayBuff = {{{13, 20}}}};
    t.Attack_FlyCircle = {.fChargeTime = 1, .fDoTime = 1, .nCircleRadius = 200};
    t.Attack_Shoot = {.fChargeTime = 0.8f,
                      .fDoTime = 1,
                      .nAmmoFlySpeed = 800,
                      .szTemplate = "fightobj_monster_bianyiduiyou_xianjing"};
    t.Dist_nEnterQuitFight = 2000;
});

} // namespace

struct CMonsterBehaviorData_Bianyiduiyou : CBehaviorDataOf<BIANYIDUIYOU> {
    static constexpr float Attack_Shoot_fTimeCount = 23;      // of the jumps,
    static constexpr float Attack_MoveCircle_fTimeCount = 10; // and of the trunks
};

// A trunk opens like an egg.
struct CMonsterBehaviorData_Bianyiduiyou_Xianjing : CMonsterBehaviorData_Egg {};
struct CMonsterState_Partrol_Bianyiduiyou_Xianjing : CMonsterState_Partrol_Egg {};
struct CMonsterState_Attack_Bianyiduiyou_Xianjing : CMonsterState_Attack_Egg {};
struct CMonsterRoot_Bianyiduiyou_Xianjing
    : CEggRoot<CMonsterState_Partrol_Bianyiduiyou_Xianjing, CMonsterState_Attack_Bianyiduiyou_Xianjing> {};

class CFlyObj_BianyiduiyouShell : public CFlyObj_TrapCarrier {
    int32_t GetMonsterConfigID() const override { return m_nMonsterConfigID; }

public:
    int32_t m_nMonsterConfigID = 0;
};

struct CMonsterState_AttackShoot_Bianyiduiyou : CMonsterState_AttackThrow<CFlyObj_BianyiduiyouShell> {
    using CMonsterState_AttackThrow::CMonsterState_AttackThrow;
};

// His pale copy, which stays where he was, comes with the clip.
class CMonsterState_AttackMoveCircle_Bianyiduiyou : public CMonsterState_AttackFlyCircle {
public:
    using CMonsterState_AttackFlyCircle::CMonsterState_AttackFlyCircle;

protected:
    void OnAttackEventCallback() override
    {
        CMonsterState_AttackFlyCircle::OnAttackEventCallback();
        ShakeCamera(eFightStrength::Heavy);
    }
};

class CMonsterRoot_Bianyiduiyou : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, Attack_3, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Bianyiduiyou;
        constexpr sEndRule FOUR{100, 4, 50, 0.3f, 1}, FIVE{100, 5, 50, 0.3f, 1};
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f,
                                                                                BIANYIDUIYOU.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_1)
            .Leashed(QuitFight, 0.2f, BIANYIDUIYOU.Dist_nEnterQuitFight)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.3f, Data::Attack_MoveCircle_fTimeCount)
            .To<CTransitionBase_TimeCount>(Attack_3, 0.2f, Data::Attack_Shoot_fTimeCount);
        machine.AddState<CMonsterState_AttackSectorFront>(Attack_1, Seek);
        machine.AddState<CMonsterState_AttackShoot_Bianyiduiyou>(Attack_2, Seek, 2, FOUR);
        machine.AddState<CMonsterState_AttackMoveCircle_Bianyiduiyou>(Attack_3, Seek, 3, FIVE);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<CFlyObj_BianyiduiyouShell, CFlyObj_TrapCarrier>
    s_shell("m_nMonsterConfigID", &CFlyObj_BianyiduiyouShell::m_nMonsterConfigID);
static const engine::Registered<CMonsterBehaviorData_Bianyiduiyou_Xianjing, CMonsterBehaviorData_Egg> s_trunk;
static const Known<CMonsterBehaviorData_Bianyiduiyou, CMonsterRoot_Bianyiduiyou, CMonsterRoot_Bianyiduiyou_Xianjing>
    s_known;
