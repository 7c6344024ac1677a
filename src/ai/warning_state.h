#pragma once

#include "ai/monster_state.h"

// Comes near its target, threatens for a while, and then means it.
class CMonsterState_Warning : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnDestinationReached(bool bArrived) override;
    virtual void StartWarning();

private:
    void OnWarningEnd() { GoToExitState(); }
};

// Loses its temper: a shout, one clip long.
class CMonsterState_Warning_EnterCrazy : public CMonsterState_Movement {
protected:
    void OnActive() override;
};

// Gives up, forgets its enemy and runs home.
class CMonsterState_QuitFight : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnDestinationReached(bool bArrived) override;
    virtual void GoHome(glm::vec2 v2Home);
};

// The same, and it has all its health back when it gets there.
class CMonsterState_QuitFight_AddHpToMax : public CMonsterState_QuitFight {
protected:
    void OnDestinationReached(bool bArrived) override;
};
