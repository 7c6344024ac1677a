#include "ai/attack_shoot.h"
#include "ai/keep_distance.h"
#include "combat/monster_shell.h"
#include "creatures/boss.h"
#include "creatures/call.h"
#include "creatures/hp_transition.h"
#include "creatures/hunter.h"
#include "engine/app/random.h"

// The Archer. He keeps his distance, and shoots poison or fire; now and then he lays a snare where he stands, and when he is hurt he
// calls two of his people.

namespace {

constexpr sBehaviorTuning GONGJIANBOSS = Like(BOSS, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = t.Dist_nEnterSeek = 500;
    t.Follow_fTime_Min = 2;
    t.Follow_fTime_Max = 4;
    t.Follow_MoveSlow = {.AlwaysRotateToTarget = true, .nIdleDist = 300, .nDelayDist = 50};
    t.Follow_MoveFast = {
        .AlwaysRotateToTarget = true, .fThinkTime = 0.1f, .nIdleDist = 250, .nNearDist = 200, .nFarDist = 400};
    t.Seek_nStopDistance = 400;
    t.Dist_nEnterQuitFight = 1200;
});
constexpr sBehaviorTuning::sShoot POISONED{.fChargeTime = 0.5f,
                                           .fDoTime = 0.8f,
                                           .arrayBuff = {{{60, 100}}},
                                           .nAmmoFlySpeed = 2000,
                                           .fDelayAngle = 5,
                                           .nAttackDist = 1000,
                                           .szTemplate = "anim_ammo_dujian"};
constexpr sBehaviorTuning::sShoot BURNING = Like(POISONED, [](sBehaviorTuning::sShoot& t) {
    t.arrayBuff = {{{61, 100}}};
    t.szTemplate = "anim_ammo_ranshaojian";
});
constexpr sAct SNARE{.fChargeTime = 0.3f, .fDoTime = 1, .arrayBuff = {{{62, 100}}}};

} // namespace

struct CMonsterBehaviorData_GongjianBoss : CBehaviorDataOf<GONGJIANBOSS> {
    int32_t nConfigID_Monster_1 = 0;
    std::string szPrefabName_Monster_1;
    int32_t nConfigID_Monster_2 = 0;
    std::string szPrefabName_Monster_2;
};

namespace {

struct CMonsterState_AttackShoot_GongjianBoss_1 : CMonsterState_AttackShoot {
    using CMonsterState_AttackShoot::CMonsterState_AttackShoot;
};
struct CMonsterState_AttackShoot_GongjianBoss_2 : CMonsterState_AttackShoot {
    using CMonsterState_AttackShoot::CMonsterState_AttackShoot;
};
struct CMonsterState_Follow_GongjianBoss : CMonsterState_TimedFollow {};
struct CTransiton_GongjianBoss_Follow2Call : CTransition_HP<CTransitionBase_TimeCount, false> {
    using CTransition_HP::CTransition_HP;
};

class CMonsterState_AttackPlace_GongjianBoss : public CMonsterState_Act {
public:
    using CMonsterState_Act::CMonsterState_Act;

protected:
    void OnAttackEventCallback() override
    {
        constexpr float BEFORE_HIM = 0.2f, LIES = 600;
        constexpr int32_t RADIUS = 50;
        CFlyObj_MonsterShell::Data data{{Position() + Facing() * BEFORE_HIM, Facing(), 0, 0}};
        data.fightData = MakeFightData();
        data.arrayBuff = My().arrayBuff;
        data.fR = ToWorld(RADIUS);
        data.fDeadTime = LIES;
        CFlyObj::Launch<CFlyObj_GongjianBossShell>("fightobj_monster_gongjianboss_xianjing", data);
    }
};

class CMonsterState_Call_GongjianBoss : public CMonsterState_Call {
    void CreateMonster() override
    {
        const auto& data = static_cast<const CMonsterBehaviorData_GongjianBoss&>(GetBehaviorData());
        Call(data.nConfigID_Monster_1, data.szPrefabName_Monster_1, Place() - glm::vec2(0.5f, 0));
        Call(data.nConfigID_Monster_2, data.szPrefabName_Monster_2, Place() + glm::vec2(0.5f, 0));
    }
};

// One of two arrows, mostly the first.
class CMonsterState_Seek_GongjianBoss : public CMonsterState_Seek {
    void GoToExitState() override
    {
        constexpr int32_t FIRST = 70;
        if (IsCurrent())
            m_pOwner->SetCurState(GetExitStateID() + (engine::Random(0, 101) > FIRST));
    }
};

} // namespace

class CMonsterRoot_GongjianBoss : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Call, Follow, Attack_1, Attack_2, Attack_3, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        constexpr sEndRule AFTER_ARROW{50, 2, 50, 0.3f, 1}, AFTER_SNARE{0, 0, 50, 0.3f, 1};
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, 500);
        machine.AddState<CMonsterState_Seek_GongjianBoss>(Seek, Attack_1).Leashed(QuitFight, 1, 1200);
        machine.AddState<CMonsterState_Call_GongjianBoss>(Call, Follow);
        machine.AddState<CMonsterState_Follow_GongjianBoss>(Follow, Seek)
            .To<CTransiton_GongjianBoss_Follow2Call>(Call, 70, 0.5f, 30.0f)
            .To<CTransitionBase_TimeCount>(Attack_3, 0.3f, 13.0f);
        machine.AddState<CMonsterState_AttackShoot_GongjianBoss_1>(Attack_1, Follow, 1, POISONED, AFTER_ARROW);
        machine.AddState<CMonsterState_AttackShoot_GongjianBoss_2>(Attack_2, Follow, 2, BURNING, AFTER_ARROW);
        machine.AddState<CMonsterState_AttackPlace_GongjianBoss>(Attack_3, Seek, 3, SNARE, AFTER_SNARE);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

using D = CMonsterBehaviorData_GongjianBoss;
static const engine::Registered<D> s_data("nConfigID_Monster_1", &D::nConfigID_Monster_1, "szPrefabName_Monster_1",
                                          &D::szPrefabName_Monster_1, "nConfigID_Monster_2", &D::nConfigID_Monster_2,
                                          "szPrefabName_Monster_2", &D::szPrefabName_Monster_2);
static const Known<CMonsterRoot_GongjianBoss> s_root;
