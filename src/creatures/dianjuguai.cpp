#include "ai/attack_move_front.h"
#include "ai/attack_sector_front.h"
#include "ai/attack_shoot.h"
#include "combat/fly_obj.h"
#include "creatures/hunter.h"
#include "entity/game_world.h"

// The Trapper. He strikes wide, charges now and then, and throws his traps to where one stands; each of them lies there for ten
// minutes and bites whoever comes near, until somebody breaks it.

namespace {

constexpr sBehaviorTuning DIANJUGUAI{
    .Create_bAddHPToMax = true,
    .Dist_HitMove = 0,
    .Dist_DeadMove = 0,
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 100,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1,
    .Attack_MoveFront = {.fChargeTime = 1.5f,
                         .fFlyTime = 1,
                         .fDoTime = 1,
                         .nJumpDist = 600,
                         .nJumpWidth = 100,
                         .arrayBuff = {{{28, 10}}}},
    .Attack_FrontSector =
        {.fChargeTime = 0.5f, .fDoTime = 1, .nFrontDist = 200, .nFrontAngle = 180, .arrayBuff = {{{13, 20}}}},
    .Attack_Shoot = {.fChargeTime = 0.8f,
                     .fDoTime = 1,
                     .nAmmoFlySpeed = 800,
                     .szTemplate = "fightobj_monster_dianjuguai_xianjing"},
    .Dist_nEnterQuitFight = 1300,
};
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

// --- A trap in the air. Where it lands it becomes a creature of its own

class CFlyObj_DianjuguaiShell : public CFlyObj {
public:
    using Data = sFlyObjData;

    void OnDestroyed() override
    {
        if (m_pMonster)
            m_pMonster->Release();
    }

private:
    friend class CFlyObj;
    friend void Register(engine::ClassOf<CFlyObj_DianjuguaiShell>& c)
    {
        c.Field("flying", &CFlyObj_DianjuguaiShell::m_pFlying);
        c.Field("landed", &CFlyObj_DianjuguaiShell::m_pLanded);
    }

    void OnAchieveEndPos() override
    {
        sEntityMonsterBuild build(CMonsterBehaviorData_Dianjuguai_Xianjing::nConfigID);
        build.bSaveToDB = false;
        build.pScene = CGameWorld::Active()->GetCurScene();
        m_pMonster = CMonster::create(build);
        auto* pRoot = m_pLanded ? m_pLanded->GetBelow<CMonsterRoot>() : nullptr;
        if (!m_pMonster || !pRoot)
            return Release();
        GetObject().SetRotation(0);
        m_pFlying->SetActive(false);
        m_pLanded->SetActive(true);
        m_pMonster->Active();
        m_pMonster->BindGameObj(m_pLanded.Get());
        m_pMonster->BindMonsterRoot(pRoot);
        pRoot->AttachEntity(m_pMonster.Get());
        pRoot->Create();
    }

    Data m_data;
    engine::Ref<engine::Object> m_pFlying;
    engine::Ref<engine::Object> m_pLanded;
    engine::Ref<CMonster> m_pMonster;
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
    void Open() { m_pOwner->PlayAnim(eMonsterAnimationState::Fly_0); }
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
        bite.ExAttack(listTarget);
    }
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
    CMonsterState_AttackMoveFront_Dianjuguai() { m_nAttackIndex = 2; }
};

class CMonsterState_AttackShoot_Dianjuguai : public CMonsterState_AttackShoot {
public:
    CMonsterState_AttackShoot_Dianjuguai() { m_nAttackIndex = 3; }

protected:
    void OnAttackEventCallback() override
    {
        const sBehaviorTuning::sShoot& shoot = Tuning().Attack_Shoot;
        if (const engine::Object* pTarget = m_pOwner->GetCurTarget())
            CFlyObj::Launch<CFlyObj_DianjuguaiShell>(
                shoot.szTemplate,
                {Position(), Facing(), glm::distance(Position(), pTarget->Position()), ToWorld(shoot.nAmmoFlySpeed)});
    }
    void OnAttackEndCallback() override { m_aim.End(); }
};

class CMonsterRoot_Dianjuguai : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, Attack_3, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Dianjuguai;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<CTransition_RealTime_DistToTargetLOS>(Seek, 0.2f, ToWorld(DIANJUGUAI.Dist_nEnterSeek),
                                                      eCompareType::Less)
            .To<CTransition_Event_OnHit>(Seek)
            .To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_1)
            .To<CTransition_RealTime_DistToLastPartrolPos>(QuitFight, 0.2f, ToWorld(DIANJUGUAI.Dist_nEnterQuitFight),
                                                           eCompareType::Greater)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.3f, Data::Attack_MoveFront_fTimeCount)
            .To<CTransitionBase_TimeCount>(Attack_3, 0.2f, Data::Attack_Shoot_fTimeCount);
        machine.AddState<CMonsterState_AttackSectorFront>(Attack_1, Seek);
        machine.AddState<CMonsterState_AttackMoveFront_Dianjuguai>(Attack_2, Seek);
        machine.AddState<CMonsterState_AttackShoot_Dianjuguai>(Attack_3, Seek);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<CFlyObj_DianjuguaiShell> s_shell;
static const Known<CMonsterBehaviorData_Dianjuguai, CMonsterBehaviorData_Dianjuguai_Xianjing, CMonsterRoot_Dianjuguai,
                   CMonsterRoot_Dianjuguai_Xianjing>
    s_known;
