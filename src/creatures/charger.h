#pragma once

#include "ai/attack_move_front.h"
#include "ai/flee.h"
#include "creatures/hunter.h"

// Who wants to be left alone: boars, rhinoceroses, an armadillo, unserved guests. Whoever hits one sees it run off, and then
// come back, faster.
template <class AttackState, class SeekState = CMonsterState_Seek, class PartrolState = CMonsterState_Partrol>
class CChargerRoot : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Flee, QuitFight, Seek, Attack, Dead };

    // The active ones don't wait for the first blow.
    explicit CChargerRoot(bool bActive = false) : m_bActive(bActive) {}

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        auto partrol = machine.AddState<PartrolState>(Partrol);
        if (m_bActive)
            partrol.template To<CTransition_RealTime_DistToTargetLOS>(Seek, 0.5f, ToWorld(tuning.Dist_nEnterSeek),
                                                                      eCompareType::Less);
        partrol.template To<CTransition_Event_OnHit>(Flee).template To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_FleeFarAwayOnce>(Flee, Seek);
        machine.AddState<SeekState>(Seek, Attack)
            .template To<CTransition_Mix_TimeQuitFight>(QuitFight, tuning.QuitFight_fNeedTime);
        machine.AddState<AttackState>(Attack, Seek);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }

private:
    const bool m_bActive;
};

struct CMonsterState_AttackMoveFront_YeNiu : CMonsterState_AttackMoveFront {};

struct CActiveChargerRoot : CChargerRoot<CMonsterState_AttackMoveFront_YeNiu, CMonsterState_Seek_Wildboar,
                                         CMonsterState_Partrol_TargetDistLOS> {
    CActiveChargerRoot() : CChargerRoot(true) {}
};

// Those who never run off first.
struct sChargingHunter : sHunter {
    using Seek = CMonsterState_Seek_Warning;
    using Attack = CMonsterState_AttackMoveFront;
    static constexpr float fLeash = 0;
};
