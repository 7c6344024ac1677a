#pragma once

#include "engine/ui/control.h"

namespace engine {

class Button : public Control {
public:
    Event<> clicked;

    void OnPointerClick(const PointerEvent&) override
    {
        if (IsInteractable())
            clicked();
    }

private:
    friend void Register(ClassOf<Button>&);
};

} // namespace engine
