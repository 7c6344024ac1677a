#include "core/space/geometry.h"

#include <glm/geometric.hpp>

#include <numbers>
#include <numeric>

namespace {

constexpr float TINY = 0.00001f;
constexpr float RADIANS = std::numbers::pi_v<float> / 180;

float Cross(glm::vec2 u, glm::vec2 v)
{
    return u.x * v.y - u.y * v.x;
}

// Above 0 to the right of the way from A to B, below 0 to the left.
float Side(glm::vec2 P, glm::vec2 A, glm::vec2 B)
{
    return Cross(P - A, B - A);
}

bool Within(glm::vec2 A, glm::vec2 B, float fDistance)
{
    return glm::dot(B - A, B - A) <= fDistance * fDistance;
}

glm::vec2 TurnedLeft(glm::vec2 v, float sine, float cosine)
{
    return {v.x * cosine - v.y * sine, v.y * cosine + v.x * sine};
}

// Unsigned.
float AngleBetween(glm::vec2 from, glm::vec2 to)
{
    return std::atan2(std::abs(Cross(from, to)), glm::dot(from, to)) / RADIANS;
}

// Whether the corner u-v-w of what is left of an outline can be cut off.
bool IsEar(std::span<const glm::vec2> points, const std::vector<int32_t>& left, size_t u, size_t v, size_t w)
{
    const auto at = [&](size_t i) { return points[size_t(left[i])]; };
    if (Cross(at(v) - at(u), at(w) - at(u)) < std::numeric_limits<float>::min())
        return false;
    for (size_t i = 0; i < left.size(); ++i) {
        if (i != u && i != v && i != w && CMathUtil::IsPointInTriangle(at(i), at(u), at(v), at(w)))
            return false;
    }
    return true;
}

} // namespace

bool CMathUtil::IsPointInTriangle(glm::vec2 P, glm::vec2 A, glm::vec2 B, glm::vec2 C)
{
    const auto [least, most] = std::minmax({Side(P, A, B), Side(P, B, C), Side(P, C, A)});
    return least >= 0 || most <= 0;
}

float CMathUtil::DistanceBetweenTwoPoints(glm::vec2 A, glm::vec2 B)
{
    return glm::distance(A, B);
}

float CMathUtil::DistanceFromPointToLine(glm::vec2 P, glm::vec2 A, glm::vec2 B)
{
    return std::abs(Side(P, A, B)) / glm::distance(A, B);
}

bool CMathUtil::Circle_Line_Collision(glm::vec2 v2Center, float fR, glm::vec2 A, glm::vec2 B)
{
    const glm::vec2 d = B - A;
    if (std::abs(d.x) < TINY && std::abs(d.y) < TINY)
        return false;
    const float t = std::clamp(glm::dot(v2Center - A, d) / glm::dot(d, d), 0.0f, 1.0f);
    return Within(v2Center, A + d * t, fR);
}

bool CMathUtil::Circle_Circle_Collision(glm::vec2 v2CenterA, float fRA, glm::vec2 v2CenterB, float fRB)
{
    return Within(v2CenterA, v2CenterB, fRA + fRB);
}

bool CMathUtil::Circle_Rectangle_Collision(glm::vec2 v2Center, float fR, glm::vec2 v2Rect, glm::vec2 v2Top,
                                           glm::vec2 v2Right)
{
    const glm::vec2 half(glm::distance(v2Right, v2Rect), glm::distance(v2Top, v2Rect));
    const glm::vec2 away(DistanceFromPointToLine(v2Center, v2Rect, v2Top),
                         DistanceFromPointToLine(v2Center, v2Rect, v2Right));
    if (away.x > half.x + fR || away.y > half.y + fR)
        return false;
    return away.x <= half.x || away.y <= half.y || Within(half, away, fR);
}

bool CMathUtil::Circle_Sector_Collision(glm::vec2 v2Center, float fR, glm::vec2 v2Tip, glm::vec2 v2LookAt, float fAngle)
{
    const glm::vec2 v = v2LookAt - v2Tip;
    const float length = glm::length(v);
    const float opening = fAngle * RADIANS;
    if (length < TINY || opening < TINY || opening > 3.1416f || !Within(v2Center, v2Tip, length + fR))
        return false;
    const float sine = std::sin(opening / 2);
    const float cosine = std::cos(opening / 2);
    const glm::vec2 left = v2Tip + TurnedLeft(v, sine, cosine);
    const glm::vec2 right = v2Tip + TurnedLeft(v, -sine, cosine);
    if (Side(v2Center, v2Tip, left) >= 0 && Side(v2Center, right, v2Tip) >= 0)
        return true;
    return Circle_Line_Collision(v2Center, fR, v2Tip, left) || Circle_Line_Collision(v2Center, fR, v2Tip, right);
}

std::vector<int32_t> CTrianglesUtil::Points(std::span<const glm::vec2> points)
{
    std::vector<int32_t> triangles;
    if (points.size() < 3)
        return triangles;
    std::vector<int32_t> left(points.size());
    std::iota(left.begin(), left.end(), 0);
    if (Area(points) <= 0)
        std::reverse(left.begin(), left.end());

    size_t tries = 2 * left.size();
    for (size_t v = left.size() - 1; left.size() > 2;) {
        if (tries-- == 0)
            return triangles;
        const size_t u = v >= left.size() ? 0 : v;
        v = u + 1 >= left.size() ? 0 : u + 1;
        const size_t w = v + 1 >= left.size() ? 0 : v + 1;
        if (!IsEar(points, left, u, v, w))
            continue;
        triangles.insert(triangles.end(), {left[u], left[v], left[w]});
        left.erase(left.begin() + ptrdiff_t(v));
        tries = 2 * left.size();
    }
    std::reverse(triangles.begin(), triangles.end());
    return triangles;
}

float CTrianglesUtil::Area(std::span<const glm::vec2> points)
{
    float doubled = 0;
    for (size_t p = points.size() - 1, q = 0; q < points.size(); p = q++)
        doubled += Cross(points[p], points[q]);
    return doubled / 2;
}

float CVectorUtil::Angle_360(glm::vec2 from, glm::vec2 to)
{
    const float angle = AngleBetween(from, to);
    return Cross(from, to) > 0 ? angle : 360 - angle;
}

float CVectorUtil::Angle_180(glm::vec2 from, glm::vec2 to)
{
    const float angle = AngleBetween(from, to);
    return Cross(from, to) > 0 ? angle : -angle;
}

glm::vec2 CVectorUtil::RotationMatrix(glm::vec2 v, float angle)
{
    return TurnedLeft(v, -std::sin(angle * RADIANS), std::cos(angle * RADIANS));
}
