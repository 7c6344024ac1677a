/*
 * Works on lines and shapes given as lists of points: rounds, grows, divides, measures them and
 * cuts them into triangles or convex parts. ConvexParts() takes what Triangles() cut and joins
 * neighbours again with Joined(); in between, corners are indices into the outline. The tests for
 * ears and convexity need counter-clockwise order, which Triangles() sets up by the sign of
 * SignedArea(). In a closed shape the last point leads back to the first, which isn't repeated.
 */
#include "engine/draw/outline.h"

#include <glm/geometric.hpp>
#include <glm/gtc/noise.hpp>

#include <numeric>

namespace engine {

namespace {

constexpr int STEPS = 6; // of each rounded corner

// Above 0 when c lies left of the way from a to b.
float Turn(glm::vec2 a, glm::vec2 b, glm::vec2 c)
{
    // Twice the signed area of the triangle: (0,0), (1,0), (0,1) gives 1.
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

float SignedArea(const Points& outline)
{
    // Sums the cross products of neighbours. Counter-clockwise shapes come out above 0, clockwise
    // ones below: the square (0,0), (1,0), (1,1), (0,1) gives 1.
    float sum = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 next = outline[(i + 1) % outline.size()];
        sum += outline[i].x * next.y - next.x * outline[i].y;
    }
    return sum / 2;
}

// Whether the corner at `i` can be cut off: it points outwards, and no other corner lies in it.
bool IsEar(const Points& outline, const std::vector<int>& left, size_t i)
{
    const size_t count = left.size();
    const int before = left[(i + count - 1) % count], here = left[i], after = left[(i + 1) % count];
    const glm::vec2 a = outline[size_t(before)], b = outline[size_t(here)], c = outline[size_t(after)];
    if (Turn(a, b, c) <= 0)
        return false;
    // A corner on the edge of the triangle counts as within, so it prevents the cut as well.
    return std::none_of(left.begin(), left.end(), [&](int other) {
        const glm::vec2 p = outline[size_t(other)];
        return other != before && other != here && other != after && Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 &&
               Turn(c, a, p) >= 0;
    });
}

bool IsConvex(const Points& outline, const std::vector<int>& corners)
{
    const size_t count = corners.size();
    for (size_t i = 0; i < count; ++i) {
        const auto at = [&](size_t next) { return outline[size_t(corners[(i + next) % count])]; };
        // Corners in a straight line are allowed; only a turn to the right spoils it.
        if (Turn(at(0), at(1), at(2)) < 0)
            return false;
    }
    return true;
}

// Both shapes as one, if they share a side. The side runs one way round in one and the other way round in the other.
std::vector<int> Joined(const std::vector<int>& one, const std::vector<int>& other)
{
    // {0, 1, 2} and {0, 2, 3} share the side between 2 and 0, and become {0, 1, 2, 3}. Both must
    // run the same way round. An empty result means that no side is shared.
    for (size_t i = 0; i < one.size(); ++i) {
        const int from = one[i], to = one[(i + 1) % one.size()];
        const auto shared = std::find(other.begin(), other.end(), to);
        if (shared == other.end() || (shared + 1 == other.end() ? other.front() : *(shared + 1)) != from)
            continue;
        std::vector<int> whole(one.begin(), one.begin() + std::ptrdiff_t(i) + 1);
        const size_t first = size_t(shared - other.begin());
        for (size_t k = 2; k < other.size(); ++k)
            whole.push_back(other[(first + k) % other.size()]);
        whole.insert(whole.end(), one.begin() + std::ptrdiff_t(i) + 1, one.end());
        return whole;
    }
    return {};
}

glm::vec2 LeftOf(glm::vec2 from, glm::vec2 to)
{
    const glm::vec2 way = to - from;
    const float length = glm::length(way);
    return length > 0 ? glm::vec2(-way.y, way.x) / length : glm::vec2(0);
}

} // namespace

Points Rounded(const Points& points, bool isClosed)
{
    const size_t count = points.size();
    if (count < 3)
        return points;
    Points curve;
    if (!isClosed)
        curve.push_back(points.front());
    for (size_t i = isClosed ? 0 : 1; i < (isClosed ? count : count - 1); ++i) {
        const glm::vec2 corner = points[i];
        const glm::vec2 begin = (points[(i + count - 1) % count] + corner) * 0.5f;
        const glm::vec2 end = (corner + points[(i + 1) % count]) * 0.5f;
        // A quadratic curve from the middle of one side to the middle of the next, pulled towards
        // the corner. It stops short of its end, since the next corner begins there.
        for (int step = 0; step < STEPS; ++step) {
            const float t = float(step) / STEPS;
            curve.push_back(begin * (1 - t) * (1 - t) + corner * 2.0f * t * (1 - t) + end * t * t);
        }
    }
    // No corner follows the last curve of an open line, so its end is added here, and then the
    // last point itself.
    if (!isClosed)
        curve.insert(curve.end(), {(points[count - 2] + points.back()) * 0.5f, points.back()});
    return curve;
}

std::vector<int> Triangles(const Points& outline)
{
    std::vector<int> left(outline.size()); // corners that are still there, counter-clockwise
    std::iota(left.begin(), left.end(), 0);
    if (SignedArea(outline) < 0)
        std::reverse(left.begin(), left.end());
    std::vector<int> triangles;
    while (left.size() >= 3) {
        size_t ear = 0;
        while (ear < left.size() && !IsEar(outline, left, ear))
            ++ear;
        // Some corner goes in every round, so the loop ends: 5 corners give 3 triangles.
        ear %= left.size(); // none is left where corners lie in a line: any will do
        const size_t count = left.size();
        // Before, here, after: this keeps the triangles counter-clockwise, as Joined() and
        // IsConvex() need them.
        triangles.insert(triangles.end(), {left[(ear + count - 1) % count], left[ear], left[(ear + 1) % count]});
        left.erase(left.begin() + std::ptrdiff_t(ear));
    }
    return triangles;
}

std::vector<Points> ConvexParts(const Points& outline, size_t mostCorners)
{
    std::vector<std::vector<int>> parts;
    const std::vector<int> triangles = Triangles(outline);
    for (size_t i = 0; i < triangles.size(); i += 3) {
        const std::vector<int> triangle(triangles.begin() + std::ptrdiff_t(i),
                                        triangles.begin() + std::ptrdiff_t(i) + 3);
        // The triangle joins the first part that stays convex and small enough with it. Otherwise
        // it begins a part of its own, whatever `mostCorners` says.
        const bool isTaken = std::any_of(parts.begin(), parts.end(), [&](std::vector<int>& part) {
            std::vector<int> whole = Joined(part, triangle);
            if (whole.empty() || whole.size() > mostCorners || !IsConvex(outline, whole))
                return false;
            part = std::move(whole);
            return true;
        });
        if (!isTaken)
            parts.push_back(triangle);
    }
    std::vector<Points> shapes;
    for (const std::vector<int>& part : parts) {
        Points& shape = shapes.emplace_back();
        for (const int corner : part)
            shape.push_back(outline[size_t(corner)]);
    }
    return shapes;
}

glm::vec2 SideAt(const Points& way, bool isClosed, size_t i)
{
    const size_t count = way.size();
    const bool isFirst = !isClosed && i == 0, isLast = !isClosed && i + 1 == count;
    const glm::vec2 after = isLast ? glm::vec2(0) : LeftOf(way[i], way[(i + 1) % count]);
    const glm::vec2 before = isFirst ? after : LeftOf(way[(i + count - 1) % count], way[i]);
    if (isLast)
        return before;
    // Long enough that both sides move by 1: on a straight line the length is 1, at a right angle
    // about 1.41. The lower limit of 0.25 keeps sharp corners from shooting out; the length stays
    // below about 2.83.
    return (before + after) / std::max(1 + glm::dot(before, after), 0.25f);
}

Points Grown(const Points& outline, float distance)
{
    // SideAt() points to the left, which is inwards in a counter-clockwise outline, so the sign is
    // turned there.
    const float outwards = SignedArea(outline) < 0 ? distance : -distance;
    Points grown;
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 point = outline[i] + SideAt(outline, true, i) * outwards;
        // Shrunk by 10, a point stays only if it is more than 9.5 away from the whole outline. So
        // fewer points may come back, or none.
        if (distance > 0 || DistanceTo(outline, point) > -distance * 0.95f) // else it shrank past another side
            grown.push_back(point);
    }
    return grown;
}

Points Divided(const Points& points, bool isClosed, float step)
{
    Points divided;
    for (size_t i = 0; i + (isClosed ? 0 : 1) < points.size(); ++i) {
        const glm::vec2 from = points[i], way = points[(i + 1) % points.size()] - from;
        // `step` must be above 0. A side of 10 with a step of 3 gives 4 parts of 2.5; a side
        // without length still gives its one point.
        const int parts = std::max(1, int(std::ceil(glm::length(way) / step)));
        for (int part = 0; part < parts; ++part)
            divided.push_back(from + way * (float(part) / float(parts)));
    }
    if (!isClosed && !points.empty())
        divided.push_back(points.back());
    return divided;
}

glm::vec2 StrayAt(glm::vec2 place)
{
    const glm::vec2 slow = place * 0.55f;
    // The second sample is taken elsewhere in the noise, or both coordinates would stray alike.
    // The same place gives the same result.
    return {glm::simplex(slow), glm::simplex(slow + glm::vec2(31, 57))};
}

bool IsInside(const Points& outline, glm::vec2 place)
{
    bool isInside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // Counts the sides that a ray to the right crosses; an odd number means inside. Comparing
        // with > on both ends counts a corner at the ray's height once, and rules out level sides,
        // for which the division would be by 0.
        if ((a.y > place.y) != (b.y > place.y) && place.x < a.x + (b.x - a.x) * (place.y - a.y) / (b.y - a.y))
            isInside = !isInside;
    }
    return isInside;
}

float DistanceTo(const Points& outline, glm::vec2 place)
{
    // This stays the result for an outline without points.
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 from = outline[i], way = outline[(i + 1) % outline.size()] - from;
        const float length = glm::dot(way, way);
        // `length` is squared here, which makes this the share of the way, 0 to 1. The limits keep
        // the nearest spot on the side itself.
        const float along = length > 0 ? std::clamp(glm::dot(place - from, way) / length, 0.0f, 1.0f) : 0;
        nearest = std::min(nearest, glm::distance(place, from + way * along));
    }
    return nearest;
}

} // namespace engine
