#include "ai/attack_circle.h"
#include "core/space/geometry.h"
#include "creatures/boss.h"
#include "creatures/summon.h"
#include "creatures/trapper.h"
#include "engine/app/random.h"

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
constexpr sBehaviorTuning XIANJING{.Dist_HitMove = 0, .Dist_DeadMove = 0};

} // namespace

struct CMonsterBehaviorData_Bianyiduiyou : CBehaviorDataOf<BIANYIDUIYOU> {
    static constexpr float Attack_Shoot_fTimeCount = 23;      // of the jumps,
    static constexpr float Attack_MoveCircle_fTimeCount = 10; // and of the trunks
};

// What is in a trunk, its template says.
struct CMonsterBehaviorData_Bianyiduiyou_Xianjing : CBehaviorDataOf<XIANJING> {
    static constexpr sAct Attack_CreateMonster{.fChargeTime = 1, .fDoTime = 0.5f};

    int32_t nConfigID = 0;
    std::string szPrefabName;
    int32_t nCreateNumber = 0;
    float fCreateTime = 0; // it waits so long
    int32_t nCreateMonster_Partrol_Area = 0;
    float fCreateMonster_Partrol_PauseTime = 0;
};

class CFlyObj_BianyiduiyouShell : public CFlyObj_TrapCarrier {
    int32_t GetMonsterConfigID() const override { return m_nMonsterConfigID; }

public:
    int32_t m_nMonsterConfigID = 0;
};

// --- A trunk

class CMonsterState_Partrol_Bianyiduiyou_Xianjing : public CMonsterState_Partrol_TargetDistLOS {
protected:
    bool CheckSceneGrid() override { return false; }
    void OnActive() override
    {
        CMonsterState_Partrol_TargetDistLOS::OnActive();
        const auto& data = static_cast<const CMonsterBehaviorData_Bianyiduiyou_Xianjing&>(GetBehaviorData());
        m_listening += After(data.fCreateTime, *this, &CMonsterState_Partrol_Bianyiduiyou_Xianjing::GoToExitState);
    }
};

class CMonsterState_Attack_Bianyiduiyou_Xianjing : public CMonsterState_Act {
public:
    using CMonsterState_Act::CMonsterState_Act;

protected:
    void EnterAttackState() override { DrawBack(); }
    void OnAttackEventCallback() override
    {
        const auto& data = static_cast<const CMonsterBehaviorData_Bianyiduiyou_Xianjing&>(GetBehaviorData());
        const sMonsterConfig& own = m_pOwner->GetMonster()->GetConfig();
        sPartrolData partrol = data.partrol;
        partrol.eType = ePartrolType::Area;
        partrol.v2AreaCenter = partrol.v2QuitFightPos = Position();
        partrol.nAreaRadius = data.nCreateMonster_Partrol_Area;
        partrol.fPauseTime = data.fCreateMonster_Partrol_PauseTime;
        for (int32_t i = 0; i < data.nCreateNumber; ++i) {
            // Bodies with the same middle don't know which way to get off each other.
            const glm::vec2 v2Apart = CVectorUtil::RotationMatrix({0.1f, 0}, engine::Random(0.0f, 360.0f));
            const CMonsterRoot* pMade = Summon(data.nConfigID, data.szPrefabName, Position() + v2Apart, partrol);
            CFightPart* pFight = pMade ? pMade->GetFightPart() : nullptr;
            if (!pFight || own.nBelongGroup == 0)
                continue;
            pFight->InsertOberserGroup(own.nBelongGroup);
            pFight->SetBelongGroup(own.nBelongGroup);
        }
        m_pOwner->GetFightPart()->DeadSelf();
    }
};

class CMonsterRoot_Bianyiduiyou_Xianjing : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Attack, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_Bianyiduiyou_Xianjing>(Partrol, Attack);
        machine.AddState<CMonsterState_Attack_Bianyiduiyou_Xianjing>(
            Attack, Dead, 1, CMonsterBehaviorData_Bianyiduiyou_Xianjing::Attack_CreateMonster);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

// --- Himself

struct CMonsterState_AttackShoot_Bianyiduiyou : CMonsterState_ThrowTrap<CFlyObj_BianyiduiyouShell> {
    using CMonsterState_ThrowTrap::CMonsterState_ThrowTrap;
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
using sTrunk = CMonsterBehaviorData_Bianyiduiyou_Xianjing;
static const engine::Registered<sTrunk> s_trunk("nConfigID", &sTrunk::nConfigID, "szPrefabName", &sTrunk::szPrefabName,
                                                "nCreateNumber", &sTrunk::nCreateNumber, "fCreateTime",
                                                &sTrunk::fCreateTime, "nCreateMonster_Partrol_Area",
                                                &sTrunk::nCreateMonster_Partrol_Area,
                                                "fCreateMonster_Partrol_PauseTime",
                                                &sTrunk::fCreateMonster_Partrol_PauseTime);
static const Known<CMonsterBehaviorData_Bianyiduiyou, CMonsterRoot_Bianyiduiyou, CMonsterRoot_Bianyiduiyou_Xianjing>
    s_known;
