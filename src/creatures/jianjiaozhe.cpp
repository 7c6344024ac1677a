#include "creatures/boss.h"
#include "creatures/call.h"
#include "creatures/hunter.h"
#include "engine/app/time.h"

// The Crier. He never touches anybody. He rings, and two come; he keeps his distance, and rings again.

namespace {

constexpr sBehaviorTuning JIANJIAOZHE = Like(CALLING_BOSS, [](sBehaviorTuning& t) {
    t.Dist_HitMove = t.Dist_DeadMove = 10;
    t.Follow_fTime_Min = t.Follow_fTime_Max = 15;
    t.Dist_nEnterQuitFight = 1500;
});

} // namespace

struct CMonsterBehaviorData_Jianjiaozhe : CCallerDataOf<JIANJIAOZHE> {};

namespace {

// They come with the stroke of his bell.
class CMonsterState_Call_Jianjiaozhe : public CMonsterState_Call {
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        m_pOwner->PlayAnim(eMonsterAnimationState::Call, 1, {*this, &CMonsterState_Call_Jianjiaozhe::CreateMonster},
                           {*this, &CMonsterState_Call_Jianjiaozhe::GoToExitState});
    }
};

class CMonsterState_Follow_Jianjiaozhe : public CMonsterState_Follow_Caller {
    void OnActive() override
    {
        CMonsterState_Follow_Caller::OnActive();
        if (m_pOwner->GetFightTime() == 0) {
            m_pOwner->SetFightTime(engine::time::Now());
            m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning);
        }
        if (TickTransitions())
            return;
        CFightPart_Monster& fight = *m_pOwner->GetFightPart();
        fight.FireGroupAttackEvent();
        fight.SetAttackingTarget(fight.GetCurTarget());
    }
    // Gives up when his target is out of earshot and out of sight: for whoever has gone he would ring for ever.
    void GoToExitState() override
    {
        const engine::Object* pTarget = m_pOwner->GetCurTarget();
        const float fEarshot = 2 * ToWorld(Tuning().Dist_FindTarget);
        if (pTarget && (glm::distance(pTarget->Position(), Position()) <= fEarshot ||
                        Wayfen2D::current().CheckLOS(Position(), pTarget->Position())))
            CMonsterState_Follow_Caller::GoToExitState();
        else
            m_pOwner->GiveUp();
    }
};

} // namespace

class CMonsterRoot_Jianjiaozhe : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, FirstCall, Call, Follow, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(FirstCall, 0.2f,
                                                                                JIANJIAOZHE.Dist_nEnterSeek);
        machine.AddState<CMonsterState_Call_Jianjiaozhe>(FirstCall, Follow);
        machine.AddState<CMonsterState_Call_Jianjiaozhe>(Call, Follow);
        machine.AddState<CMonsterState_Follow_Jianjiaozhe>(Follow, Call)
            .Leashed(QuitFight, 1, JIANJIAOZHE.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const engine::Registered<CMonsterBehaviorData_Jianjiaozhe, CMonsterBehaviorData_Caller> s_data;
static const Known<CMonsterRoot_Jianjiaozhe> s_root;
