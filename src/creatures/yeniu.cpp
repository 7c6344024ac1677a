#include "ai/attack_move_front.h"
#include "creatures/charger.h"
#include "creatures/hp_transition.h"

// The bull of the menagerie. Once it is badly hurt, it sees red.

namespace {

constexpr sBehaviorTuning YENIU{
    .AddHP_nAddHPPercent = 20,
    .AddHP_fAddHPCycle = 4,
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 200,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1.5f,
    .Attack_MoveFront =
        {.fChargeTime = 1, .fFlyTime = 1, .fDoTime = 1, .nJumpDist = 600, .nJumpWidth = 80, .arrayBuff = {{{19, 10}}}},
    .Flee_nDistance = 100,
    .QuitFight_fNeedTime = 20,
};

} // namespace

struct CMonsterBehaviorData_YeNiu : CBehaviorDataOf<YENIU> {
    static constexpr int32_t Crazy_HpPercent = 50;
    static constexpr sBehaviorTuning::sMoveFront Crazy_Attack_MoveFront{.fChargeTime = 0.5f,
                                                                        .fFlyTime = 0.8f,
                                                                        .fDoTime = 1,
                                                                        .nJumpDist = 600,
                                                                        .nJumpWidth = 90,
                                                                        .arrayBuff = {{{19, 100}}}};
    static constexpr float Crazy_QuitFight_fNeedTime = 40;
};
struct CMonsterBehaviorData_YeNiu_Zhudong : CMonsterBehaviorData_YeNiu {
    static constexpr int32_t Crazy_HpPercent = 30;
};

struct CMonsterState_Partrol_YeNiu : CMonsterState_Partrol_TargetDistLOS_AddHP {};
struct CMonsterState_AttackMoveFront_Yeniu_Crazy : CMonsterState_AttackMoveFront {
    using CMonsterState_AttackMoveFront::CMonsterState_AttackMoveFront;
};

struct CTransition_YeNiu_EnterWarning_OnHit : CTransition_HP<CTransition_Event_OnHit, false> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_YeNiu_Partrol_Flee : CTransition_HP<CTransition_Event_OnHit, true> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_YeNiu_Partrol_Warning : CTransition_HP<CTransition_RealTime_DistToTargetLOS, false> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_YeNiu_EnterWarning_LowHP : CTransition_HP<CTransition_Asked, false> {
    using CTransition_HP::CTransition_HP;
};

class CMonsterRoot_YeNiu : public CMonsterRoot {
public:
    enum eMonsterFSMState {
        Partrol,
        Flee,
        QuitFight,
        Seek_Normal,
        Attack_Normal,
        Warning,
        Seek_Crazy,
        Attack_Crazy,
        Dead
    };

    explicit CMonsterRoot_YeNiu(bool bActive = false, int32_t nCrazyHP = CMonsterBehaviorData_YeNiu::Crazy_HpPercent)
        : m_bActive(bActive), m_nCrazyHP(nCrazyHP)
    {}

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fSeekDist = ToWorld(tuning.Dist_nEnterSeek);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        auto partrol = machine.AddState<CMonsterState_Partrol_YeNiu>(Partrol);
        if (m_bActive)
            partrol.To<CTransition_RealTime_DistToTargetLOS>(Seek_Normal, 0.5f, fSeekDist, eCompareType::Less);
        partrol.To<CTransition_YeNiu_EnterWarning_OnHit>(Warning, m_nCrazyHP)
            .To<CTransition_YeNiu_Partrol_Warning>(Warning, m_nCrazyHP, 0.3f, fSeekDist, eCompareType::LessOrEqual)
            .To<CTransition_YeNiu_Partrol_Flee>(Flee, m_nCrazyHP)
            .To<CTransition_Event_GroupAttack>(Seek_Normal);
        machine.AddState<CMonsterState_FleeFarAwayOnce>(Flee, Seek_Normal);
        machine.AddState<CMonsterState_Warning_EnterCrazy>(Warning, Seek_Crazy);
        machine.AddState<CMonsterState_Seek>(Seek_Normal, Attack_Normal)
            .To<CTransition_Mix_TimeQuitFight>(QuitFight, tuning.QuitFight_fNeedTime)
            .To<CTransition_YeNiu_EnterWarning_LowHP>(Warning, m_nCrazyHP)
            .To<CTransition_YeNiu_EnterWarning_OnHit>(Warning, m_nCrazyHP);
        machine.AddState<CMonsterState_AttackMoveFront_YeNiu>(Attack_Normal, Seek_Normal);
        machine.AddState<CMonsterState_Seek>(Seek_Crazy, Attack_Crazy)
            .To<CTransition_Mix_TimeQuitFight>(QuitFight, CMonsterBehaviorData_YeNiu::Crazy_QuitFight_fNeedTime);
        machine.AddState<CMonsterState_AttackMoveFront_Yeniu_Crazy>(Attack_Crazy, Seek_Crazy, 2,
                                                                    CMonsterBehaviorData_YeNiu::Crazy_Attack_MoveFront);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }

private:
    const bool m_bActive;
    const int32_t m_nCrazyHP;
};
struct CMonsterRoot_Yeniu_Zhudong : CMonsterRoot_YeNiu {
    CMonsterRoot_Yeniu_Zhudong() : CMonsterRoot_YeNiu(true, CMonsterBehaviorData_YeNiu_Zhudong::Crazy_HpPercent) {}
};

static const Known<CMonsterBehaviorData_YeNiu, CMonsterBehaviorData_YeNiu_Zhudong, CMonsterRoot_YeNiu,
                   CMonsterRoot_Yeniu_Zhudong>
    s_yeniu;
