#include "engine/ui/button.h"

#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/pointers.h"

namespace engine {

namespace {

constexpr float PRESSED_SIZE = 0.95f;
constexpr float DOWN_SECONDS = 0.06f;
constexpr float UP_SECONDS = 0.09f;

} // namespace

void Button::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    Turn(IsInteractable());
}

void Button::OnPointerUp(const PointerEvent& event)
{
    Control::OnPointerUp(event);
    Turn(false);
}

void Button::OnPointerClick(const PointerEvent&)
{
    if (IsInteractable())
        clicked();
}

void Button::Turn(bool isDown)
{
    m_from = Depth();
    m_isDown = isDown;
    m_turned = time::Now();
}

float Button::Depth() const
{
    const auto since = float(time::Now() - m_turned);
    return std::clamp(m_from + (m_isDown ? since / DOWN_SECONDS : -since / UP_SECONDS), 0.0f, 1.0f);
}

void Button::Enter(Showing& showing) const
{
    if (const float depth = Depth(); depth > 0)
        showing.Scale(1 - (1 - PRESSED_SIZE) * depth, GetObject());
}

void Register(ClassOf<Button>& c)
{
    c.Inherits<Control>();
    c.Field("once", &Button::m_once);
    c.Event("clicked", &Button::clicked);
}
static const Registered<Button> s_button;

} // namespace engine
