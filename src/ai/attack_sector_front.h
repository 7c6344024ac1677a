#pragma once

#include "ai/attack_base.h"

// A blow at everybody in a fan in front of it.
class CMonsterState_AttackSectorFront : public CMonsterState_AttackBase {
protected:
    // Species with more than one such attack bring the numbers of each.
    virtual const sBehaviorTuning::sFrontSector& Sector() const { return Tuning().Attack_FrontSector; }

    float GetChargeTime() const override { return Sector().fChargeTime; }
    float GetDoTime() const override { return Sector().fDoTime; }
    const BuffChances& GetAttackBuffs() const override { return Sector().arrayBuff; }

    void ShowRangeATK() override;
    void OnAttackEventCallback() override;
};

// A flame or a spray: the fan hits again and again for a while, and the clip after it hits nobody.
class CMonsterState_AttackSectorFrontKeep : public CMonsterState_AttackSectorFront {
protected:
    const sBehaviorTuning::sFrontSector& Sector() const override { return Tuning().Attack_FrontSectorKeep; }

    void OnStartAttack() override;
    void OnAttackEventCallback() override {}
    void OnShutDown() override;

private:
    void ExAttack() { CMonsterState_AttackSectorFront::OnAttackEventCallback(); }
    void OnKeepEnd();

    engine::Token m_strikes;
};
