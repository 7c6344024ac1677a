#pragma once

#include "character/audio_component.h"
#include "character/seldom.h"
#include "character/unit_root.h"
#include "engine/anim/animator.h"

// What a monster can be seen doing, by the names that its animator knows. _0, _1 and _2 belong to its first, second and
// third attack.
enum class eMonsterAnimationState : int32_t {
    Idle = 0,
    IdleFight = 1,
    Walk = 2,
    Run = 3,
    Attack_Prepare_0 = 4,
    Attack_Prepare_1 = 5,
    Attack_Prepare_2 = 6,
    Fly_0 = 7, // the way to the blow, if there is one
    Fly_1 = 8,
    Fly_2 = 9,
    Attack_0 = 10,
    Attack_1 = 11,
    Attack_2 = 12,
    Defense = 13,
    Dead = 14,
    DestroyBody = 15,
    Warning = 16,
    Call = 17,
    End = 18,
};

// Plays the clips of a monster, or of a thing that moves like one. Whoever begins a clip may hear of the moment in which it
// acts and of its end, unless something else begins before.
class CMonsterAnimation : public engine::Component {
public:
    // As a speed: the clip is over within a frame, and nobody hears a step or a fall of it.
    static constexpr float AT_ONCE = 100;

    void PlayAnim(eMonsterAnimationState eState, float fSpeed = 1, engine::Callback<void()> eventCallback = {},
                  engine::Callback<void()> endCallback = {});
    // It winces, whatever it does. A blow has weight: first the picture stands still for so many seconds.
    static constexpr float HURT_STOP = 0.08f;
    void PlayHurt();
    // It strikes, or sets out to.
    void PlayAttackSound() const;
    void PlayFleeSound();
    void SetAnimatorSpeed(float fSpeed);
    // When a clip acts, in its own seconds.
    float GetActTime(eMonsterAnimationState eState) const;
    // It stands still in the middle of its clip.
    void StopAnimation() { EnableAnimator(false); }
    void ResumeAnimation() { EnableAnimator(true); }

private:
    void InitAnimation();
    static bool IsTrigger(eMonsterAnimationState eState);
    static std::string_view NameOf(eMonsterAnimationState eState);
    void Ask(eMonsterAnimationState eState, bool bOn);
    void PlaySound(eMonsterAnimationState eState);
    void PlayIdleSound() const;
    void EnableAnimator(bool bEnabled);

    engine::Ref<engine::Animator> m_pAnimator;
    engine::Ref<CAnimationEvent> m_pAnimationEvent;
    engine::Ref<CAudioComponent_Monster> m_pAudio;
    eMonsterAnimationState m_eAsked = eMonsterAnimationState::End; // one at a time; at first none
    eMonsterAnimationState m_eLeft = eMonsterAnimationState::End;  // the one before,
    double m_fLeft = 0;                                            // until then
    engine::Token m_idleSound;
    Seldom m_flee{1};
    // Who keeps his distance stops every few steps.
    Seldom m_warning{3};
};
