/*
 * Turns colliders into shapes for Box2D. Space calls MakeShapes with the collider's place in its
 * holder; the general way takes the convex Parts, moves their corners there and makes a polygon of
 * each, while a circle makes its own. Outline gives the corners in the object's units, and Parts
 * is built on it.
 */
#include "engine/physics/collider.h"

#include "engine/object/register.h"
#include "engine/physics/body.h"
#include "engine/physics/space.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_polygon_shape.h>
#include <glm/geometric.hpp>

#include <numbers>

namespace engine {

namespace {

constexpr float LEAST = 0.005f; // what is thinner is nothing to the physics library, which stops the program for it

// Its extent across its longest side.
float Thickness(const Points& shape)
{
    glm::vec2 side{0, 0};
    float doubledArea = 0;
    for (size_t i = 0; i < shape.size(); ++i) {
        const glm::vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
        doubledArea += a.x * b.y - b.x * a.y;
        if (glm::length(b - a) > glm::length(side))
            side = b - a;
    }
    // Doubled area over the base is a triangle's height: corners 0 0, 4 0, 0 3 give 12 / 5 = 2.4.
    // The lower bound keeps points that all coincide from dividing by zero.
    return std::abs(doubledArea) / std::max(glm::length(side), LEAST);
}

} // namespace

void Collider::OnEnabled()
{
    Space::Get().Expect();
}

void Collider::OnDisabled()
{
    Space::Get().Drop(*this);
}

void Collider::OnDestroyed()
{
    Space::Get().Forget(*this);
}

std::vector<std::unique_ptr<b2Shape>> Collider::MakeShapes(const Matrix& place) const
{
    std::vector<std::unique_ptr<b2Shape>> shapes;
    for (Points part : Parts()) {
        for (glm::vec2& point : part)
            point = place.Point(point);
        // A part may be squeezed flat by its place alone, so this is asked after the corners are
        // moved. A collider may end up with no shapes.
        if (Thickness(part) < LEAST)
            continue;
        std::vector<b2Vec2> corners;
        for (const glm::vec2 point : part)
            corners.push_back({point.x, point.y});
        auto shape = std::make_unique<b2PolygonShape>();
        shape->Set(corners.data(), int32(corners.size()));
        shapes.push_back(std::move(shape));
    }
    return shapes;
}

void Register(ClassOf<Collider>& c)
{
    c.Field("trigger", &Collider::m_trigger);
}

namespace shape {

Points Circle::Outline() const
{
    constexpr int CORNERS = 16;
    Points outline;
    for (int i = 0; i < CORNERS; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / CORNERS;
        outline.push_back(glm::vec2(std::cos(angle), std::sin(angle)) * m_radius);
    }
    return outline;
}

std::vector<std::unique_ptr<b2Shape>> Circle::MakeShapes(const Matrix& place) const
{
    std::vector<std::unique_ptr<b2Shape>> shapes;
    // The library knows no ellipses, so the larger scale counts: radius 0.5 under scales 2 and 1
    // becomes 1.
    const float radius = m_radius * std::max(glm::length(place.x), glm::length(place.y));
    if (radius < LEAST)
        return shapes;
    auto circle = std::make_unique<b2CircleShape>();
    circle->m_p = {place.origin.x, place.origin.y};
    circle->m_radius = radius;
    shapes.push_back(std::move(circle));
    return shapes;
}

Points Box::Outline() const
{
    const glm::vec2 half = m_size * 0.5f;
    return {-half, {half.x, -half.y}, half, {-half.x, half.y}};
}

Points Polygon::Outline() const
{
    const bool isArea = m_width <= 0;
    const Points line = m_round ? Rounded(m_points, isArea) : m_points;
    if (isArea)
        return line;
    Points outline;
    // Along one side first, then back along the other, so corner i faces corner size - 1 - i.
    // Parts depends on this order.
    for (size_t i = 0; i < line.size(); ++i)
        outline.push_back(line[i] - SideAt(line, false, i) * (m_width / 2));
    for (size_t i = line.size(); i-- > 0;)
        outline.push_back(line[i] + SideAt(line, false, i) * (m_width / 2));
    return outline;
}

std::vector<Points> Polygon::Parts() const
{
    const Points outline = Outline();
    if (m_width <= 0)
        return ConvexParts(outline, b2_maxPolygonVertices);
    // The sides of a way may cross those of another part of it, so each length stands for itself.
    std::vector<Points> lengths;
    // Three points give six corners and two lengths: 0, 1, 4, 5 and 1, 2, 3, 4. Neighbours share
    // the two corners between them, and with fewer than two points there are none.
    for (size_t i = 0; i + 1 < outline.size() / 2; ++i)
        lengths.push_back(
            {outline[i], outline[i + 1], outline[outline.size() - 2 - i], outline[outline.size() - 1 - i]});
    return lengths;
}

void Register(ClassOf<Circle>& c)
{
    c.Inherits<Collider>();
    c.Field("radius", &Circle::m_radius);
}
void Register(ClassOf<Box>& c)
{
    c.Inherits<Collider>();
    c.Field("size", &Box::m_size);
}
void Register(ClassOf<Polygon>& c)
{
    c.Inherits<Collider>();
    c.Field("points", &Polygon::m_points);
    c.Field("width", &Polygon::m_width);
    c.Field("round", &Polygon::m_round);
}
static const Registered<Circle> s_circle;
static const Registered<Box> s_box;
static const Registered<Polygon> s_polygon;

} // namespace shape

} // namespace engine
