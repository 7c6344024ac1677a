#pragma once

#include "ai/attack_base.h"

// It marks a spot, comes down on it, and hits everybody round it.
class CMonsterState_AttackCircle : public CMonsterState_AttackOf<sBehaviorTuning::sCircle> {
public:
    using CMonsterState_AttackOf::CMonsterState_AttackOf;

protected:
    virtual glm::vec2 ChooseSpot(glm::vec2 v2Target) const { return v2Target; }

    void EnterAttackState() override;
    void ShowRangeATK() override;
    void OnAttackEventCallback() override;

    glm::vec2 m_v2TargetPos{0, 0};
};

// It runs to a spot beside its target.
class CMonsterState_AttackMoveCircle : public CMonsterState_AttackCircle {
public:
    using CMonsterState_AttackCircle::CMonsterState_AttackCircle;

protected:
    const sBehaviorTuning::sCircle& OfSpecies() const override { return Tuning().Attack_MoveCircle; }

    glm::vec2 ChooseSpot(glm::vec2 v2Target) const override;
    void OnStartAttack() override;
};

// It is there at once: where its target stood when it drew back.
class CMonsterState_AttackFlyCircle : public CMonsterState_AttackCircle {
public:
    using CMonsterState_AttackCircle::CMonsterState_AttackCircle;

protected:
    const sBehaviorTuning::sCircle& OfSpecies() const override { return Tuning().Attack_FlyCircle; }

    void OnStartAttack() override;
};
