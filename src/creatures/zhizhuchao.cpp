#include "ai/attack_base.h"
#include "creatures/brood.h"
#include "creatures/hunter.h"
#include "entity/entity_system.h"

// A nest of small spiders. It is never without its brood; whoever comes near brings out one after another, and whoever hits it more.

struct CMonsterBehaviorData_ZhiZhuChao : CMonsterBehaviorData {
    int32_t nConfigID_SmallSpider = 0;
    std::string szPrefabName;
    int32_t nMaXNum_SmallSpider = 0;
    int32_t nOnHitNum_SmallSpider = 0;
    int32_t nDist_FindGarget = 0;
    float fAttackWait_Min = 0;
    float fAttackWait_Max = 0;
    int32_t nDist_FindTarget = 0;

    // The template says how it is, so it can't be a constant.
    void OnCreated() override
    {
        m_tuning.Dist_HitMove = m_tuning.Dist_DeadMove = 0;
        m_tuning.Dist_FindTarget = nDist_FindGarget;
        m_tuning.Attack_fEndWait_Min = fAttackWait_Min;
        m_tuning.Attack_fEndWait_Max = fAttackWait_Max;
        m_tuning.Dist_nEnterQuitFight = nDist_FindTarget;
    }
    const sBehaviorTuning& Tuning() const override { return m_tuning; }

private:
    sBehaviorTuning m_tuning;
};

class CMonsterRoot_ZhiZhuChao : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Attack, QuitFight, Dead };

    void Active() override
    {
        CMonsterRoot::Active();
        for (int32_t i = 0; i < Data().nMaXNum_SmallSpider; ++i)
            Fill();
    }
    void OnHit(const sFightData& data) override
    {
        CMonsterRoot::OnHit(data);
        for (int32_t i = 0; i < Data().nOnHitNum_SmallSpider; ++i)
            CreateSmallSpider();
    }
    // One more, if it misses one.
    void Fill()
    {
        if (m_brood.Count() < Data().nMaXNum_SmallSpider && !GetMonster()->IsDead())
            CreateSmallSpider();
    }

protected:
    void CreateFSMState(CMachine& machine) override;

private:
    const CMonsterBehaviorData_ZhiZhuChao& Data() const
    {
        return static_cast<const CMonsterBehaviorData_ZhiZhuChao&>(GetBehaviorData());
    }
    void CreateSmallSpider() { m_brood.Add(Data().nConfigID_SmallSpider, Data().szPrefabName, *this); }

    CBrood m_brood;
};

namespace {

class CMonsterState_Partrol_ZhiZhuChao : public CMonsterState_Partrol_TargetDistLOS {
    void StartPartrol() override { m_pOwner->PlayIdle(); }
    bool CheckSceneGrid() override { return false; }
};
class CMonsterState_Attack_ZhiZhuChao : public CMonsterState_Act {
    void EnterAttackState() override
    {
        static_cast<CMonsterRoot_ZhiZhuChao*>(m_pOwner)->Fill();
        WaitForExitState();
    }
};
class CMonsterState_QuitFight_ZhiZhuChao : public CMonsterState_QuitFight {
    void OnActive() override
    {
        m_pOwner->GetFightPart()->RemoveCurTarget();
        GoToExitState();
    }
};

} // namespace

void CMonsterRoot_ZhiZhuChao::CreateFSMState(CMachine& machine)
{
    machine.FromAny<CTransition_AnyState_Dead>(Dead);
    machine.AddState<CMonsterState_Partrol_ZhiZhuChao>(Partrol)
        .To<CTransition_RealTime_DistToTargetLOS>(Attack, 0.3f, ToWorld(Data().nDist_FindGarget), eCompareType::Less)
        .To<CTransition_Event_OnHit>(Attack)
        .To<CTransition_RealTime_DistToTarget>(QuitFight, 0.3f, ToWorld(Data().nDist_FindTarget),
                                               eCompareType::Greater);
    machine.AddState<CMonsterState_Attack_ZhiZhuChao>(Attack, Partrol);
    machine.AddState<CMonsterState_QuitFight_ZhiZhuChao>(QuitFight, Partrol);
    machine.AddState<CMonsterState_Dead>(Dead, Partrol);
}

using D = CMonsterBehaviorData_ZhiZhuChao;
static const engine::Registered<D> s_data("nConfigID_SmallSpider", &D::nConfigID_SmallSpider, "szPrefabName",
                                          &D::szPrefabName, "nMaXNum_SmallSpider", &D::nMaXNum_SmallSpider,
                                          "nOnHitNum_SmallSpider", &D::nOnHitNum_SmallSpider, "nDist_FindGarget",
                                          &D::nDist_FindGarget, "fAttackWait_Min", &D::fAttackWait_Min,
                                          "fAttackWait_Max", &D::fAttackWait_Max, "nDist_FindTarget",
                                          &D::nDist_FindTarget);
static const Known<CMonsterRoot_ZhiZhuChao> s_root;
