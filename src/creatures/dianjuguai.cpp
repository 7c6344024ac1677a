#include "ai/attack_move_front.h"
#include "ai/attack_sector_front.h"
#include "ai/attack_throw.h"
#include "creatures/boss.h"
#include "creatures/hunter.h"
#include "creatures/trapper.h"

// The Trapper. He strikes wide, charges now and then, and throws his traps to where one stands; each of them lies there for ten
// minutes and bites whoever comes near, until somebody breaks it.

namespace {

constexpr sBehaviorTuning DIANJUGUAI = Like(CHARGING_BOSS, [](sBehaviorTuning& t) {
    t.Attack_FrontSector.arrayBuff = {{{13, 20}}};
    t.Attack_Shoot = {
        .fChargeTime = 0.8f, .fDoTime = 1, .nAmmoFlySpeed = 800, .szTemplate = "fightobj_monster_dianjuguai_xianjing"};
    t.Dist_nEnterQuitFight = 1300;
});
constexpr sBehaviorTuning XIANJING{.Dist_HitMove = 0, .Dist_DeadMove = 0, .szTemplate_BloodEffect = ""};

} // namespace

struct CMonsterBehaviorData_Dianjuguai : CBehaviorDataOf<DIANJUGUAI> {
    static constexpr float Attack_MoveFront_fTimeCount = 10;
    static constexpr float Attack_Shoot_fTimeCount = 13;
};
struct CMonsterBehaviorData_Dianjuguai_Xianjing : CBehaviorDataOf<XIANJING> {
    static constexpr int32_t nConfigID = 1000;
    static constexpr float Dead_fTimeCount = 600;
    static constexpr float Attack_fGapTime = 0.2f;
    static constexpr int32_t Attack_Radius = 50;
};

// --- The trap

class CFlyObj_DianjuguaiShell : public CFlyObj_TrapCarrier {
    int32_t GetMonsterConfigID() const override { return CMonsterBehaviorData_Dianjuguai_Xianjing::nConfigID; }
};

class CMonsterState_Attack_Dianjuguai_Xianjing : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        using Data = CMonsterBehaviorData_Dianjuguai_Xianjing;
        CMonsterState_Movement::OnActive();
        Open();
        m_listening += Every(Data::Attack_fGapTime, *this, &CMonsterState_Attack_Dianjuguai_Xianjing::ExAttack);
    }

private:
    void Open()
    {
        m_bShut = false;
        m_pOwner->PlayAnim(eMonsterAnimationState::Fly_0);
    }
    void ExAttack()
    {
        using Data = CMonsterBehaviorData_Dianjuguai_Xianjing;
        const CFightUnit bite{Position(),
                              {.uAttackerUID = m_pOwner->GetUID(),
                               .nAttackValue = m_pOwner->GetAttackPower(1),
                               .nAttackValueType = m_pOwner->GetAttackType(1),
                               .nReduceEndurance = m_pOwner->GetReduceEndurance(1)},
                              sFightUnitShape_Circle{Position(), ToWorld(Data::Attack_Radius)}};
        const CFightUnit::Targets listTarget = bite.SearchTargetInArea();
        if (listTarget.empty())
            return;
        m_pOwner->PlayAnim(eMonsterAnimationState::Attack_0, 1, {},
                           {*this, &CMonsterState_Attack_Dianjuguai_Xianjing::Open});
        if (!std::exchange(m_bShut, true)) // else it would rattle
            m_pOwner->GetAnimationControl()->PlayAttackSound();
        bite.ExAttack(listTarget);
    }

    bool m_bShut = false;
};

class CMonsterState_Dead_Dianjuguai_Xianjing : public CMonsterState_Dead {
protected:
    // Rusted away, it dies like one that was broken.
    void OnActive() override
    {
        CFightPart& fight = *m_pOwner->GetFightPart();
        if (!fight.IsDead())
            fight.ReduceHP(fight.GetCurHP());
        CMonsterState_Dead::OnActive();
    }
    void OnDestroyEndCallback() override { m_pOwner->GetWorldRoot()->Parent()->Destroy(); }
};

class CMonsterRoot_Dianjuguai_Xianjing : public CMonsterRoot {
public:
    enum eMonsterFSMState { Attack, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.FromAny<CTransitionBase_TimeCount>(Dead, 0.1f,
                                                   CMonsterBehaviorData_Dianjuguai_Xianjing::Dead_fTimeCount);
        machine.AddState<CMonsterState_Attack_Dianjuguai_Xianjing>(Attack);
        machine.AddState<CMonsterState_Dead_Dianjuguai_Xianjing>(Dead);
    }
};

// --- Himself

struct CMonsterState_AttackMoveFront_Dianjuguai : CMonsterState_AttackMoveFront {
    using CMonsterState_AttackMoveFront::CMonsterState_AttackMoveFront;
};
struct CMonsterState_AttackShoot_Dianjuguai : CMonsterState_AttackThrow<CFlyObj_DianjuguaiShell> {
    using CMonsterState_AttackThrow::CMonsterState_AttackThrow;
};

class CMonsterRoot_Dianjuguai : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, Attack_3, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Dianjuguai;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, DIANJUGUAI.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_1)
            .Leashed(QuitFight, 0.2f, DIANJUGUAI.Dist_nEnterQuitFight)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.3f, Data::Attack_MoveFront_fTimeCount)
            .To<CTransitionBase_TimeCount>(Attack_3, 0.2f, Data::Attack_Shoot_fTimeCount);
        machine.AddState<CMonsterState_AttackSectorFront>(Attack_1, Seek);
        machine.AddState<CMonsterState_AttackMoveFront_Dianjuguai>(Attack_2, Seek, 2);
        machine.AddState<CMonsterState_AttackShoot_Dianjuguai>(Attack_3, Seek, 3);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<CFlyObj_DianjuguaiShell, CFlyObj_TrapCarrier> s_shell;
static const Known<CMonsterBehaviorData_Dianjuguai, CMonsterBehaviorData_Dianjuguai_Xianjing, CMonsterRoot_Dianjuguai,
                   CMonsterRoot_Dianjuguai_Xianjing>
    s_known;
