#pragma once

#include "ai/monster_state.h"

// Keeps its distance from its target. As long as he is where it wants him, it stands and faces him; when he isn't, it walks; and
// when he is much too near, it runs. It goes on until a transition takes it elsewhere.
class CMonsterState_KeepDistance : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnShutDown() override;
    void OnDestinationReached(bool bArrived) override;

    virtual const sBehaviorTuning::sMoveSlow& MoveSlowValues() const = 0;
    virtual const sBehaviorTuning::sMoveFast& MoveFastValues() const = 0;
    // Whether it also goes after him.
    virtual bool IsFollowing() const = 0;

private:
    enum eMonsterBehavior { Null, Confrontation, MoveSlow, MoveFast }; // the later ones go first

    // A way to get back to the right distance. It begins when he is at fNear or nearer, or at fFar or farther.
    struct sMove {
        float fIdle;
        float fNear;
        float fFar;
        float fTolerance;  // so near to the right distance is near enough
        float fWidestTurn; // from the straight way back; beyond it lies the target
        eMoveType eType;
        bool bAlwaysRotate;
    };
    sMove GetMove(eMonsterBehavior eBehavior) const;

    void OnFrameCallback();
    void ThinkSlow() { Think(MoveSlow); }
    void ThinkFast() { Think(MoveFast); }
    void Think(eMonsterBehavior eBehavior);
    bool CanTrigger(eMonsterBehavior eBehavior) const;
    void SetCurBehavior(eMonsterBehavior eBehavior);
    void ChooseBehavior();
    void ExSolutionUntilBest();
    std::optional<glm::vec2> FindPlace(const sMove& move, glm::vec2 v2Target) const;
    bool CanGoTo(glm::vec2 v2Pos) const;
    float GetDistanceToTarget() const;

    eMonsterBehavior m_eCurBehaviour = Null;
};

// Keeps its distance between two attacks, as shooters do.
class CMonsterState_Follow : public CMonsterState_KeepDistance {
protected:
    const sBehaviorTuning::sMoveSlow& MoveSlowValues() const override { return Tuning().Follow_MoveSlow; }
    const sBehaviorTuning::sMoveFast& MoveFastValues() const override { return Tuning().Follow_MoveFast; }
    bool IsFollowing() const override { return true; }
};

// The same, with a word for him; and it attacks again after a while.
class CMonsterState_TimedFollow : public CMonsterState_Follow {
protected:
    void OnActive() override;
};

// Keeps away while it is weak, and goes after nobody.
class CMonsterState_FleeKeepDistance : public CMonsterState_KeepDistance {
protected:
    const sBehaviorTuning::sMoveSlow& MoveSlowValues() const override { return Tuning().FleeKeepDist_MoveSlow; }
    const sBehaviorTuning::sMoveFast& MoveFastValues() const override { return Tuning().FleeKeepDist_MoveFast; }
    bool IsFollowing() const override { return false; }
};
