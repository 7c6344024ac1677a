#include "ai/attack_move_front.h"
#include "ai/attack_sector_front.h"
#include "creatures/boss.h"
#include "creatures/hunter.h"

// The foreman of Number Nine, with his axe. Nothing pushes him; every now and then he comes at a run.

namespace {

constexpr sBehaviorTuning ZOMBIE_FUTOU = Like(CHARGING_BOSS, [](sBehaviorTuning& t) { t.Dist_nEnterQuitFight = 1800; });

} // namespace

struct CMonsterBehaviorData_ZombieFutou : CBehaviorDataOf<ZOMBIE_FUTOU> {
    static constexpr float Attack_MoveFront_fTimeCount = 10;
    static constexpr int32_t Attack_MoveFront_StartDist = 225;
};

struct CMonsterState_Seek_ZombieFutou : CMonsterState_Seek {};
struct CMonsterState_AttackFrontSector_ZombieFutou : CMonsterState_AttackSectorFront {};
struct CMonsterState_AttackMoveFront_ZombieFutou : CMonsterState_AttackMoveFront {
    using CMonsterState_AttackMoveFront::CMonsterState_AttackMoveFront;
};
struct CMonsterState_QuitFight_ZombieFutou : CMonsterState_QuitFight_AddHpToMax {};

// It is time again, and he is near enough.
class CTransition_ZombieFutou_Seek_Attack2 : public CTransitionBase_TimeCount {
public:
    CTransition_ZombieFutou_Seek_Attack2(float fSubTime, float fNeedTime, float fDist)
        : CTransitionBase_TimeCount(fSubTime, fNeedTime), m_fDist(fDist)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override
    {
        const engine::Object* pTarget = Owner().GetCurTarget();
        return CTransitionBase_TimeCount::CheckAchieve(pData) && pTarget &&
               glm::distance(pTarget->Position(), Owner().GetObject().Position()) <= m_fDist;
    }

private:
    const float m_fDist;
};

class CMonsterRoot_ZombieFutou : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, QuitFight, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Data = CMonsterBehaviorData_ZombieFutou;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<CTransition_RealTime_DistToTargetLOS>(Seek, 0.2f, ToWorld(ZOMBIE_FUTOU.Dist_nEnterSeek),
                                                      eCompareType::Less)
            .To<CTransition_Event_OnHit>(Seek);
        machine.AddState<CMonsterState_Seek_ZombieFutou>(Seek, Attack_1)
            .Leashed(QuitFight, 0.2f, ZOMBIE_FUTOU.Dist_nEnterQuitFight)
            .To<CTransition_ZombieFutou_Seek_Attack2>(Attack_2, 0.3f, Data::Attack_MoveFront_fTimeCount,
                                                      ToWorld(Data::Attack_MoveFront_StartDist));
        machine.AddState<CMonsterState_AttackFrontSector_ZombieFutou>(Attack_1, Seek);
        machine.AddState<CMonsterState_AttackMoveFront_ZombieFutou>(Attack_2, Seek, 2);
        machine.AddState<CMonsterState_QuitFight_ZombieFutou>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_ZombieFutou, CMonsterRoot_ZombieFutou> s_known;
