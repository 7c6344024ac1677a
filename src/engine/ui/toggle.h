#pragma once

#include "engine/ui/control.h"

namespace engine {

class Toggle;

// Toggles of which one is on. The one that goes off speaks before the one that comes on.
class ToggleGroup : public Component {
public:
    Toggle* On() const;

private:
    friend class Toggle;
    friend void Register(ClassOf<ToggleGroup>&);

    mutable Ref<Toggle> m_on; // found when it is asked for: toggles are switched before they are first shown
    bool m_mayBeNone = false; // a press on the one that is on switches it off
};

class Toggle : public Control {
public:
    Event<bool> changed;

    bool IsOn() const { return m_on; }
    void SetOn(bool on);

    void OnCreated() override { ShowState(); }
    void OnPointerClick(const PointerEvent&) override;

private:
    friend void Register(ClassOf<Toggle>&);

    friend class ToggleGroup;

    ToggleGroup* Group() const;
    void Change(bool on);
    void ShowState();

    bool m_on = false;
    Ref<Object> m_shownOn;    // seen while it is on
    Ref<Object> m_shownOff;   // seen while it is off
    Ref<ToggleGroup> m_group; // the one above it, if none is named
};

} // namespace engine
