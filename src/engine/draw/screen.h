#pragma once

#include "engine/object/callback.h"
#include "engine/object/matrix.h"

#include <glm/vec2.hpp>

namespace engine {

// What everything is drawn on: the window, or a picture off screen. In pixels, x right and y up from the left bottom
// corner.
class Screen {
public:
    static glm::vec2 Size();
    static void SetSize(glm::vec2 pixels);
    static Event<>& Resized();
    // Whether something of a box may be seen there; `place` leads to pixels.
    static bool Shows(const Matrix& place, const Box& box);
};

} // namespace engine
