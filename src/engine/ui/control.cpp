#include "engine/ui/control.h"

#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/graphic.h"

namespace engine {

void Control::SetInteractable(bool interactable)
{
    m_interactable = interactable;
    UpdateLook();
}

bool Control::IsInteractable() const
{
    return m_interactable && CanvasGroup::LetsInteract(GetObject());
}

void Control::OnPointerDown(const PointerEvent&)
{
    m_isPressed = true;
    UpdateLook();
}

void Control::OnPointerUp(const PointerEvent&)
{
    m_isPressed = false;
    UpdateLook();
}

void Control::UpdateLook()
{
    if (!m_graphic)
        m_graphic = GetObject().Get<Graphic>();
    const Color tint = !m_interactable ? m_disabled : m_isPressed ? m_pressed : Color::White;
    if (m_graphic)
        m_graphic->SetTint(tint);
    for (const Ref<Graphic>& cover : m_covers) {
        if (cover)
            cover->SetTint(tint);
    }
}

void Register(ClassOf<Control>& c)
{
    c.Field("graphic", &Control::m_graphic);
    c.Field("covers", &Control::m_covers);
    c.Field("pressed", &Control::m_pressed);
    c.Field("disabled", &Control::m_disabled);
    c.Field("interactable", &Control::m_interactable);
    c.Operation("SetInteractable", &Control::SetInteractable);
}

} // namespace engine
