#include "ai/attack_box_front.h"
#include "ai/attack_move_front.h"
#include "ai/attack_throw.h"
#include "core/space/geometry.h"
#include "creatures/hunter.h"
#include "engine/app/random.h"

// The porcupine, which runs past and lets its quills go, and the king of them, who stands still for it.

namespace {

constexpr sBehaviorTuning HAOZHU{
    .Dist_HitMove = 0,
    .Dist_FindTarget = 500,
    .Dist_nEnterSeek = 500,
    .Seek_nStopDistance = 70,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_MoveFront = {.fChargeTime = 2,
                         .fFlyTime = 1.5f,
                         .fDoTime = 1.5f,
                         .nJumpDist = 400,
                         .nJumpWidth = 40,
                         .arrayBuff = {{{59, 100}}}},
    .Attack_FrontBox = {.fChargeTime = 0.4f, .fDoTime = 0.5f, .nStartDist = 20, .nAttackDist = 80, .nAttackWidth = 50},
    .QuitFight_fNeedTime = 30,
};
constexpr sBehaviorTuning HAOZHU_ZHUDONG = Like(HAOZHU, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = 350;
    t.Dist_nEnterSeek = 350;
});
constexpr sBehaviorTuning HAOZHUWANG{
    .Create_bAddHPToMax = true,
    .Dist_HitMove = 0,
    .Dist_DeadMove = 0,
    .Dist_FindTarget = 500,
    .Seek_nStopDistance = 200,
    .Attack_nComboPercent = 20,
    .Attack_nComboMaxCount = 2,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1,
    .Attack_MoveFront = {.fChargeTime = 0.5f, .fFlyTime = 1, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 80},
    .Attack_Shoot = {.fChargeTime = 0.8f,
                     .fDoTime = 1,
                     .nAmmoFlySpeed = 800,
                     .szTemplate = "fightobj_monster_haozhuwang_xianjing"},
    .Dist_nEnterQuitFight = 1500,
};

struct sQuills {
    sBehaviorTuning::sShoot quill;
    float fGapAngle; // from one to the next
    int32_t nCount;  // 0: until it says so
};
constexpr sQuills FAN{{.nAmmoFlySpeed = 1000, .nAttackDist = 1000, .szTemplate = "ammo_liehu"}, 14, 0};
constexpr sQuills STORM{{.fChargeTime = 2,
                         .fDoTime = 1.5f,
                         .arrayBuff = {{{70, 100}}},
                         .nAmmoFlySpeed = 1000,
                         .nAttackDist = 1000,
                         .szTemplate = "fightobj_monster_haozhuwang_zidan"},
                        11.25f,
                        64};

} // namespace

struct CMonsterBehaviorData_Haozhu : CBehaviorDataOf<HAOZHU> {
    static constexpr float Attack_ShootAround_EnterTime = 4;
};
struct CMonsterBehaviorData_Haozhu_Zhudong : CBehaviorDataOf<HAOZHU_ZHUDONG> {};
struct CMonsterBehaviorData_Haozhuwang : CBehaviorDataOf<HAOZHUWANG> {
    static constexpr float Attack_Shoot_EnterTime = 13; // of the quills that lie in wait,
    static constexpr float Attack_Shoot_fAmmoDeadTime = 600;
    static constexpr int32_t Attack_Shoot_nAmmoAttackRadius = 70;
    static constexpr float Attack_ShootAround_EnterTime = 20; // and of those that fly
    static constexpr float Attack_ShootAround_fKeepTime = 2.5f;
};

namespace {

// Quill after quill, all round. The first goes anywhere, so there is no safe side to learn, but always a gap.
template <class Attack, const sQuills& QUILLS>
class CMonsterState_AttackShootAround : public Attack {
public:
    using Attack::Attack;

protected:
    void Aim() override {} // it stays as it stood when it drew back
    void OnAttackEventCallback() override {}
    void OnShutDown() override
    {
        m_quills.End();
        Attack::OnShutDown();
    }

    void StartQuills()
    {
        constexpr float GAP = 0.01f;
        m_v2Dir = CVectorUtil::RotationMatrix(this->Facing(), float(engine::Random(0, 360)));
        m_quills = Every(GAP, *this, &CMonsterState_AttackShootAround::ShootOne, QUILLS.nCount);
    }
    void StopQuills() { m_quills.End(); }

private:
    void ShootOne()
    {
        if (!this->m_pOwner->GetCurTarget())
            return;
        FireAmmo(QUILLS.quill, this->Position(), m_v2Dir, this->MakeFightData());
        m_v2Dir = CVectorUtil::RotationMatrix(m_v2Dir, QUILLS.fGapAngle);
    }

    glm::vec2 m_v2Dir{1, 0};
    engine::Token m_quills;
};

} // namespace

// --- The porcupine

// Its run hurts nobody.
class CMonsterState_AttackShootAround_Haozhu
    : public CMonsterState_AttackShootAround<CMonsterState_AttackMoveFront, FAN> {
public:
    using CMonsterState_AttackShootAround::CMonsterState_AttackShootAround;

protected:
    void OnStartAttack() override
    {
        StartQuills();
        CMonsterState_AttackMoveFront::OnStartAttack();
    }
    void ExAttack(const CFightUnit::Targets&) override {}
    void OnDashEnd() override
    {
        StopQuills();
        CMonsterState_AttackMoveFront::OnDashEnd();
    }
};

class CMonsterRoot_Haozhu : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, QuitFight, Seek, Attack_1, Attack_2, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        AddPartrol(machine).To<CTransition_Event_OnHit>(Seek).To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_1)
            .To<CTransition_Mix_TimeQuitFight>(QuitFight, HAOZHU.QuitFight_fNeedTime)
            .To<CTransitionBase_TimeCount>(Attack_2, 0.3f, CMonsterBehaviorData_Haozhu::Attack_ShootAround_EnterTime);
        machine.AddState<CMonsterState_AttackBoxFront>(Attack_1, Seek);
        machine.AddState<CMonsterState_AttackShootAround_Haozhu>(Attack_2, Seek, 2);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
    virtual CMachine::CExits AddPartrol(CMachine& machine) { return machine.AddState<CMonsterState_Partrol>(Partrol); }
};
class CMonsterRoot_Haozhu_Zhudong : public CMonsterRoot_Haozhu {
    CMachine::CExits AddPartrol(CMachine& machine) override
    {
        return machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).To<CTransition_RealTime_DistToTargetLOS>(
            Seek, 0.5f, ToWorld(HAOZHU_ZHUDONG.Dist_nEnterSeek), eCompareType::Less);
    }
};

// --- The king

// A handful of quills, to where one stands. They wait there for whoever treads on them.
class CMonsterState_AttackShoot_Haozhuwang : public CMonsterState_AttackThrow<CFlyObj_HaozhuwangShell_Keep> {
public:
    using CMonsterState_AttackThrow::CMonsterState_AttackThrow;

protected:
    void Aim() override {}
    void Prepare(CFlyObj_MonsterShell::Data& shell) const override
    {
        shell.fightData.eStrength = eFightStrength::None;
        shell.fR = ToWorld(CMonsterBehaviorData_Haozhuwang::Attack_Shoot_nAmmoAttackRadius);
        shell.fDeadTime = CMonsterBehaviorData_Haozhuwang::Attack_Shoot_fAmmoDeadTime;
    }
};

class CMonsterState_AttackShootAround_Haozhuwang
    : public CMonsterState_AttackShootAround<CMonsterState_AttackShoot, STORM> {
public:
    using CMonsterState_AttackShootAround::CMonsterState_AttackShootAround;

protected:
    void OnStartAttack() override
    {
        PlayFly(1);
        StartQuills();
        m_listening += After(CMonsterBehaviorData_Haozhuwang::Attack_ShootAround_fKeepTime, *this,
                             &CMonsterState_AttackShootAround_Haozhuwang::PlayAttack);
    }
};

class CMonsterRoot_Haozhuwang : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, QuitFight, Seek, Attack_MoveFront, Attack_Shoot, Attack_ShootAround, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Haozhuwang;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.3f, HAOZHUWANG.Dist_FindTarget);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_MoveFront)
            .To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, ToWorld(HAOZHUWANG.Dist_nEnterQuitFight),
                                                   eCompareType::Greater)
            .To<CTransitionBase_TimeCount>(Attack_Shoot, 0.2f, Data::Attack_Shoot_EnterTime)
            .To<CTransitionBase_TimeCount>(Attack_ShootAround, 0.2f, Data::Attack_ShootAround_EnterTime);
        machine.AddState<CMonsterState_AttackMoveFrontHit>(Attack_MoveFront, Seek);
        machine.AddState<CMonsterState_AttackShoot_Haozhuwang>(Attack_Shoot, Seek, 2);
        machine.AddState<CMonsterState_AttackShootAround_Haozhuwang>(Attack_ShootAround, Seek, 3, STORM.quill);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_Haozhu, CMonsterBehaviorData_Haozhu_Zhudong, CMonsterBehaviorData_Haozhuwang,
                   CMonsterRoot_Haozhu, CMonsterRoot_Haozhu_Zhudong, CMonsterRoot_Haozhuwang>
    s_haozhu;
