#include "combat/thing_animation.h"

#include "engine/anim/animator.h"
#include "engine/object/register.h"

static const engine::Registered<CAmmoAnimation> s_ammo;
static const engine::Registered<CPlaceobjAnimation> s_placeobj;

void CThingAnimation::Play(std::string_view szParameter, engine::Callback<void()> eventCallback,
                           engine::Callback<void()> endCallback)
{
    if (auto* pAnimationEvent = GetObject().GetBelow<CAnimationEvent>())
        return pAnimationEvent->Play(szParameter, 1, std::move(eventCallback), std::move(endCallback));
    eventCallback();
    endCallback();
}

void CThingAnimation::EnableAnimator(bool bEnabled) const
{
    if (auto* pAnimator = GetObject().GetBelow<engine::Animator>())
        pAnimator->SetEnabled(bEnabled);
}
