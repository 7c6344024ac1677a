#pragma once

#include "ai/monster_state.h"
#include "ai/partrol_behavior.h"

// At peace: it stands, or walks about, as its mark in the place says. Far from the player it sleeps.
class CMonsterState_Partrol : public CMonsterState_Movement {
public:
    // --- For its behaviour

    const sPartrolData& Partrol() const { return GetBehaviorData().partrol; }
    engine::Object& Root() const { return *transform; }
    virtual void WalkTo(glm::vec2 v2Point);
    using CMonsterStateBase::StartRoutine;
    // Whether it walks on from a way point by itself.
    virtual bool AutoGoToNextPoint() { return true; }

protected:
    void OnCreate() override;
    void OnActive() override;
    void OnShutDown() override;
    void OnDestinationReached(bool bArrived) override;
    virtual void StartPartrol();
    // Now and then it says something to itself or to its friends.
    virtual void SmallTalk();
    // Falls asleep where the player can't see it.
    virtual bool CheckSceneGrid();

private:
    void OnSleep();
    void OnWakeUp();
    void LeaveGrid();

    std::unique_ptr<CPartrolBehavior> m_pPartolBehavior;
    std::optional<glm::ivec2> m_v2Grid; // where it sleeps
    double m_fNextTalk = 0;
};

class CMonsterState_Partrol_NoSceneGrid : public CMonsterState_Partrol {
protected:
    bool CheckSceneGrid() override { return false; }
};

// Looks out for those whom its side hates. It only takes up the target; what then happens, the transitions say.
class CMonsterState_Partrol_TargetDist : public CMonsterState_Partrol {
protected:
    void OnActive() override;
    virtual void SeekTarget() { LookForTarget(false); }
};

// The same, but it notices nobody behind a wall.
class CMonsterState_Partrol_TargetDistLOS : public CMonsterState_Partrol_TargetDist {
protected:
    void SeekTarget() override { LookForTarget(true); }
};

// The same, and it heals meanwhile.
class CMonsterState_Partrol_TargetDistLOS_AddHP : public CMonsterState_Partrol_TargetDistLOS {
protected:
    void OnActive() override;

private:
    void AddHPByCycle();
};
