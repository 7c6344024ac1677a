/*
 * Draws a debugging layer over the world: filled outlines of mesh and colliders, and lines along
 * the agents' ways. Show stores the wanted kinds in a static mask and makes the drawing object if
 * there is none; while it exists, further calls only change the mask, which Draw reads anew each
 * time. The mesh comes first, so that colliders lie on top of it.
 */
#include "engine/nav/overlay.h"

#include "engine/draw/batch.h"
#include "engine/nav/agent.h"
#include "engine/nav/ground.h"
#include "engine/object/world.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

#include <glm/geometric.hpp>

namespace engine {

namespace {

constexpr const char* NAME = "Overlay";
constexpr int LAYER = 1000;
constexpr float LINE = 2; // pixels

constexpr Color WALL{0.91f, 0.24f, 0.30f, 1};
constexpr Color BODY{1, 0.60f, 0.13f, 1};
constexpr Color TRIGGER{76 / 255.0f, 149 / 255.0f, 173 / 255.0f, 1};
constexpr Color WALKABLE{0.25f, 0.80f, 0.40f, 1};

Color Thin(Color color, float alpha)
{
    color.a = alpha;
    return color;
}

void DrawLine(Batch& batch, const Matrix& place, const Points& points, bool isClosed, Color color)
{
    // A closed line wraps round to its first point, so 4 points give 4 quads, and an open one
    // gives 3. Adding on the left keeps the unsigned comparison right for an empty list.
    for (size_t i = 0; i + (isClosed ? 0 : 1) < points.size(); ++i) {
        const glm::vec2 from = place.Point(points[i]);
        const glm::vec2 way = place.Point(points[(i + 1) % points.size()]) - from;
        // The points are already placed, so the width doesn't scale with the view. From (10, 10)
        // to (40, 10) the side is (0, 2), and the quad covers y from 9 to 11.
        const glm::vec2 side = Normalized({-way.y, way.x}) * LINE;
        batch.Quad(Texture::White(), {way, side, from - side * 0.5f}, {{0, 0}, {1, 1}}, {{0, 0}, {1, 1}}, color);
    }
}

void DrawArea(Batch& batch, const Matrix& place, const Points& outline, Color color, float filled)
{
    std::vector<Batch::Vertex> corners;
    for (const glm::vec2 point : outline)
        corners.push_back({point, {}});
    batch.Mesh(Texture::White(), place, corners, Triangles(outline), Thin(color, filled));
    DrawLine(batch, place, outline, true, color);
}

void DrawPaths(Batch& batch, const Matrix& view)
{
    if (const NavMesh* mesh = Paths::Here()) {
        for (const Points& polygon : mesh->Polygons())
            DrawArea(batch, view, polygon, Thin(WALKABLE, 0.7f), 0.3f);
    }
    for (Agent& agent : Agent::Running()) {
        Points ahead = agent.Ahead();
        // With no corners ahead this leaves a single point, for which DrawLine draws nothing.
        ahead.insert(ahead.begin(), agent.GetObject().Position());
        DrawLine(batch, view, ahead, false, Color::White);
    }
}

} // namespace

void Overlay::Show(uint32_t kinds)
{
    s_shown = kinds;
    if (Object::FindRoot(NAME) || kinds == 0)
        return;
    Object& object = Object::Make(NAME);
    World::Get().Keep(object);
    object.Add<Overlay>().SetOrder(0, LAYER);
}

void Overlay::Draw(Batch& batch, const Matrix& view)
{
    if (s_shown & Paths)
        DrawPaths(batch, view);
    for (Collider& collider : Collider::Running()) {
        if (!(s_shown & (collider.IsTrigger() ? Triggers : Bodies)))
            continue;
        const Object& object = collider.GetObject();
        const Color color = collider.IsTrigger() ? TRIGGER : object.GetAbove<Body>() ? BODY : WALL;
        DrawArea(batch, view * object.WorldMatrix(), collider.Outline(), color, 0.25f);
    }
}

} // namespace engine
