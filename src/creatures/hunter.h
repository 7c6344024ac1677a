#pragma once

#include "ai/dead_state.h"
#include "ai/machine.h"
#include "ai/partrol_state.h"
#include "ai/seek_state.h"
#include "ai/transitions.h"
#include "ai/warning_state.h"
#include "creatures/known.h"

// What hunters are made of. A species takes this and says what is different:
//
//   struct sSangshi1 : sHunter {
//       using Attack = CMonsterState_AttackFrontSector_Sangshi1;
//       static constexpr float fSight = 0.2f;
//   };
//   struct CMonsterRoot_Sangshi1 : CHunterRoot<sSangshi1> {};
struct sHunter {
    using Base = CMonsterRoot;
    using Partrol = CMonsterState_Partrol_TargetDistLOS;
    using Warning = void; // threatens whom it sees before it hunts him
    using Seek = CMonsterState_Seek;
    using Follow = void; // keeps its distance for a while after a strike
    using QuitFight = CMonsterState_QuitFight;

    static constexpr float fSight =
        0.5f; // it looks so often for whom it could hunt; 0: it waits for a blow, or for its group
    static constexpr bool bSeesThroughWalls = false;
    static constexpr float fLeash =
        0.5f; // and so often whether it is too far from home; 0: a while without blows ends it
    static constexpr bool bGroup = true;       // it comes to help,
    static constexpr bool bAvenges = false;    // and hunts whom it sees once one of its group is dead
    static constexpr float fWarningEnd = 0.1f; // it looks so often whether he has gone
    static constexpr bool bHushed = false;     // their states are numbered in another order
};

// Half of all creatures: they walk about, hunt whom they see and who hits them, strike, and go home when they were led too far.
template <class S>
class CHunterRoot : public S::Base {
    static constexpr bool bWarns = !std::is_void_v<typename S::Warning>;
    static constexpr bool bFollows = !std::is_void_v<typename S::Follow>;

public:
    enum eMonsterFSMState {
        Partrol = 0,
        QuitFight = S::bHushed ? 3 : 1,
        Warning = 2,
        Seek = S::bHushed ? 1 : 2 + bWarns,
        Attack = Seek + 1,
        Follow = Attack + 1,
        Dead = S::bHushed ? 4 : Attack + bFollows + 1,
    };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        using Sight = std::conditional_t<S::bSeesThroughWalls, CTransition_RealTime_DistToTarget,
                                         CTransition_RealTime_DistToTargetLOS>;
        const sBehaviorTuning& tuning = this->GetBehaviorData().Tuning();
        const float fFindDist = ToWorld(tuning.Dist_FindTarget);
        const float fSeekDist = ToWorld(tuning.Dist_nEnterSeek);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);

        auto partrol = machine.AddState<typename S::Partrol>(Partrol);
        if constexpr (bWarns)
            partrol.template To<Sight>(Warning, S::fSight, fFindDist, eCompareType::Less);
        else if constexpr (S::fSight > 0)
            partrol.template To<Sight>(Seek, S::fSight, fSeekDist, eCompareType::Less);
        partrol.template To<CTransition_Event_OnHit>(Seek);
        if constexpr (S::bGroup)
            partrol.template To<CTransition_Event_GroupAttack>(Seek);
        if constexpr (S::bAvenges)
            partrol.template To<CTransition_GroupAttack_DistToTarget_NotAllAlive>(Seek, 0.4f, fSeekDist,
                                                                                  eCompareType::LessOrEqual);
        if constexpr (bWarns)
            machine.AddState<typename S::Warning>(Warning)
                .Heeded(Seek, 0.1f, QuitFight, S::fWarningEnd, tuning)
                .template To<CTransition_Event_GroupAttack>(Seek);

        auto seek = machine.AddState<typename S::Seek>(Seek, Attack);
        if constexpr (S::fLeash > 0)
            seek.Leashed(QuitFight, S::fLeash, tuning.Dist_nEnterQuitFight);
        else
            seek.template To<CTransition_Mix_TimeQuitFight>(QuitFight, tuning.QuitFight_fNeedTime);

        machine.AddState<typename S::Attack>(Attack, bFollows ? Follow : Seek);
        if constexpr (bFollows)
            machine.AddState<typename S::Follow>(Follow, Seek);
        machine.AddState<typename S::QuitFight>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};
