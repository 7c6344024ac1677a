#include "ai/attack_move_front.h"
#include "ai/attack_sector_front.h"
#include "creatures/hp_transition.h"
#include "creatures/hunter.h"

// The Shot-Firer. He swipes like anybody until he is at half. Then he lights up, stands off and charges, again and again;
// and dead, he goes off.

namespace {

constexpr sBehaviorTuning BAOZHAJIANGSHI{
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 70,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1.5f,
    .Attack_MoveFront = {.fChargeTime = 1, .fFlyTime = 1, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 80},
    .Attack_FrontSector = {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nFrontDist = 130, .nFrontAngle = 50},
    .Dead_Blast = {.nAttackIndex = 3, .fChargeTime = 1, .nRadius = 250, .szTemplate = "fightobj_monster_shotfirer"},
    .Dist_nEnterQuitFight = 1000,
};

} // namespace

struct CMonsterBehaviorData_Baozhajiangshi : CBehaviorDataOf<BAOZHAJIANGSHI> {
    static constexpr int32_t Crazy_HpPercent = 50;
    static constexpr int32_t Seek_nStopDistance_Crazy = 250;
};

struct CMonsterState_Seek_Baozhajiangshi : CMonsterState_Seek {
    using CMonsterState_Seek::CMonsterState_Seek;
};
struct CMonsterState_AttackMoveFrontHit_Baozhajiangshi : CMonsterState_AttackMoveFrontHit {
    using CMonsterState_AttackMoveFrontHit::CMonsterState_AttackMoveFrontHit;
};
struct CTransition_Baozhajiangshi_EnterWarning_OnHit : CTransition_HP<CTransition_Event_OnHit, false> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_Baozhajiangshi_EnterWarning_LowHP : CTransition_HP<CTransition_Asked, false> {
    using CTransition_HP::CTransition_HP;
};

class CMonsterRoot_Baozhajiangshi : public CMonsterRoot {
public:
    enum eMonsterFSMState {
        Partrol,
        QuitFight,
        Seek_Normal,
        Attack_Normal,
        Warning,
        Seek_Crazy,
        Attack_Crazy,
        Dead,
    };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_Baozhajiangshi;
        constexpr int32_t HALF = Data::Crazy_HpPercent;
        const float fTooFar = ToWorld(BAOZHAJIANGSHI.Dist_nEnterQuitFight); // from him, wherever that is
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek_Normal, 0.2f,
                                                                                BAOZHAJIANGSHI.Dist_FindTarget);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Seek>(Seek_Normal, Attack_Normal)
            .To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, fTooFar, eCompareType::Greater)
            .To<CTransition_Baozhajiangshi_EnterWarning_OnHit>(Warning, HALF)
            .To<CTransition_Baozhajiangshi_EnterWarning_LowHP>(Warning, HALF);
        machine.AddState<CMonsterState_AttackSectorFront>(Attack_Normal, Seek_Normal);
        machine.AddState<CMonsterState_Warning_EnterCrazy>(Warning, Seek_Crazy);
        machine.AddState<CMonsterState_Seek_Baozhajiangshi>(Seek_Crazy, Attack_Crazy, Data::Seek_nStopDistance_Crazy)
            .To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, fTooFar, eCompareType::Greater);
        machine.AddState<CMonsterState_AttackMoveFrontHit_Baozhajiangshi>(Attack_Crazy, Seek_Crazy, 2);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_Baozhajiangshi, CMonsterRoot_Baozhajiangshi> s_known;
