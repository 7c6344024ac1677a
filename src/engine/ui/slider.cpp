/*
 * Keeps a number within two limits and draws it as a share from 0 to 1. A press or drag goes
 * through Follow, which turns the pointer's place into a number for SetValue; that one limits it,
 * stores it, redraws and only then fires changed. Loaded values and new limits pass the same
 * limiting, so the drawing and the number agree.
 */
#include "engine/ui/slider.h"

#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"

namespace engine {

void Slider::OnCreated()
{
    // The registered field may hold a number outside the limits; it is put right here without
    // firing changed.
    m_value = Allowed(m_value);
    ShowValue();
}

float Slider::Allowed(float value) const
{
    // The lower limit is applied last, so it wins if the two are ever crossed.
    const float clamped = std::max(m_min, std::min(value, m_max));
    return m_whole ? std::round(clamped) : clamped;
}

void Slider::SetValue(float value)
{
    const float allowed = Allowed(value);
    // Compared after limiting: with whole numbers, a drag from 3.1 to 3.4 stays at 3 and fires
    // nothing.
    if (allowed == m_value)
        return;
    m_value = allowed;
    ShowValue();
    changed(m_value);
}

void Slider::SetLimits(float min, float max)
{
    m_min = min;
    m_max = max;
    SetValue(m_value);
    // SetValue returns early when the number stays, yet its share has moved: 5 is half of 0 to 10
    // but a quarter of 0 to 20.
    ShowValue();
}

void Slider::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(const PointerEvent& event)
{
    Follow(event);
}

void Slider::Follow(const PointerEvent& event)
{
    const Rect* rect = GetObject().GetRect();
    const Canvas* canvas = Canvas::RootOf(GetObject());
    if (m_fixed || !IsInteractable() || !rect || !canvas || rect->Width() <= 0)
        return;
    // In the slider's own space the sum holds for turned and scaled sliders too. With limits 0 and
    // 10, a left edge at -50 and a width of 100, x = 25 gives 7.5. A point beyond an edge is
    // limited by SetValue.
    const glm::vec2 point = GetObject().WorldMatrix().Inverse().Point(canvas->FromScreen(event.position));
    SetValue(m_min + (m_max - m_min) * (point.x - rect->Min().x) / rect->Width());
}

void Slider::ShowValue()
{
    const float part = Part();
    if (Rect* fill = m_fill ? m_fill->GetRect() : nullptr)
        fill->SetAnchors({0, fill->AnchorMin().y}, {part, fill->AnchorMax().y});
    // Both anchors share one x, so the handle moves where the fill stretches.
    if (Rect* handle = m_handle ? m_handle->GetRect() : nullptr)
        handle->SetAnchors({part, handle->AnchorMin().y}, {part, handle->AnchorMax().y});
    if (m_picture)
        m_picture->SetFill(part);
}

void Register(ClassOf<Slider>& c)
{
    c.Inherits<Control>();
    c.Field("value", &Slider::m_value);
    c.Field("min", &Slider::m_min);
    c.Field("max", &Slider::m_max);
    c.Field("whole", &Slider::m_whole);
    c.Field("fixed", &Slider::m_fixed);
    c.Field("fill", &Slider::m_fill);
    c.Field("handle", &Slider::m_handle);
    c.Field("picture", &Slider::m_picture);
    c.Event("changed", &Slider::changed);
    c.Operation("SetValue", &Slider::SetValue);
}
static const Registered<Slider> s_slider;

} // namespace engine
