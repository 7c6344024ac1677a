#pragma once

#include "engine/object/object.h"

namespace engine {

// Whom the player has to see under a tree: what stands high over him grows thin there.
class Cover {
public:
    static void Reveal(Object* object) { s_revealed = object; }
    // How much of a picture is seen that covers the box. `view` leads from the world to pixels, `place` from the box.
    static float AlphaOf(const Matrix& place, const Box& box, const Matrix& view);

private:
    static inline Ref<Object> s_revealed;
};

} // namespace engine
