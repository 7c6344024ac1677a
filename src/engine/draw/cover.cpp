/*
 * Thins a picture out by how near the revealed object comes to the middle of its box.
 */
#include "engine/draw/cover.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

float Cover::AlphaOf(const Matrix& place, const Box& box, const Matrix& view)
{
    constexpr float THIN = 0.35f, INSIDE = 0.8f, OUTSIDE = 1.2f; // of its radius
    if (!s_revealed)
        return 1;
    const glm::vec2 middle = place.Point((box.min + box.max) * 0.5f);
    const float radius = glm::length(place.x) * (box.max.x - box.min.x) / 2;
    const float distance = glm::distance(view.Point(s_revealed->Position()), middle);
    // With a radius of 100 the result is 0.35 up to 80, 0.675 at 100 and 1 from 120.
    return glm::mix(THIN, 1.0f, glm::smoothstep(INSIDE * radius, OUTSIDE * radius, distance));
}

} // namespace engine
