#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/outline.h"
#include "engine/draw/renderer.h"

namespace engine {

// Ground, a wall, a river, a road: an area or a way, filled with a picture that repeats (one with a texture of its own), or
// with plain colour.
//
//   <ShapeRenderer sprite="ground_water" points="0 0, 4 1, 4 5, 0 5" round="yes"/>
//   <ShapeRenderer sprite="ground_dirt" points="0 2, 6 2, 9 5" width="1.5"/>          a way along the points
class ShapeRenderer : public Renderer {
public:
    void OnCreated() override;
    void Draw(Batch& batch, const Matrix& view) override;
    float Alpha() const { return m_color.a; }
    void SetAlpha(float alpha) { m_color.a = alpha; }
    // Whether it fills this place of the world.
    bool Covers(glm::vec2 place) const;

private:
    struct Mesh {
        std::vector<Batch::Vertex> vertices;
        std::vector<int32_t> triangles;
    };
    friend void Register(ClassOf<ShapeRenderer>&);

    void FillArea(const Points& outline);
    void AddEnd(glm::vec2 direction, glm::vec2 end, float width);
    static void AddWay(Mesh& mesh, const Points& way, bool isClosed, float width);

    Ref<Sprite> m_sprite;
    Color m_color;
    Points m_points;
    float m_width = 0;    // of a way; 0: the points are the outline of an area
    bool m_round = false; // a soft curve instead of corners
    bool m_along = false; // the picture follows the way, as rails do, instead of lying still below it
    float m_rough = 0;    // how far its edges stray, as nature's do
    float m_grow = 0;     // moves its edges outwards, or inwards: bands of one thing share their points
    float m_edge = 0;     // width of a line around it
    Color m_edgeColor;

    Mesh m_fill;
    Mesh m_line;
    Box m_around{}; // both of them
};

} // namespace engine
