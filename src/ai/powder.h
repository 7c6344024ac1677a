#pragma once

#include "combat/monster_shell.h"

class CMonsterRoot;

// What somebody leaves who was full of powder: it warns, and goes off as one of his attacks would hit.
//
// It is lit by the death itself, not by the body: that is seen again whenever somebody comes back.
class CFlyObj_Powder : public CFlyObj_PenhuoguaiShell {
public:
    // Nothing if he has none.
    static void Light(const CMonsterRoot& dead);

private:
    void OnAchieveEndPos() override { PrepareAttack(); }
    bool ShakesPicture() const override { return true; }
};
