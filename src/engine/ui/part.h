#pragma once

#include "engine/object/object.h"
#include "engine/object/rect.h"

#include <limits>
#include <vector>

namespace engine {

class Graphic;

// How the interface is shown at one place of the tree: what the canvases, groups and masks above say together.
struct Showing {
    int layer = 0;
    int order = 0;
    float alpha = 1;
    bool takesHits = true;
    Matrix moved; // for the eye alone: pointers hit a thing where it stands
    Box clip{glm::vec2(-std::numeric_limits<float>::infinity()), glm::vec2(std::numeric_limits<float>::infinity())};

    // Larger or smaller round the middle of this object.
    void Scale(float scale, const Object& object)
    {
        const glm::vec2 middle = object.WorldMatrix().Point((object.GetRect()->Min() + object.GetRect()->Max()) * 0.5f);
        moved = moved * Matrix{{scale, 0}, {0, scale}, middle * (1 - scale)};
    }
};

// One thing that is drawn, and hit.
struct Shown {
    Graphic* graphic;
    Showing how;
};

// A component that the interface asks while it lays out and draws. An axis is 0 for widths and 1 for heights.
class InterfacePart : public Component {
public:
    using IsInterfacePart = void; // see HookInterface
    using NeedsRect = void;       // see HookRect

    // Adds what this component wants to what the object's others want. All below was asked before.
    virtual void Measure(int, Wanted&) {}
    // Has the last word, when all have told what they want.
    virtual void Correct(int, Wanted&) {}
    // Gives the children their places and sizes. The object's own size is settled.
    virtual void Arrange(int) {}

    // Changes how its object and all below are shown.
    virtual void Enter(Showing&) const {}
    // Adds what this component itself shows.
    virtual void Show(const Showing&, std::vector<Shown>&) {}

protected:
    // What it wants, or how it arranges, is different now.
    void NeedLayout()
    {
        if (Rect* rect = GetObject().GetRect())
            rect->NeedLayout();
    }
};

// Calls the function with each part of the interface that an object has, if it is enabled. What one of them throws is
// logged with the name of the hook.
template <class Function>
void ForEachPart(const Object& object, std::string_view hook, Function&& function)
{
    for (const auto& component : object.Components()) {
        if (component->GetClass().Has(HookInterface) && component->IsEnabled() && !component->IsGone())
            component->Guard(hook, [&] { function(static_cast<InterfacePart&>(*component)); });
    }
}

} // namespace engine
