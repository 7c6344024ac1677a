#include "creatures/brood.h"
#include "creatures/known.h"

// Hives, spiders' nests and eggs. None of them does anything; whoever comes out does.

// --- Nests

namespace {

struct CMonsterState_Partrol_Fengchao : CMonsterState_Partrol_Rooted {};
struct CMonsterState_Partrol_ZhiZhuChao : CMonsterState_Partrol_Rooted {};
struct CMonsterState_Attack_Fengchao : CMonsterState_Attack_Brood {};
struct CMonsterState_Attack_Zhizhuchao_Time : CMonsterState_Attack_Brood {};
struct CMonsterState_QuitFight_Fengchao : CMonsterState_QuitFight_Brood {};
struct CMonsterState_QuitFight_ZhiZhuChao : CMonsterState_QuitFight_Brood {};

// One, if one is missing, and then it rests.
class CMonsterState_Attack_ZhiZhuChao : public CMonsterState_Act {
    void EnterAttackState() override
    {
        if (m_pOwner->GetCurTarget())
            static_cast<CBroodRoot&>(*m_pOwner).CreateMonster(1);
        WaitForExitState();
    }
};

struct sFengchao {
    using Partrol = CMonsterState_Partrol_Fengchao;
    using Attack = CMonsterState_Attack_Fengchao;
    using QuitFight = CMonsterState_QuitFight_Fengchao;
    static constexpr bool bGroup = true;        // its group's fights alarm it
    static constexpr bool bForgetsEarly = true; // while it lets somebody out, too
};
struct sZhiZhuChao {
    using Partrol = CMonsterState_Partrol_ZhiZhuChao;
    using Attack = CMonsterState_Attack_ZhiZhuChao;
    using QuitFight = CMonsterState_QuitFight_ZhiZhuChao;
    static constexpr bool bGroup = false;
    static constexpr bool bForgetsEarly = false;
};
struct sZhizhuchao_Time : sZhiZhuChao {
    using Attack = CMonsterState_Attack_Zhizhuchao_Time;
    static constexpr bool bForgetsEarly = true;
};

template <class S>
class CNestRoot : public CBroodRoot {
protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fQuitDist = ToWorld(tuning.Dist_nEnterQuitFight);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        auto partrol = machine.AddState<typename S::Partrol>(Partrol);
        partrol
            .template To<CTransition_RealTime_DistToTargetLOS>(Attack, 0.3f, ToWorld(tuning.Dist_FindTarget),
                                                               eCompareType::Less)
            .template To<CTransition_Event_OnHit>(Attack)
            .template To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, fQuitDist, eCompareType::Greater);
        if (S::bGroup)
            partrol.template To<CTransition_Event_GroupAttack>(Attack);
        auto attack = machine.AddState<typename S::Attack>(Attack, Partrol);
        if (S::bForgetsEarly)
            attack.template To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, fQuitDist, eCompareType::Greater);
        machine.AddState<typename S::QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

} // namespace

struct CMonsterBehaviorData_Fengchao : CMonsterBehaviorData_Brood {};
struct CMonsterBehaviorData_Zhizhuchao_Time : CMonsterBehaviorData_Brood {};
struct CMonsterBehaviorData_ZhiZhuChao : CMonsterBehaviorData_Brood {
    int32_t nOnHitNum_SmallSpider = 0;
};

struct CMonsterRoot_Fengchao : CNestRoot<sFengchao> {};
struct CMonsterRoot_Zhizhuchao_Time : CNestRoot<sZhizhuchao_Time> {};

// Never sleeps, never stops, and needs nobody for it.
class CMonsterRoot_Zhizhuchao_Time_NoGrid : public CMonsterRoot_Zhizhuchao_Time {
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Attack_Zhizhuchao_Time>(Attack);
        machine.AddState<CMonsterState_Dead>(Dead);
    }
};

// Whoever comes finds its whole brood, and each blow brings out more, however many there are.
class CMonsterRoot_ZhiZhuChao : public CNestRoot<sZhiZhuChao> {
public:
    void Active() override
    {
        CNestRoot::Active();
        CreateMonster(DataOf<CMonsterBehaviorData_ZhiZhuChao>().nMaxNumber);
    }
    void OnHit(const sFightData& data) override
    {
        CNestRoot::OnHit(data);
        CreateMonster(DataOf<CMonsterBehaviorData_ZhiZhuChao>().nOnHitNum_SmallSpider, true);
    }
};

// --- Eggs

struct CMonsterBehaviorData_Zhizhuluan : CMonsterBehaviorData_Egg {};
struct CMonsterBehaviorData_Zhizhuluan_Kaojin : CMonsterBehaviorData_Egg {};

namespace {

struct CMonsterState_Partrol_Zhizhuluan : CMonsterState_Partrol_Egg {};
struct CMonsterState_Partrol_Zhizhuluan_Kaojin : CMonsterState_Partrol_Rooted {};
struct CMonsterState_Attack_Zhizhuluan : CMonsterState_Attack_Egg {};

// It has noticed somebody, and one sees it tremble.
class CMonsterState_Attack_Zhizhuluan_Kaojin : public CMonsterState_Attack_Egg {
    void EnterAttackState() override
    {
        const auto& data = m_pOwner->DataOf<CMonsterBehaviorData_Egg>();
        m_pOwner->PlayAnim(eMonsterAnimationState::Idle, 2);
        m_listening += After(data.fCreateTime, *this, &CMonsterState_Attack_Zhizhuluan_Kaojin::DrawBack);
    }
};

} // namespace

struct CMonsterRoot_Zhizhuluan : CEggRoot<CMonsterState_Partrol_Zhizhuluan, CMonsterState_Attack_Zhizhuluan> {};
struct CMonsterRoot_Zhizhuluan_Kaojin
    : CEggRoot<CMonsterState_Partrol_Zhizhuluan_Kaojin, CMonsterState_Attack_Zhizhuluan_Kaojin, true> {};

// --- For the templates

using sNest = CMonsterBehaviorData_ZhiZhuChao;
static const engine::Registered<sNest> s_nest("nConfigID_SmallSpider", &sNest::nConfigID, "szPrefabName",
                                              &sNest::szPrefabName, "nMaXNum_SmallSpider", &sNest::nMaxNumber,
                                              "nOnHitNum_SmallSpider", &sNest::nOnHitNum_SmallSpider,
                                              "nDist_FindGarget", &sNest::nDist_FindGarget, "fAttackWait_Min",
                                              &sNest::fAttackWait_Min, "fAttackWait_Max", &sNest::fAttackWait_Max,
                                              "nDist_FindTarget", &sNest::nDist_QuitFight);
static const engine::Registered<CMonsterBehaviorData_Fengchao, CMonsterBehaviorData_Brood> s_hive;
static const engine::Registered<CMonsterBehaviorData_Zhizhuchao_Time, CMonsterBehaviorData_Brood> s_clock;
static const engine::Registered<CMonsterBehaviorData_Zhizhuluan, CMonsterBehaviorData_Egg> s_egg;
static const engine::Registered<CMonsterBehaviorData_Zhizhuluan_Kaojin, CMonsterBehaviorData_Egg> s_watchfulEgg;
static const Known<CMonsterRoot_Fengchao, CMonsterRoot_ZhiZhuChao, CMonsterRoot_Zhizhuchao_Time,
                   CMonsterRoot_Zhizhuchao_Time_NoGrid, CMonsterRoot_Zhizhuluan, CMonsterRoot_Zhizhuluan_Kaojin>
    s_roots;
