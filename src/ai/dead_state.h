#pragma once

#include "ai/monster_state.h"

// Falls, and lies there as long as there is something to find on it. Then the body goes.
class CMonsterState_Dead : public CMonsterState_Movement {
protected:
    void OnActive() override;

    virtual void OnDeadEndCallback();
    virtual void OnDestroyEndCallback();

private:
    void OnExecute(const eMSG::sUnit_DestroyDeadBody& destroy);
    void DestroyDeadBody();
};

// Curls up. Species say what that does for them.
class CMonsterState_Defense : public CMonsterState_Movement {
protected:
    void OnActive() override;
};

// It never strikes, so it forgets whom it hid from when it comes out. While it is held it still knows: it waits for him to go.
class CMonsterState_Defense_TortoiseWarm : public CMonsterState_Defense {
protected:
    void OnBreakOff() override;
};

class CMonsterState_Standby : public CMonsterState_Movement {
protected:
    void OnActive() override;
};
