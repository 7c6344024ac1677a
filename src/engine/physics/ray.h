#pragma once

#include <glm/vec2.hpp>

#include <vector>

namespace engine {

class Collider;

struct RayHit {
    Collider* collider; // its object is the one that owns it
    float distance;
    glm::vec2 point;
};

// All colliders on the way, triggers too, the nearest first, each once. One around the beginning is hit at 0. A ray
// without a direction or a length hits nothing.
std::vector<RayHit> CastRay(glm::vec2 from, glm::vec2 direction, float length);

} // namespace engine
