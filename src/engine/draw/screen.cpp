#include "engine/draw/screen.h"

#include <glm/common.hpp>

namespace engine {

namespace {

glm::vec2 s_size(1334, 750);

} // namespace

glm::vec2 Screen::Size()
{
    return s_size;
}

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
