#pragma once

#include "character/unit_root.h"
#include "core/enum_name.h"

// Plays the clips of what isn't alive: of what flies, and of what was set. Whoever begins a clip may hear of the moment in which
// it acts, and of its end. A thing without clips acts and ends at once.
class CThingAnimation : public engine::Component {
public:
    // It stands still in the middle of its clip.
    void StopAnimation() { EnableAnimator(false); }
    void ResumeAnimation() { EnableAnimator(true); }

protected:
    void Play(std::string_view szParameter, engine::Callback<void()> eventCallback,
              engine::Callback<void()> endCallback);

private:
    void EnableAnimator(bool bEnabled) const;
};

// The animator knows the states by their names.
template <class State, size_t COUNT>
class CThingAnimationOf : public CThingAnimation {
public:
    void PlayAnim(State eState, engine::Callback<void()> eventCallback = {}, engine::Callback<void()> endCallback = {})
    {
        Play(EnumNames<State, COUNT>[size_t(eState)], std::move(eventCallback), std::move(endCallback));
    }
};

enum class eAmmoAnimationState { Idle = 0, Miss = 1, Attack_Do = 2, Fly = 3, Keep = 4, Dead = 5 };
class CAmmoAnimation : public CThingAnimationOf<eAmmoAnimationState, 6> {};

// Fly_Do: it lands.
enum class ePlaceobjAnimationState { Idle = 0, Attack_Do = 1, Fly = 2, Fly_Do = 3, Dead = 4 };
class CPlaceobjAnimation : public CThingAnimationOf<ePlaceobjAnimationState, 5> {};
