#include "ai/attack_throw.h"
#include "combat/buff_part.h"
#include "creatures/charger.h"

// Those who were never served, and the one who serves. Guests are boars with manners: three charges at most, and then they
// rest. The Host charges, throws three bowls in a row, and now and then tastes, and is better.

namespace {

constexpr sBehaviorTuning EGUI{
    .Dist_HitMove = 0,
    .Dist_DeadMove = 0,
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 250,
    .Attack_nComboPercent = 50,
    .Attack_nComboMaxCount = 3,
    .Attack_fEndWait_Min = 3,
    .Attack_fEndWait_Max = 3,
    .Attack_MoveFront = {.fChargeTime = 1, .fFlyTime = 1, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 80},
    .Flee_nDistance = 150,
    .QuitFight_fNeedTime = 20,
};
constexpr sBehaviorTuning EGUI_ZHUDONG = Like(EGUI, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 350;
    t.Dist_nEnterSeek = 350;
});
constexpr sBehaviorTuning EGUIWANG = Like(EGUI, [](sBehaviorTuning& t) {
    t.Create_bAddHPToMax = true;
    t.Seek_nStopDistance = 200;
    t.Attack_nComboPercent = 30;
    t.Attack_nComboMaxCount = 0;
    t.Attack_fEndWait_Min = 0.3f;
    t.Attack_fEndWait_Max = 1.5f;
    t.Attack_MoveFront.nJumpWidth = 100;
    t.Attack_Shoot = {.fChargeTime = 0.3f,
                      .fDoTime = 1,
                      .arrayBuff = {{{50, 100}}},
                      .nAmmoFlySpeed = 1000,
                      .nAttackDist = 800,
                      .szTemplate = "fightobj_monster_eguiwangammo"};
    t.Dist_nEnterQuitFight = 1300;
});

} // namespace

struct CMonsterBehaviorData_EGUI : CBehaviorDataOf<EGUI> {};
struct CMonsterBehaviorData_EGUI_Zhudong : CBehaviorDataOf<EGUI_ZHUDONG> {};
struct CMonsterBehaviorData_EGuiWang : CBehaviorDataOf<EGUIWANG> {
    static constexpr float Attack_AddHP_EnterTime = 40;
    static constexpr float Attack_AddHP_KeepTime = 5;
    static constexpr int32_t Attack_AddHP_BuffID = 58;
    static constexpr sAct Attack_AddHP{.fChargeTime = 1, .fDoTime = 1};
    static constexpr float Attack_Shoot_EnterTime = 10;
    static constexpr int32_t Attack_Shoot_nAmmoColliderRaduis = 40;
    static constexpr int32_t Attack_Shoot_nAmmoAttackRadius = 60;
};

struct CMonsterRoot_EGui : CChargerRoot<CMonsterState_AttackMoveFront> {};
struct CMonsterRoot_EGui_Zhudong : CHunterRoot<sChargingHunter> {};

// --- The Host

class CMonsterState_AddHP_EGuiWang : public CMonsterState_Act {
public:
    using CMonsterState_Act::CMonsterState_Act;

protected:
    // He stops to taste, and says so.
    void Shout() override { m_pOwner->SayInTurn(m_pOwner->GetMonster()->GetConfig().listTalk_Warning); }
    void OnStartAttack() override
    {
        using Data = CMonsterBehaviorData_EGuiWang;
        m_listening += After(Data::Attack_AddHP_KeepTime, *this, &CMonsterState_AddHP_EGuiWang::PlayAttack);
        if (auto* pBuffs = m_pOwner->GetMonster()->GetPart<CBuffPart>(); pBuffs->CanAddBuff(Data::Attack_AddHP_BuffID))
            pBuffs->AddBuff(Data::Attack_AddHP_BuffID);
    }
    void WaitForExitState() override { GoToExitState(); }
};

class CMonsterState_AttackShoot_EGuiWang : public CMonsterState_AttackThrow<CFlyObj_EGuiWangShell> {
public:
    using CMonsterState_AttackThrow::CMonsterState_AttackThrow;

protected:
    void Prepare(CFlyObj_MonsterShell::Data& bowl) const override
    {
        bowl.fR = ToWorld(CMonsterBehaviorData_EGuiWang::Attack_Shoot_nAmmoAttackRadius);
        bowl.fColliderR = ToWorld(CMonsterBehaviorData_EGuiWang::Attack_Shoot_nAmmoColliderRaduis);
    }
};

class CMonsterRoot_EGuiWang : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, QuitFight, Seek, Attack_0, Attack_AddHP, Attack_Shoot, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_EGuiWang;
        constexpr sEndRule THREE{100, 3, 0, 0.3f, 1};
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.3f, EGUIWANG.Dist_FindTarget);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_0)
            .To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, ToWorld(EGUIWANG.Dist_nEnterQuitFight),
                                                   eCompareType::Greater)
            .To<CTransitionBase_TimeCount>(Attack_AddHP, 0.2f, Data::Attack_AddHP_EnterTime)
            .To<CTransitionBase_TimeCount>(Attack_Shoot, 0.2f, Data::Attack_Shoot_EnterTime);
        machine.AddState<CMonsterState_AttackMoveFront>(Attack_0, Seek);
        machine.AddState<CMonsterState_AddHP_EGuiWang>(Attack_AddHP, Seek, 2, Data::Attack_AddHP);
        machine.AddState<CMonsterState_AttackShoot_EGuiWang>(Attack_Shoot, Seek, 3, THREE);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_EGUI, CMonsterBehaviorData_EGUI_Zhudong, CMonsterBehaviorData_EGuiWang,
                   CMonsterRoot_EGui, CMonsterRoot_EGui_Zhudong, CMonsterRoot_EGuiWang>
    s_known;
