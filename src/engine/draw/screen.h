#pragma once

#include "engine/object/callback.h"
#include "engine/object/matrix.h"

#include <glm/common.hpp>
#include <glm/vec2.hpp>

namespace engine {

// What everything is drawn on: the window, or a picture off screen. In pixels, x right and y up from the left bottom
// corner.
class Screen {
public:
    static glm::vec2 Size() { return s_size; }
    static void SetSize(glm::vec2 pixels);
    static Event<>& Resized();
    // Whether something of a box may be seen there; `place` leads to pixels.
    static bool Shows(const Matrix& place, const Box& box)
    {
        const glm::vec2 half = (box.max - box.min) * 0.5f;
        const glm::vec2 pixels = glm::abs(place.x) * half.x + glm::abs(place.y) * half.y;
        return Box{-pixels, s_size + pixels}.Contains(place.Point(box.min + half));
    }

private:
    static inline glm::vec2 s_size{1334, 750};
};

} // namespace engine
