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
    static constexpr float Attack_CreateMonster_fChargeTime = 1;
    static constexpr float Attack_CreateMonster_fDoTime = 0.5f;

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

class CMonsterState_Attack_Bianyiduiyou_Xianjing : public CMonsterState_AttackBase {
protected:
    using Data = CMonsterBehaviorData_Bianyiduiyou_Xianjing;

    float GetChargeTime() const override { return Data::Attack_CreateMonster_fChargeTime; }
    float GetDoTime() const override { return Data::Attack_CreateMonster_fDoTime; }
    const BuffChances& GetAttackBuffs() const override
    {
        static constexpr BuffChances NONE{};
        return NONE;
    }
    void EnterAttackState() override { DrawBack(); }
    void OnAttackEventCallback() override
    {
        const auto& data = static_cast<const Data&>(GetBehaviorData());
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
        machine.AddState<CMonsterState_Attack_Bianyiduiyou_Xianjing>(Attack, Dead);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

// --- Himself

class CMonsterState_AttackShoot_Bianyiduiyou : public CMonsterState_ThrowTrap<CFlyObj_BianyiduiyouShell> {
public:
    CMonsterState_AttackShoot_Bianyiduiyou() { m_nAttackIndex = 2; }

protected:
    sEndRule GetEndRule() const override { return {100, 4, 50, 0.3f, 1}; }
};

// His pale copy, which stays where he was, comes with the clip.
class CMonsterState_AttackMoveCircle_Bianyiduiyou : public CMonsterState_AttackFlyCircle {
public:
    CMonsterState_AttackMoveCircle_Bianyiduiyou() { m_nAttackIndex = 3; }

protected:
    sEndRule GetEndRule() const override { return {100, 5, 50, 0.3f, 1}; }
    void OnAttackEventCallback() override
    {
        CMonsterState_AttackFlyCircle::OnAttackEventCallback();
        ShakeCamera(eFightStrength::Heavy);
    }
};

struct CMonsterRoot_Bianyiduiyou
    : CTrapperRoot<CMonsterState_AttackShoot_Bianyiduiyou, CMonsterState_AttackMoveCircle_Bianyiduiyou> {
    using Data = CMonsterBehaviorData_Bianyiduiyou;
    CMonsterRoot_Bianyiduiyou() : CTrapperRoot(Data::Attack_MoveCircle_fTimeCount, Data::Attack_Shoot_fTimeCount) {}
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
