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

bool Screen::Shows(const Matrix& place, const Box& box)
{
    const glm::vec2 reach = glm::max(glm::abs(box.min), glm::abs(box.max));
    const glm::vec2 pixels = glm::abs(place.x) * reach.x + glm::abs(place.y) * reach.y;
    return Box{-pixels, s_size + pixels}.Contains(place.origin);
}

} // namespace engine
