#pragma once

#include "ai/attack_base.h"

// One bullet of that kind, from there, that way. The blow says whose it is, and what it does.
void FireAmmo(const sBehaviorTuning::sShoot& shoot, glm::vec2 v2Pos, glm::vec2 v2Dir, sFightData fightData);

// A shot. It takes aim, turning with its target all the while, and fires when its clip says so; nothing on the ground warns.
class CMonsterState_AttackShoot : public CMonsterState_AttackOf<sBehaviorTuning::sShoot> {
public:
    using CMonsterState_AttackOf::CMonsterState_AttackOf;

protected:
    const sBehaviorTuning::sShoot& OfSpecies() const override { return Tuning().Attack_Shoot; }

    void EnterAttackState() override;
    // Who has lost its target by now doesn't fire.
    void OnAttackEventCallback() override;

    // One bullet, as far astray as its species shoots.
    void Shoot() const;
};
