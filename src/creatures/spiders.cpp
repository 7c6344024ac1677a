#include "ai/attack_circle.h"
#include "ai/attack_throw.h"
#include "ai/seek_state.h"
#include "creatures/brood.h"
#include "creatures/known.h"
#include "creatures/summon.h"

// The two mistresses of the Lower Gallery. The mother leaps and bites, and bears one after another. The Big One comes down on where
// one stood, spits nets that stay, and calls small ones.

namespace {

constexpr sBehaviorTuning MUZHIZHU{
    .AddHP_nAddHPPercent = 20,
    .AddHP_fAddHPCycle = 4,
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 130,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 2,
    .Attack_MoveCircle =
        {.fChargeTime = 0.5f, .nFlySpeed = 800, .fDoTime = 0.5f, .nCircleRadius = 60, .nDeviationDist = 20},
    .Dist_nEnterQuitFight = 1000,
};
constexpr sBehaviorTuning BOSSSPIDER{
    .Create_bAddHPToMax = true,
    .Dist_HitMove = 0,
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 200,
    .Attack_nComboPercent = 30,
    .Attack_nComboMaxCount = 2,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 2,
    .Attack_FlyCircle = {.fChargeTime = 1.3f, .fDoTime = 1, .nCircleRadius = 200},
    .Attack_Shoot = {.fChargeTime = 0.8f,
                     .fDoTime = 1,
                     .arrayBuff = {{{50, 100}}},
                     .nAmmoFlySpeed = 800,
                     .szTemplate = "fightobj_monster_bossspidernet"},
    .Dist_nEnterQuitFight = 1500,
};

} // namespace

// --- The mother

struct CMonsterBehaviorData_Muzhizhu : CBehaviorDataOf<MUZHIZHU> {
    static constexpr float Attack_CreateSpider_fTimeCount = 10;
    static constexpr sAct Attack_CreateSpider{.fChargeTime = 1, .fDoTime = 1};

    int32_t nConfigID = 0;
    std::string szPrefabName;
};

// It stays where it was born.
class CMonsterState_Attack_Muzhizhu_CreateMonster : public CMonsterState_Act {
public:
    using CMonsterState_Act::CMonsterState_Act;

protected:
    void OnAttackEventCallback() override
    {
        const auto& data = m_pOwner->DataOf<CMonsterBehaviorData_Muzhizhu>();
        LetOut(*m_pOwner, data.nConfigID, data.szPrefabName, {.v2QuitFightPos = Position()});
    }
};

class CMonsterRoot_Muzhizhu : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Muzhizhu;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS_AddHP>(Partrol).Provoked(Seek, 0.2f,
                                                                                      MUZHIZHU.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_1)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.1f, Data::Attack_CreateSpider_fTimeCount)
            .Leashed(QuitFight, 0.2f, MUZHIZHU.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_AttackMoveCircle>(Attack_1, Seek);
        machine.AddState<CMonsterState_Attack_Muzhizhu_CreateMonster>(Attack_2, Seek, 2, Data::Attack_CreateSpider);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

// --- The Big One

struct CMonsterBehaviorData_BossSpider : CBehaviorDataOf<BOSSSPIDER> {
    static constexpr float Attack_Shoot_fTimeCount = 10;
    static constexpr float Attack_Shoot_fAmmoDeadTime = 600;
    static constexpr float Attack_Shoot_fAmmoCycleTime = 0.1f;
    static constexpr int32_t Attack_Shoot_nAmmoAttackRadius = 70;
    static constexpr float Attack_CreateSpider_fTimeCount = 17;
    static constexpr int32_t Attack_CreateSpider_nNum = 2;
    static constexpr sAct Attack_CreateSpider{.fChargeTime = 3, .fDoTime = 1};

    int32_t nConfigID_SmallSpider = 0;
    std::string szPrefabName;
};

// Looks at once which of her timed attacks is due. The net goes before the others.
struct CMonsterState_Seek_BossSpider : CMonsterState_Seek {};

class CMonsterState_AttackMoveCircle_BossSpider : public CMonsterState_AttackFlyCircle {
    void OnAttackEventCallback() override
    {
        CMonsterState_AttackFlyCircle::OnAttackEventCallback();
        ShakeCamera(eFightStrength::Heavy);
    }
};

// Spits where she looked when she drew back, and not where her target is by now.
class CMonsterState_AttackShoot_BossSpider : public CMonsterState_AttackThrow<CFlyObj_BossSpiderShell> {
public:
    using CMonsterState_AttackThrow::CMonsterState_AttackThrow;

protected:
    void Aim() override {}
    void Prepare(CFlyObj_MonsterShell::Data& net) const override
    {
        using Data = CMonsterBehaviorData_BossSpider;
        net.fR = ToWorld(Data::Attack_Shoot_nAmmoAttackRadius);
        net.fDeadTime = Data::Attack_Shoot_fAmmoDeadTime;
        net.fCycleTime = Data::Attack_Shoot_fAmmoCycleTime;
    }
};

// They fight whom she fights.
class CMonsterState_AttackCreateSpider_BossSpider : public CMonsterState_Act {
public:
    using CMonsterState_Act::CMonsterState_Act;

protected:
    void OnAttackEventCallback() override
    {
        const auto& data = m_pOwner->DataOf<CMonsterBehaviorData_BossSpider>();
        for (int32_t i = 0; i < data.Attack_CreateSpider_nNum; ++i) {
            const CMonsterRoot* pMade =
                LetOut(*m_pOwner, data.nConfigID_SmallSpider, data.szPrefabName, PartrolRound(*m_pOwner));
            if (pMade)
                pMade->GetFightPart()->SetCurTarget(m_pOwner->GetFightPart()->GetCurTarget());
        }
    }
};

class CMonsterRoot_BossSpider : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Flee, Seek, Attack_0, Attack_1, Attack_2, Dead, QuitFight }; // she never flees

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_BossSpider;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<CTransition_RealTime_DistToTarget>(Seek, 0.1f, ToWorld(BOSSSPIDER.Dist_nEnterSeek), eCompareType::Less)
            .To<CTransition_Event_OnHit>(Seek);
        machine.AddState<CMonsterState_Seek_BossSpider>(Seek, Attack_0)
            .To<CTransitionBase_TimeCount>(Attack_1, 0.2f, Data::Attack_Shoot_fTimeCount)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.2f, Data::Attack_CreateSpider_fTimeCount)
            .Leashed(QuitFight, 0.2f, BOSSSPIDER.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_AttackMoveCircle_BossSpider>(Attack_0, Seek);
        machine.AddState<CMonsterState_AttackShoot_BossSpider>(Attack_1, Seek, 2);
        machine.AddState<CMonsterState_AttackCreateSpider_BossSpider>(Attack_2, Seek, 3, Data::Attack_CreateSpider);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

using sMother = CMonsterBehaviorData_Muzhizhu;
static const engine::Registered<sMother> s_mother("nConfigID", &sMother::nConfigID, "szPrefabName",
                                                  &sMother::szPrefabName);
using sBigOne = CMonsterBehaviorData_BossSpider;
static const engine::Registered<sBigOne> s_bigOne("nConfigID_SmallSpider", &sBigOne::nConfigID_SmallSpider,
                                                  "szPrefabName", &sBigOne::szPrefabName);
static const Known<CMonsterRoot_Muzhizhu, CMonsterRoot_BossSpider> s_roots;
