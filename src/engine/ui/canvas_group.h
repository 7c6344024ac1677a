#pragma once

#include "engine/ui/part.h"

namespace engine {

// Fades and blocks everything on its object and below as one.
class CanvasGroup : public InterfacePart {
public:
    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha) { m_alpha = alpha; }
    // Whether pointers hit anything here.
    bool TakesHits() const { return m_takesHits; }
    void SetTakesHits(bool takes) { m_takesHits = takes; }

    // What all groups on an object and above it say together.
    static bool LetsInteract(const Object& object);

    void Enter(Showing& showing) const override;

private:
    friend void Register(ClassOf<CanvasGroup>&);

    float m_alpha = 1;
    bool m_takesHits = true;
    bool m_interactable = true;
};

// Hides what of the objects below sticks out of its rectangle. The rectangle stands upright.
class Mask : public InterfacePart {
public:
    void Enter(Showing& showing) const override;
};

} // namespace engine
