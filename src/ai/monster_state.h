#pragma once

#include "ai/behavior_data.h"
#include "ai/transition.h"
#include "core/space/wayfen_agent.h"
#include "engine/object/routine.h"

#include <memory>
#include <vector>

// What a monster is doing: walking about, hunting, striking, lying dead. Its root makes one object for each of them and runs
// one at a time. It leaves through a transition, or by itself, when its work is done, to its exit state.
//
// What a state subscribes to belongs into m_listening: that ends when the state does. Whoever calls something that may take
// the monster elsewhere (a tick of the transitions, the end of a walk, a blow) looks at IsCurrent() before going on.
class CMonsterStateBase : public engine::Tracked {
public:
    static constexpr int32_t NO_EXIT = -1;

    void Create(CMonsterRoot& owner, int32_t nStateID, int32_t nExitStateID);
    void AddTransition(std::unique_ptr<CTransitionBase> pTransition);
    void Release();

    int32_t GetStateID() const { return m_nStateID; }
    int32_t GetExitStateID() const { return m_nExitStateID; }

    // For the root. Broken off, another state takes its place; shut down, it left by itself or the whole monster stops.
    void Active();
    void BreakOff();
    void ShutDown();

    virtual void GoToExitState();
    // The exit state waits until the root is active again.
    void GoToExitStateWithoutActive();
    // Looks at its transitions in their order, until one goes.
    bool TickTransitions();

    // Whether blows reach the monster now.
    virtual bool CanReceiveDamage() const { return true; }

protected:
    virtual void OnCreate() {}
    virtual void OnRelease() {}
    virtual void OnActive() = 0;
    virtual void OnBreakOff() { OnShutDown(); }
    virtual void OnShutDown() {}

    bool IsCurrent() const;
    // A routine that ends at the latest when the root stops.
    void StartRoutine(engine::Routine routine);
    void StopAllRoutines();
    CMonsterBehaviorData& GetBehaviorData() const;
    const sBehaviorTuning& Tuning() const { return GetBehaviorData().Tuning(); }

    CMonsterRoot* m_pOwner = nullptr;
    CTokens m_listening;

private:
    void Stop();

    int32_t m_nStateID = 0;
    int32_t m_nExitStateID = NO_EXIT;
    std::vector<std::unique_ptr<CTransitionBase>> m_listTransition;
};

// A state of somebody who can move.
class CMonsterState_Movement : public CMonsterStateBase {
protected:
    void OnCreate() override;
    void OnActive() override { destinationReached = false; }
    void OnShutDown() override { StopDestination(); }

    using sAgentData = WayfenAgent::sAgentData;
    using eMoveType = sAgentData::eMoveType;

    // Both call OnDestinationReached() at the end, unless the request brings a callback of its own.
    bool SetDestination(sAgentData data);
    bool SetDestination(sAgentData data, engine::Path path);
    void StopDestination() { m_wayfenAgent->Stop(); }
    bool HasArrived() const { return destinationReached; }
    // False when there was no way. It may be heard late: after the state has ended nobody is told.
    virtual void OnDestinationReached(bool /*bArrived*/) { destinationReached = true; }

    glm::vec2 Position() const { return transform->Position(); }
    glm::vec2 Facing() const { return transform->WorldMatrix().x; }
    void LookAtTarget();
    // Makes sure that it has somebody to fight, if somebody is there, and looks at the transitions then.
    void LookForTarget(bool bMustSee);

    engine::Ref<WayfenAgent> m_wayfenAgent; // every root has one
    engine::Ref<engine::Object> transform;  // the root's object
    bool destinationReached = false;

private:
    sAgentData Heard(sAgentData data);
};
