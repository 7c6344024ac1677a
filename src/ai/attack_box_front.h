#pragma once

#include "ai/attack_base.h"

// A bite or a thrust: everybody in a strip in front of it.
class CMonsterState_AttackBoxFront : public CMonsterState_AttackBase {
protected:
    float GetChargeTime() const override { return Tuning().Attack_FrontBox.fChargeTime; }
    float GetDoTime() const override { return Tuning().Attack_FrontBox.fDoTime; }
    const BuffChances& GetAttackBuffs() const override { return Tuning().Attack_FrontBox.arrayBuff; }

    void ShowRangeATK() override;
    void OnAttackEventCallback() override;
};
