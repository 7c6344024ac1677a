#pragma once

#include "engine/ui/control.h"

namespace engine {

// It gives way under the finger. What it does never waits for that.
class Button : public Control {
public:
    Event<> clicked;

    // A double click means one: the second would do something else.
    bool IsOnce() const { return m_once; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void Enter(Showing& showing) const override;

private:
    friend void Register(ClassOf<Button>&);

    float Depth() const; // 1: all the way down
    void Turn(bool isDown);

    bool m_once = false;
    bool m_isDown = false;
    float m_from = 0;      // how deep it was
    double m_turned = -10; // when it was pressed, or let go
};

} // namespace engine
