#pragma once

#include "engine/object/running.h"
#include "engine/ui/part.h"

#include <climits>
#include <vector>

namespace engine {

class Batch;

// Where a tree of the interface is drawn, and in what order.
//
// A canvas without another one above it is a root. On the screen it always covers the whole of it, in units of a screen
// of 1334 x 750: a place in its world, times ScaleFactor(), is a place on the screen in pixels, x right and y up from the
// left bottom corner. In the world it is a thing like others, drawn by the cameras.
//
// A canvas below another one may have an order of its own, which holds over the whole screen. Everything is drawn by
// sorting layer, then order, then depth first, and hit in the same order from the other end.
class Canvas : public Listed<Canvas, InterfacePart> {
public:
    static constexpr int LIKE_PARENT = INT_MIN;

    // LIKE_PARENT: no order of its own.
    void SetOrder(int order, int layer = 0);
    int Order() const { return m_order; }

    bool IsInWorld() const;
    // Pixels of one unit.
    float ScaleFactor() const;
    // Between pixels of the screen and places in the canvas' world. One in the world asks the camera that shows it.
    glm::vec2 FromScreen(glm::vec2 pixel) const;
    glm::vec2 ToScreen(glm::vec2 point) const;

    // The topmost canvas above an object or on it; none for what isn't part of the interface.
    static Canvas* RootOf(const Object& object);
    // Where a press on an object of the interface lands, in pixels.
    static glm::vec2 MiddleOf(const Object& object);

    // Pixels of one unit on a screen of this size.
    static float ScaleFor(glm::vec2 pixels);

    void Enter(Showing& showing) const override;
    void OnEnabled() override;

private:
    friend void Register(ClassOf<Canvas>&);

    bool IsRoot() const;
    void CoverScreen();
    void StandInWorld();

    friend std::vector<Shown> ShownOnScreen();

    int m_order = LIKE_PARENT;
    int m_layer = 0;
    bool m_world = false;
    Token m_resized;
};

// All that the interface shows on the screen, or from one object down, in the order in which it is drawn.
std::vector<Shown> ShownOnScreen();
std::vector<Shown> ShownBelow(const Object& object);
// Draws it; `view` leads from its world to pixels.
void Draw(const std::vector<Shown>& shown, Batch& batch, const Matrix& view);

// Every object that a pointer at these pixels hits, topmost first, against the tree as it is now. Left out is what takes
// no hits, by itself or by a canvas group, and what a mask hides there.
std::vector<Object*> HitTest(glm::vec2 pixel);

} // namespace engine
