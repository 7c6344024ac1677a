#pragma once

#include "ai/attack_base.h"

// A bite or a thrust: everybody in a strip in front of it.
class CMonsterState_AttackBoxFront : public CMonsterState_AttackOf<sBehaviorTuning::sFrontBox> {
public:
    using CMonsterState_AttackOf::CMonsterState_AttackOf;

protected:
    const sBehaviorTuning::sFrontBox& OfSpecies() const override { return Tuning().Attack_FrontBox; }

    void ShowRangeATK() override;
    void OnAttackEventCallback() override;
};
