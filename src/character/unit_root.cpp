#include "character/unit_root.h"

#include "engine/anim/animator.h"
#include "engine/object/register.h"

static const engine::Registered<CUnitRoot> s_unitRoot;

void CAnimationEvent::Play(std::string_view szParameter, float fSpeed, engine::Callback<void()> onEvent,
                           engine::Callback<void()> onEnd)
{
    m_callbackEvent = std::move(onEvent);
    m_callbackEnd = std::move(onEnd);
    if (auto* pAnimator = GetObject().Get<engine::Animator>()) {
        pAnimator->SetSpeed(fSpeed);
        pAnimator->SetOnly(szParameter);
    }
}

void Register(engine::ClassOf<CAnimationEvent>& c)
{
    c.Operation("OnExEventCallback", &CAnimationEvent::OnExEventCallback);
    c.Operation("OnExEndCallback", &CAnimationEvent::OnExEndCallback);
}
static const engine::Registered<CAnimationEvent> s_animationEvent;
