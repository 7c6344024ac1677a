#pragma once

#include <glm/vec2.hpp>

namespace engine {

// The same direction with length 1. What has no length stays as it is.
glm::vec2 Normalized(glm::vec2 direction);

// A place in the plane: what turns a point of an object into a point of the world. x right, y up.
struct Matrix {
    glm::vec2 x{1, 0};
    glm::vec2 y{0, 1};
    glm::vec2 origin{0, 0};

    // Degrees counter-clockwise.
    static Matrix From(glm::vec2 position, float rotation, glm::vec2 scale);

    glm::vec2 Point(glm::vec2 point) const { return x * point.x + y * point.y + origin; }
    glm::vec2 Direction(glm::vec2 direction) const { return x * direction.x + y * direction.y; }
    Matrix operator*(const Matrix& inner) const
    {
        return {Direction(inner.x), Direction(inner.y), Point(inner.origin)};
    }
    bool operator==(const Matrix&) const = default;
    // How much larger it makes things; 0 squeezes them into a line.
    float Area() const { return x.x * y.y - x.y * y.x; }
    // Of a matrix that squeezes everything into a line there is none; it answers the identity.
    Matrix Inverse() const;
};

// A rectangle that stands upright, by its left bottom and right top corners.
struct Box {
    glm::vec2 min{0, 0};
    glm::vec2 max{0, 0};

    bool operator==(const Box&) const = default;
    bool Contains(glm::vec2 point) const
    {
        return point.x >= min.x && point.x < max.x && point.y >= min.y && point.y < max.y;
    }
};

} // namespace engine
