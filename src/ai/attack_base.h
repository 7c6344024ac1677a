#pragma once

#include "ai/monster_state.h"
#include "character/monster_animation.h"
#include "combat/com_indicator.h"
#include "combat/fight_unit.h"
#include "engine/tween/tween_to.h"

// One attack on whom the monster hunts, or a few in a row. It turns to him, shows on the ground what it is about to hit, and draws
// back; then it strikes, and the blow counts when its clip says so. After that it strikes again, goes after him again, or rests
// a moment first. Without anybody to strike it is over at once.
//
// The kinds of attack say how long it takes and what is hit; species bring their numbers.
class CMonsterState_AttackBase : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnShutDown() override;

    // Which of the monster's three attacks it is: that decides the damage and the clips.
    int32_t m_nAttackIndex = 1;

    virtual float GetChargeTime() const = 0;
    virtual float GetDoTime() const = 0;
    virtual const BuffChances& GetAttackBuffs() const = 0;

    // What comes after a strike; see sBehaviorTuning.
    struct sEndRule {
        int32_t nComboPercent;
        int32_t nComboMaxCount;
        int32_t nSeekAgainPercent;
        float fEndWait_Min;
        float fEndWait_Max;
    };
    virtual sEndRule GetEndRule() const;

    virtual void EnterAttackState();
    // For so long; then it starts.
    void DrawBack();
    virtual void ShowRangeATK() {}
    virtual void OnStartAttack() { PlayAttack(); }
    virtual void OnAttackEventCallback() {}
    virtual void OnAttackEndCallback() {}
    virtual void WaitForExitState();
    virtual void SeekAgain() { GoToExitState(); }

    // The way to the blow, and the blow itself, which tells when it hits and when it is over.
    void PlayFly(float fSpeed);
    void PlayAttack();

    // While it draws back, and until the blow has come. The data say what is hit; where it stands and how long it takes is known.
    void ShowIndicator(sComIndicatorData data);
    // Everybody there whom the monster hates and can see.
    void Strike(const FightUnitShape& shape) const;
    CFightUnit MakeFightUnit(const FightUnitShape& shape) const { return {Position(), MakeFightData(), shape}; }
    sFightData MakeFightData() const;

    // From now on it turns with its target, until m_aim ends.
    virtual void Aim() { m_aim = EachFrame(*this, &CMonsterState_AttackBase::OnAim); }
    virtual void OnAim() { LookAtTarget(); }

    // Runs there in a straight line, past everybody; then OnDashEnd() is called.
    void DashTo(glm::vec2 v2Pos, float fSpeed);
    virtual void OnDashEnd() { PlayAttack(); }
    void StopDash();

    engine::Ref<CComIndicatorBase> m_pCurIndicator; // goes by itself, or with the attack
    engine::Token m_aim;

private:
    void StartAttack();
    void AttackEndCallback();
    float GetTimeToHit() const;
    void SetSolid(bool bSolid) const;

    int32_t m_nCurComboCount = 1;
    engine::TweenHandle m_dash;
};
