#pragma once

#include "engine/draw/color.h"
#include "engine/ui/part.h"

namespace engine {

class Graphic;

// Whatever can be pressed: it looks pressed while it is, and faded while it can't be.
class Control : public InterfacePart {
public:
    // Whether it reacts. The component itself may stay enabled.
    void SetInteractable(bool interactable);
    // Also as the canvas groups above it say.
    bool IsInteractable() const;

    void OnEnabled() override { UpdateLook(); }
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

protected:
    friend void Register(ClassOf<Control>&);

    void UpdateLook();

private:
    Ref<Graphic> m_graphic;             // what is tinted; the first one on its object, if none is named
    std::vector<Ref<Graphic>> m_covers; // pictures that lie over it, tinted too
    Color m_pressed = {0.78f, 0.78f, 0.78f, 1};
    Color m_disabled = {0.78f, 0.78f, 0.78f, 0.5f};
    bool m_interactable = true;
    bool m_isPressed = false;
};

} // namespace engine
