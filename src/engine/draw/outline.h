#pragma once

#include <glm/vec2.hpp>

#include <vector>

namespace engine {

// Shapes that are told by a few points.
using Points = std::vector<glm::vec2>;

// A soft curve instead of corners: it touches the middle of each side. An open line keeps its ends.
Points Rounded(const Points& points, bool isClosed);

// Three indices a triangle. Sides must not cross; they may run either way round.
std::vector<int> Triangles(const Points& outline);

// Where the sides of a way of half width 1 meet at one of its points; it lies to the left.
glm::vec2 SideAt(const Points& way, bool isClosed, size_t i);

// The outline moved outwards by so much, or inwards; whichever way round it runs.
Points Grown(const Points& outline, float distance);

// With a point at least every `step`, for what is going to be bent.
Points Divided(const Points& points, bool isClosed, float step);

// How far a place strays from where it was drawn, by 1 at most: much the same near by, so that lines become uneven without
// breaking.
glm::vec2 StrayAt(glm::vec2 place);

bool IsInside(const Points& outline, glm::vec2 place);
// From the nearest point of an outline.
float DistanceTo(const Points& outline, glm::vec2 place);

} // namespace engine
