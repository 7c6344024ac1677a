#pragma once

#include <glm/vec2.hpp>

namespace engine {

// A place in the plane: what turns a point of an object into a point of the world. x right, y up.
struct Matrix {
    glm::vec2 x{1, 0};
    glm::vec2 y{0, 1};
    glm::vec2 origin{0, 0};

    // Degrees counter-clockwise.
    static Matrix From(glm::vec2 position, float rotation, glm::vec2 scale);

    glm::vec2 Point(glm::vec2 point) const { return x * point.x + y * point.y + origin; }
    glm::vec2 Direction(glm::vec2 direction) const { return x * direction.x + y * direction.y; }
    Matrix operator*(const Matrix& inner) const { return {Direction(inner.x), Direction(inner.y), Point(inner.origin)}; }
    // Of a matrix that squeezes everything into a line there is none; it answers the identity.
    Matrix Inverse() const;
};

} // namespace engine
