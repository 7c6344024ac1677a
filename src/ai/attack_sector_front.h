#pragma once

#include "ai/attack_base.h"

// A blow at everybody in a fan in front of it.
class CMonsterState_AttackSectorFront : public CMonsterState_AttackOf<sBehaviorTuning::sFrontSector> {
public:
    using CMonsterState_AttackOf::CMonsterState_AttackOf;

protected:
    const sBehaviorTuning::sFrontSector& OfSpecies() const override { return Tuning().Attack_FrontSector; }

    void ShowRangeATK() override;
    void OnAttackEventCallback() override;
};

class CMonsterState_AttackSectorFrontKeep : public CMonsterState_Spray<CMonsterState_AttackSectorFront> {
public:
    using CMonsterState_Spray::CMonsterState_Spray;

protected:
    const sBehaviorTuning::sFrontSector& OfSpecies() const override { return Tuning().Attack_FrontSectorKeep; }
};
