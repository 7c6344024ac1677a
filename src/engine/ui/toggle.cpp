/*
 * Switches toggles and keeps a group to one that is on. SetOn settles with the group who is chosen
 * before anyone is told; Change then stores the state, shows it and fires changed. Listeners may
 * switch toggles in the middle of this, so the order of the steps matters.
 */
#include "engine/ui/toggle.h"

#include "engine/object/register.h"

namespace engine {

Toggle* ToggleGroup::On() const
{
    // The remembered toggle counts only while it still belongs here. Otherwise those below are
    // searched, and the last one that is on is taken.
    if (m_on && m_on->Group() == this)
        return m_on.Get();
    m_on = nullptr;
    for (Toggle* toggle : GetObject().GetAllBelow<Toggle>()) {
        if (toggle->IsOn() && toggle->Group() == this)
            m_on = toggle;
    }
    return m_on.Get();
}

ToggleGroup* Toggle::Group() const
{
    return m_group ? m_group.Get() : GetObject().GetAbove<ToggleGroup>();
}

void Toggle::OnPointerClick(const PointerEvent&)
{
    const ToggleGroup* group = Group();
    // This binds presses only; SetOn(false) from code can still leave the group with none.
    const bool isLastOn = m_on && group && !group->m_mayBeNone;
    if (IsInteractable() && !isLastOn)
        SetOn(!m_on);
}

void Toggle::SetOn(bool on)
{
    if (on == m_on)
        return;
    ToggleGroup* group = Group();
    if (!group)
        return Change(on);
    // Read before m_on is overwritten, since On answers from it.
    const Ref<Toggle> other = group->On();
    group->m_on = on ? this : nullptr;
    if (on && other)
        other->Change(false);
    // Say A is on and B is set: A goes off, and its listener sets C. The group then holds C, so B
    // stays off and fires nothing.
    if (!on || group->m_on == this) // who went off may have picked another one
        Change(on);
}

void Toggle::Change(bool on)
{
    if (on == m_on)
        return;
    m_on = on;
    ShowState();
    changed(on);
}

void Toggle::ShowState()
{
    if (m_shownOn)
        m_shownOn->SetActive(m_on);
    if (m_shownOff)
        m_shownOff->SetActive(!m_on);
}

void Register(ClassOf<ToggleGroup>& c)
{
    c.Field("mayBeNone", &ToggleGroup::m_mayBeNone);
}
static const Registered<ToggleGroup> s_group;

void Register(ClassOf<Toggle>& c)
{
    c.Inherits<Control>();
    c.Field("on", &Toggle::m_on);
    c.Field("shownOn", &Toggle::m_shownOn);
    c.Field("shownOff", &Toggle::m_shownOff);
    c.Field("group", &Toggle::m_group);
    c.Event("changed", &Toggle::changed);
    c.Operation("SetOn", &Toggle::SetOn);
}
static const Registered<Toggle> s_toggle;

} // namespace engine
