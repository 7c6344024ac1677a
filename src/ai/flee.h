#pragma once

#include "ai/monster_state.h"
#include "engine/object/routine.h"

// The base of all ways to run away. By itself it stays where it is.
class CMonsterState_FleeBase : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnShutDown() override;

    virtual void StartFlee() { FleeTo(Target()); }
    virtual glm::vec2 Target() const { return Position(); }
    virtual int32_t GetFleeDistance() const { return Tuning().Flee_nDistance; }
    void FleeTo(glm::vec2 v2Pos);
    void FleeFromTarget();
    // Straight away from him, if nothing stands there. Else the first way of four that leads away from him and is free, and past
    // him when there is none. From nobody, any free way will do.
    engine::Routine FleeFrom(engine::Ref<engine::Object> pTarget);
};

// Runs to its flee point, which whoever placed it gave it.
class CMonsterState_FleePoint : public CMonsterState_FleeBase {
protected:
    glm::vec2 Target() const override;
};

// Runs from its target, and again whenever that comes near.
class CMonsterState_FleeFarAway : public CMonsterState_FleeBase {
protected:
    void StartFlee() override { FleeFromTarget(); }
    void OnDestinationReached(bool bArrived) override;
    void OnShutDown() override;

private:
    void OnTimer();

    engine::Token m_watch;
};

// Runs from its target once, and goes on to its exit state.
class CMonsterState_FleeFarAwayOnce : public CMonsterState_FleeBase {
protected:
    void StartFlee() override { FleeFromTarget(); }
    void OnDestinationReached(bool bArrived) override;
};

// The same without a target: any direction that is free will do.
class CMonsterState_FleeFarAwayOnce_NoTarget : public CMonsterState_FleeFarAwayOnce {
protected:
    void StartFlee() override { StartRoutine(FleeFrom(nullptr)); }
};
