#include "engine/draw/screen.h"

namespace engine {

void Screen::SetSize(glm::vec2 pixels)
{
    if (pixels == s_size)
        return;
    s_size = glm::max(pixels, glm::vec2(1));
    Resized()();
}

Event<>& Screen::Resized()
{
    static Event<> resized;
    return resized;
}

} // namespace engine
