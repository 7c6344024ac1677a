#include "ai/attack_sector_front.h"
#include "ai/attack_throw.h"
#include "creatures/boss.h"
#include "creatures/hunter.h"

// The Lamplighter. Near him it burns all the time; who stays away gets five lamps thrown to where he stood.

namespace {

constexpr sBehaviorTuning PENHUOGUAI = Like(BOSS, [](sBehaviorTuning& t) {
    t.Attack_nComboMaxCount = 3;
    t.Attack_FrontSectorKeep = {
        .fChargeTime = 0.5f, .fKeepTime = 2, .fGapTime = 0.2f, .fDoTime = 1, .nFrontDist = 300, .nFrontAngle = 180};
    t.Attack_Shoot = {.fChargeTime = 0.8f,
                      .fDoTime = 1,
                      .nAmmoFlySpeed = 500,
                      .szTemplate = "fightobj_monster_penhuoguai_ranshaoping"};
    t.Dist_nEnterQuitFight = 1500;
});

} // namespace

struct CMonsterBehaviorData_Penhuoguai : CBehaviorDataOf<PENHUOGUAI> {
    static constexpr float Attack_Shoot_EnterTime = 20;
    static constexpr float Attack_Shoot_fAmmoChargeTime = 0.5f;
    static constexpr int32_t Attack_Shoot_nAmmoAttackRadius = 200;
};

class CMonsterState_AttackShoot_Penhuoguai : public CMonsterState_AttackThrow<CFlyObj_PenhuoguaiShell> {
public:
    using CMonsterState_AttackThrow::CMonsterState_AttackThrow;

protected:
    void Prepare(CFlyObj_MonsterShell::Data& shell) const override
    {
        shell.fR = ToWorld(CMonsterBehaviorData_Penhuoguai::Attack_Shoot_nAmmoAttackRadius);
        shell.fChargeTime = CMonsterBehaviorData_Penhuoguai::Attack_Shoot_fAmmoChargeTime;
    }
};

class CMonsterRoot_Penhuoguai : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, PENHUOGUAI.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek_Warning>(Seek, Attack_1)
            .Leashed(QuitFight, 0.2f, PENHUOGUAI.Dist_nEnterQuitFight)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.2f, CMonsterBehaviorData_Penhuoguai::Attack_Shoot_EnterTime);
        machine.AddState<CMonsterState_AttackSectorFrontKeep>(Attack_1, Seek);
        machine.AddState<CMonsterState_AttackShoot_Penhuoguai>(Attack_2, Seek, 2, sEndRule{100, 5, 50, 0.3f, 1});
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_Penhuoguai, CMonsterRoot_Penhuoguai> s_known;
