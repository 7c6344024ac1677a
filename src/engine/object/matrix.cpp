/*
 * Builds and inverts the matrices that carry points between an object and the world.
 */
#include "engine/object/matrix.h"

#include <glm/trigonometric.hpp>

namespace engine {

glm::vec2 Normalized(glm::vec2 direction)
{
    const float length = std::hypot(direction.x, direction.y);
    return length > 0 ? direction / length : direction;
}

Matrix Matrix::From(glm::vec2 position, float rotation, glm::vec2 scale)
{
    if (rotation == 0)
        return {{scale.x, 0}, {0, scale.y}, position};
    const float radians = glm::radians(rotation);
    const float cosine = std::cos(radians);
    const float sine = std::sin(radians);
    return {glm::vec2(cosine, sine) * scale.x, glm::vec2(-sine, cosine) * scale.y, position};
}

Matrix Matrix::Inverse() const
{
    const float determinant = Area();
    if (determinant == 0)
        return {};
    Matrix inverse{glm::vec2(y.y, -x.y) / determinant, glm::vec2(-y.x, x.x) / determinant, {}};
    // The shift is undone in the inverse's own axes: scale 2 and origin (4, 0) give (-2, 0), so
    // (6, 0) goes back to (1, 0).
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

} // namespace engine
