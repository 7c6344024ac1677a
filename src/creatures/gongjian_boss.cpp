#include "ai/attack_shoot.h"
#include "combat/monster_shell.h"
#include "creatures/boss.h"
#include "creatures/call.h"
#include "creatures/hp_transition.h"
#include "creatures/hunter.h"
#include "creatures/people/talking_attack.h"
#include "engine/app/random.h"

// The Archer. She keeps her distance, and shoots poison or fire; now and then she lays a snare where she stands, and when
// she is hurt she calls two of her beaters.

namespace {

constexpr sBehaviorTuning GONGJIANBOSS = Like(CALLING_BOSS, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = t.Dist_nEnterSeek = 500;
    t.Follow_fTime_Min = 2;
    t.Follow_fTime_Max = 4;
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

struct CMonsterBehaviorData_GongjianBoss : CCallerDataOf<GONGJIANBOSS> {
    static constexpr int32_t Call_LowHP = 70;
    static constexpr float Call_fTimeCount = 30;
    static constexpr int32_t Attack_Ramdom_1 = 70; // of a hundred arrows so many are poisoned
    static constexpr float Attack_3_fTimeCount = 13;
    static constexpr float Attack_3_DeadTime = 600;
    static constexpr int32_t Attack_3_Shell_Radius = 50;
};

namespace {

using Data = CMonsterBehaviorData_GongjianBoss;

struct CMonsterState_Follow_GongjianBoss : CMonsterState_Follow_Caller {};
struct CMonsterState_Call_GongjianBoss : CMonsterState_Call {};
struct CTransiton_GongjianBoss_Follow2Call : CTransition_HP<CTransitionBase_TimeCount, false> {
    using CTransition_HP::CTransition_HP;
};

struct CMonsterState_AttackShoot_GongjianBoss_1 : CShoutingAttack<CMonsterState_AttackShoot> {
    using CShoutingAttack::CShoutingAttack;
};
struct CMonsterState_AttackShoot_GongjianBoss_2 : CShoutingAttack<CMonsterState_AttackShoot> {
    using CShoutingAttack::CShoutingAttack;
};

class CMonsterState_AttackPlace_GongjianBoss : public CMonsterState_Act {
public:
    using CMonsterState_Act::CMonsterState_Act;

protected:
    void Shout() override {} // nobody is to notice
    void OnAttackEventCallback() override
    {
        constexpr float BEFORE_HER = 0.2f;
        if (!m_pOwner->GetCurTarget())
            return;
        CFlyObj_MonsterShell::Data data{{Position() + Facing() * BEFORE_HER, Facing(), 0, 0}};
        data.fightData = MakeFightData();
        data.arrayBuff = My().arrayBuff;
        data.fR = ToWorld(Data::Attack_3_Shell_Radius);
        data.fDeadTime = Data::Attack_3_DeadTime;
        CFlyObj::Launch<CFlyObj_GongjianBossShell>("fightobj_monster_gongjianboss_xianjing", data);
    }
};

class CMonsterState_Seek_GongjianBoss : public CMonsterState_Seek {
    // She has a word for whoever begins the fight.
    void OnActive() override
    {
        if (m_pOwner->GetFightTime() == 0)
            m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning);
        CMonsterState_Seek::OnActive();
    }
    // Chance says whether the next arrow is the poisoned one or the burning one.
    void GoToExitState() override
    {
        const bool bBurns = engine::Random(0, 101) > Data::Attack_Ramdom_1;
        if (IsCurrent())
            m_pOwner->SetCurState(GetExitStateID() + bBurns);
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
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f,
                                                                                GONGJIANBOSS.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek_GongjianBoss>(Seek, Attack_1)
            .Leashed(QuitFight, 1, GONGJIANBOSS.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_Call_GongjianBoss>(Call, Follow);
        machine.AddState<CMonsterState_Follow_GongjianBoss>(Follow, Seek)
            .To<CTransiton_GongjianBoss_Follow2Call>(Call, Data::Call_LowHP, 0.5f, Data::Call_fTimeCount)
            .To<CTransitionBase_TimeCount>(Attack_3, 0.3f, Data::Attack_3_fTimeCount);
        machine.AddState<CMonsterState_AttackShoot_GongjianBoss_1>(Attack_1, Follow, 1, POISONED, AFTER_ARROW);
        machine.AddState<CMonsterState_AttackShoot_GongjianBoss_2>(Attack_2, Follow, 2, BURNING, AFTER_ARROW);
        machine.AddState<CMonsterState_AttackPlace_GongjianBoss>(Attack_3, Seek, 3, SNARE, AFTER_SNARE);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<CMonsterBehaviorData_GongjianBoss, CMonsterBehaviorData_Caller> s_data;
static const Known<CMonsterRoot_GongjianBoss> s_root;
