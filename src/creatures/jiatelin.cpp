#include "ai/attack_box_front.h"
#include "ai/attack_sector_front.h"
#include "ai/keep_distance.h"
#include "creatures/boss.h"
#include "creatures/call.h"
#include "creatures/hp_transition.h"
#include "creatures/hunter.h"
#include "sceneobj/scene_obj.h"

// The Gunner. He sprays a strip in front of him, now and then a wide fan, and calls for help. Badly hurt he loses his temper, comes
// close, and sprays until he falls.

namespace {

constexpr sBehaviorTuning JIATELIN = Like(BOSS, [](sBehaviorTuning& t) {
    t.Seek_nStopDistance = 300;
    t.Follow_fTime_Min = 1;
    t.Follow_fTime_Max = 2;
    t.Follow_MoveSlow = {.AlwaysRotateToTarget = true, .nIdleDist = 300, .nDelayDist = 50};
    t.Follow_MoveFast = {
        .AlwaysRotateToTarget = true, .fThinkTime = 0.1f, .nIdleDist = 250, .nNearDist = 200, .nFarDist = 400};
    t.Dist_nEnterQuitFight = 2000;
});
constexpr sBehaviorTuning::sFrontSector FAN{
    .fChargeTime = 0.5f, .fKeepTime = 2, .fGapTime = 0.2f, .fDoTime = 1, .nFrontDist = 600, .nFrontAngle = 90};
constexpr sBehaviorTuning::sFrontBox STRIP{.fChargeTime = 0.5f,
                                           .fKeepTime = 1,
                                           .fGapTime = 0.2f,
                                           .fDoTime = 1,
                                           .nStartDist = 10,
                                           .nAttackDist = 600,
                                           .nAttackWidth = 60};

} // namespace

struct CMonsterBehaviorData_Jiatelin : CBehaviorDataOf<JIATELIN> {
    struct sCallData {
        int32_t nConfigID = 0;
        std::string szPrefabName;
        int32_t nSpawnID = 0;
    };
    std::vector<sCallData> CallDataList;
};

void Register(engine::FieldsOf<CMonsterBehaviorData_Jiatelin::sCallData>& c)
{
    using Call = CMonsterBehaviorData_Jiatelin::sCallData;
    c.Field("nConfigID", &Call::nConfigID);
    c.Field("szPrefabName", &Call::szPrefabName);
    c.Field("nSpawnID", &Call::nSpawnID);
}

namespace {

using Data = CMonsterBehaviorData_Jiatelin;

struct CMonsterState_AttackShootSector_Jiatelin : CMonsterState_AttackSectorFrontKeep {
    using CMonsterState_AttackSectorFrontKeep::CMonsterState_AttackSectorFrontKeep;
};
struct CMonsterState_AttackShootCrazy_Jiatelin : CMonsterState_AttackSectorFrontKeep {
    using CMonsterState_AttackSectorFrontKeep::CMonsterState_AttackSectorFrontKeep;
};
class CMonsterState_AttackShootFront_Jiatelin : public CMonsterState_Spray<CMonsterState_AttackBoxFront> {
public:
    using CMonsterState_Spray::CMonsterState_Spray;

protected:
    void EnterAttackState() override
    {
        Aim();
        CMonsterState_Spray::EnterAttackState();
    }
};

class CMonsterState_Call_Jiatelin : public CMonsterState_Call {
    void CreateMonster() override
    {
        for (const auto& call : static_cast<const Data&>(GetBehaviorData()).CallDataList) {
            const auto* pSpawn = EntitySystem().FindFirst<CSceneObj>(CEntitySystem::SceneObj, call.nSpawnID);
            if (pSpawn && pSpawn->GetTransform())
                Call(call.nConfigID, call.szPrefabName, pSpawn->GetTransform()->Position());
        }
    }
};

class CMonsterState_Crazy_Jiatelin : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        StopDestination();
        m_pOwner->PlayAnim(eMonsterAnimationState::Defense, 1, {},
                           {*this, &CMonsterState_Crazy_Jiatelin::GoToExitState});
    }
};

class CMonsterState_SeekCrazy_Jiatelin : public CMonsterState_Seek {
protected:
    bool RunTo(glm::vec2 v2Point) override
    {
        return SetDestination({.v2TargetPos = v2Point, .fStoppingDist = ToWorld(100), .eType = eMoveType::Run});
    }
};

struct CMonsterState_Follow_Jiatelin : CMonsterState_TimedFollow {};
struct CTransiton_Jiatelin_Follow2Call : CTransition_HP<CTransitionBase_TimeCount, false> {
    using CTransition_HP::CTransition_HP;
};

} // namespace

class CMonsterRoot_Jiatelin : public CMonsterRoot {
public:
    enum eMonsterFSMState {
        Partrol,
        Follow,
        Seek,
        SeekCrazy,
        Call,
        Crazy,
        Attack_1,
        Attack_2,
        Attack_3,
        QuitFight,
        Dead
    };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        constexpr float ANYWHERE = 100000;
        constexpr sEndRule END{0, 2, 50, 0.3f, 0.5f};
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, 400);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_2).Leashed(QuitFight, 0.5f, 2000);
        machine.AddState<CMonsterState_Follow_Jiatelin>(Follow, Seek)
            .To<CTransiton_Jiatelin_Follow2Call>(Call, 90, 0.5f, 15.0f)
            .To<CTransition_RealTime_LessEqualHpAndDist>(Crazy, 1.0f, ANYWHERE, 30)
            .To<CTransitionBase_TimeCount>(Attack_1, 0.5f, 13.0f);
        machine.AddState<CMonsterState_SeekCrazy_Jiatelin>(SeekCrazy, Attack_3).Leashed(QuitFight, 0.5f, 2000);
        machine.AddState<CMonsterState_Crazy_Jiatelin>(Crazy, SeekCrazy);
        machine.AddState<CMonsterState_Call_Jiatelin>(Call, Follow);
        machine.AddState<CMonsterState_AttackShootSector_Jiatelin>(Attack_1, Follow, 1, FAN, END);
        machine.AddState<CMonsterState_AttackShootFront_Jiatelin>(Attack_2, Follow, 2, STRIP, END);
        machine.AddState<CMonsterState_AttackShootCrazy_Jiatelin>(Attack_3, SeekCrazy, 3, FAN, END);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<Data> s_data("CallDataList", &Data::CallDataList);
static const Known<CMonsterRoot_Jiatelin> s_root;
