#pragma once

#include "ai/monster_root.h"
#include "ai/transitions.h"

// Writes a creature's machine as one reads it: each state with the one that follows it by itself, and below it what takes the
// creature out of it, in the order in which that is tried. The first state is where it begins.
//
//   void CMonsterRoot_Penhuoguai::CreateFSMState(CMachine& machine)
//   {
//       machine.FromAny<CTransition_AnyState_Dead>(Dead);
//       machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol).Provoked(Seek, 0.2f, PENHUOGUAI.Dist_nEnterSeek);
//       machine.AddState<CMonsterState_Seek_Warning>(Seek, Attack_1)
//           .Leashed(QuitFight, 0.2f, PENHUOGUAI.Dist_nEnterQuitFight)
//           .To<CTransitionBase_TimeCount>(Attack_2, 0.2f, CMonsterBehaviorData_Penhuoguai::Attack_Shoot_EnterTime);
//       machine.AddState<CMonsterState_AttackSectorFrontKeep>(Attack_1, Seek);
//       ...
//   }
//
// What follows the ids goes to the constructor.
class CMachine {
public:
    explicit CMachine(CMonsterRoot& root) : m_root(root) {}
    // The log hears of every exit to a state that the machine doesn't have.
    ~CMachine();

    class CExits {
    public:
        CExits(CMachine& machine, CMonsterStateBase& state) : m_machine(machine), m_state(state) {}

        template <class Transition, class... Args>
        CExits& To(int32_t nTargetStateID, Args... args)
        {
            m_state.AddTransition(m_machine.Make<Transition>(nTargetStateID, args...));
            return *this;
        }
        // For whom it sees so near, looking every fSubTime seconds, for who hits it, and for whom its group fights.
        CExits& Provoked(int32_t nTargetStateID, float fSubTime, int32_t nDist)
        {
            return To<CTransition_RealTime_DistToTargetLOS>(nTargetStateID, fSubTime, ToWorld(nDist),
                                                            eCompareType::Less)
                .To<CTransition_Event_OnHit>(nTargetStateID)
                .To<CTransition_Event_GroupAttack>(nTargetStateID);
        }
        // While it threatens: it hunts whoever comes nearer or hits it, and lets go whoever leaves.
        CExits& Heeded(int32_t nSeekStateID, float fSeekSubTime, int32_t nLeaveStateID, float fLeaveSubTime,
                       const sBehaviorTuning& tuning)
        {
            return To<CTransition_RealTime_DistToTarget>(nSeekStateID, fSeekSubTime, ToWorld(tuning.Dist_nEnterSeek),
                                                         eCompareType::LessOrEqual)
                .To<CTransition_Event_OnHit>(nSeekStateID)
                .To<CTransition_RealTime_DistToTarget>(nLeaveStateID, fLeaveSubTime, ToWorld(tuning.Dist_FindTarget),
                                                       eCompareType::Greater);
        }
        // When it was led too far from home.
        CExits& Leashed(int32_t nTargetStateID, float fSubTime, int32_t nDist)
        {
            return To<CTransition_RealTime_DistToLastPartrolPos>(nTargetStateID, fSubTime, ToWorld(nDist),
                                                                 eCompareType::Greater);
        }

    private:
        CMachine& m_machine;
        CMonsterStateBase& m_state;
    };

    template <class State, class... Args>
    CExits AddState(int32_t nStateID, int32_t nExitStateID = CMonsterStateBase::NO_EXIT, Args... args)
    {
        if (nExitStateID != CMonsterStateBase::NO_EXIT)
            m_listTarget.push_back(nExitStateID);
        return {*this, m_root.AddState(nStateID, nExitStateID, std::make_unique<State>(args...))};
    }

    // Out of every state, that of the dead too.
    template <class Transition, class... Args>
    void FromAny(int32_t nTargetStateID, Args... args)
    {
        m_root.AddAnyStateTransition(Make<Transition>(nTargetStateID, args...));
    }

private:
    template <class Transition, class... Args>
    std::unique_ptr<CTransitionBase> Make(int32_t nTargetStateID, Args... args)
    {
        m_listTarget.push_back(nTargetStateID);
        auto pTransition = std::make_unique<Transition>(args...);
        pTransition->Create(m_root, nTargetStateID);
        return pTransition;
    }

    CMonsterRoot& m_root;
    std::vector<int32_t> m_listTarget;
};
