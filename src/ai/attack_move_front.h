#pragma once

#include "ai/attack_base.h"

// It aims along a strip of ground, then runs all of it, or up to a wall, and hits everybody whom it touches, each once.
class CMonsterState_AttackMoveFront : public CMonsterState_AttackOf<sBehaviorTuning::sMoveFront> {
public:
    using CMonsterState_AttackOf::CMonsterState_AttackOf;

protected:
    const sBehaviorTuning::sMoveFront& OfSpecies() const override { return Tuning().Attack_MoveFront; }

    void EnterAttackState() override;
    void ShowRangeATK() override;
    void OnAim() override;
    void OnStartAttack() override;
    void OnDashEnd() override;
    void OnShutDown() override;

    // It has run into these.
    virtual void ExAttack(const CFightUnit::Targets& listTarget);

private:
    // Where its run will end, and how far that is from here to its nose: the ground warns of no more.
    glm::vec2 GetEnd() const;
    float GetLength() const;
    void TweenUpdate();

    CFightUnit::Targets m_listEnemy; // whom it may still hit
    engine::Token m_sweep;
};

// Its run ends with the first whom it hits.
class CMonsterState_AttackMoveFrontHit : public CMonsterState_AttackMoveFront {
public:
    using CMonsterState_AttackMoveFront::CMonsterState_AttackMoveFront;

protected:
    void ExAttack(const CFightUnit::Targets& listTarget) override;
};
