#pragma once

#include "ai/head_talk_gap.h"
#include "ai/monster_state.h"
#include "character/monster_animation.h"
#include "combat/com_indicator.h"
#include "combat/fight_unit.h"
#include "engine/tween/tween_to.h"

// One attack on whom the monster hunts, or a few in a row. It turns to him, shows on the ground what it is about to hit, and draws
// back; then it strikes, and the blow counts when its clip says so. After that it strikes again, goes after him again, or rests
// a moment first. Without anybody to strike it is over at once.
//
// The kinds of attack say what is hit; species bring their numbers.
class CMonsterState_AttackBase : public CMonsterState_Movement {
public:
    // Which of the monster's three attacks it is decides the damage and the clips. Without a rule its species' own holds.
    explicit CMonsterState_AttackBase(int32_t nAttackIndex = 1, std::optional<sEndRule> endRule = {})
        : m_nAttackIndex(nAttackIndex), m_endRule(endRule)
    {}

protected:
    void OnActive() override;
    void OnShutDown() override;

    virtual float GetChargeTime() const = 0;
    virtual float GetDoTime() const = 0;
    virtual const BuffChances& GetAttackBuffs() const = 0;

    virtual void EnterAttackState();
    // Some shout while they fight, in turn: at the first attack, and then at every third. CShoutingAttack waits for nobody's turn.
    virtual void Shout();
    // For so long; then it starts.
    void DrawBack();
    virtual void ShowRangeATK() {}
    // With its sound.
    void StartAttack();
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

    // Runs there in a straight line, and pushes whoever stands in its way; then OnDashEnd() is called.
    void DashTo(glm::vec2 v2Pos, float fSpeed);
    virtual void OnDashEnd() { PlayAttack(); }
    void StopDash() { m_dash.Kill(); }

    engine::Ref<CComIndicatorBase> m_pCurIndicator; // goes by itself, or with the attack
    engine::Token m_aim;

private:
    void AttackEndCallback();
    sEndRule GetEndRule() const;
    float GetTimeToHit() const;

    const int32_t m_nAttackIndex;
    const std::optional<sEndRule> m_endRule;
    int32_t m_nCurComboCount = 1;
    CHeadTalkGap m_shout{3, 1};
    engine::TweenHandle m_dash;
};

// One kind of attack, with the numbers that the species has for it; or with its own, since some strike in one way twice:
//
//   machine.AddState<CMonsterState_AttackShoot>(Attack_1, Follow);
//   machine.AddState<CMonsterState_AttackShoot>(Attack_2, Follow, 2, BURNING_ARROW, AFTER_ARROW);
template <class Numbers>
class CMonsterState_AttackOf : public CMonsterState_AttackBase {
public:
    using CMonsterState_AttackBase::CMonsterState_AttackBase;
    CMonsterState_AttackOf(int32_t nAttackIndex, const Numbers& own, std::optional<sEndRule> endRule = {})
        : CMonsterState_AttackBase(nAttackIndex, endRule), m_own(own)
    {}

protected:
    virtual const Numbers& OfSpecies() const = 0;
    const Numbers& My() const { return m_own ? *m_own : OfSpecies(); }

    float GetChargeTime() const override { return My().fChargeTime; }
    float GetDoTime() const override { return My().fDoTime; }
    const BuffChances& GetAttackBuffs() const override { return My().arrayBuff; }

private:
    const std::optional<Numbers> m_own;
};

// It draws back as for a blow, and then does something else: lays, throws, lets out.
class CMonsterState_Act : public CMonsterState_AttackOf<sAct> {
public:
    using CMonsterState_AttackOf::CMonsterState_AttackOf;

protected:
    const sAct& OfSpecies() const override
    {
        static constexpr sAct AT_ONCE;
        return AT_ONCE;
    }
};

// A flame or a spray: its blow comes again and again for a while, and the clip after it hits nobody.
template <class Attack>
class CMonsterState_Spray : public Attack {
public:
    using Attack::Attack;

protected:
    void OnStartAttack() override
    {
        this->m_aim.End();
        this->PlayFly(1);
        m_strikes = Every(this->My().fGapTime, *this, &CMonsterState_Spray::ExAttack);
        this->m_listening += After(this->My().fKeepTime, *this, &CMonsterState_Spray::OnKeepEnd);
    }
    void OnAttackEventCallback() override {}
    void OnShutDown() override
    {
        m_strikes.End();
        Attack::OnShutDown();
    }

private:
    void ExAttack() { Attack::OnAttackEventCallback(); }
    void OnKeepEnd()
    {
        m_strikes.End();
        this->PlayAttack();
    }

    engine::Token m_strikes;
};
