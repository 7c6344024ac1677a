#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

#include <vector>

// Something on the screen that has to be seen: speech bubbles step aside for it.
class CUIKeepsClear : public engine::Listed<CUIKeepsClear> {
public:
    // How far a box moves to stand on the screen and beside all of them, and beside these boxes. None for one that is out of
    // sight.
    static glm::vec2 WayAside(const engine::Box& box, std::vector<engine::Box> listClear = {});
    // Whoever lives among them looks for his way only so often: in a crowd that takes a while.
    static bool IsTimeToLook();
};

// In pixels of the screen, as the above. Empty when the object is in no canvas.
engine::Box BoxOnScreen(const engine::Object& object);
bool Meet(const engine::Box& a, const engine::Box& b);
