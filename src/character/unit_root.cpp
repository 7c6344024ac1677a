#include "character/unit_root.h"

#include "engine/object/register.h"

static const engine::Registered<CUnitRoot> s_unitRoot;

void Register(engine::ClassOf<CAnimationEvent>& c)
{
    c.Operation("OnExEventCallback", &CAnimationEvent::OnExEventCallback);
    c.Operation("OnExEndCallback", &CAnimationEvent::OnExEndCallback);
}
static const engine::Registered<CAnimationEvent> s_animationEvent;
