#pragma once

#include <glm/vec2.hpp>

// Whether a step there falls into water.
bool IsWater(glm::vec2 v2Pos);
