#pragma once

#include "engine/draw/color.h"
#include "engine/draw/outline.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"

#include <functional>

namespace engine {

// Pictures strewn over an area, the same every time: grass, stones, leaves. Nothing can be done with one of them.
//
//   <ScatterRenderer sprites="plant_grass, plant_fern" points="0 0, 9 0, 9 7, 0 7" count="40"/>
//   <ScatterRenderer sprites="tree_pine" points="0 0, 9 0, 9 7, 0 7" apart="2.4" inside="1.2" turn="0"/>     a wood
class ScatterRenderer : public Renderer {
public:
    void OnCreated() override;
    void Draw(Batch& batch, const Matrix& view) override;

private:
    struct Piece {
        Ref<Sprite> sprite;
        Matrix place;
    };
    friend void Register(ClassOf<ScatterRenderer>&);

    Points Anywhere(const std::function<float()>& random) const;
    Points Apart(const std::function<float()>& random) const;

    std::vector<Ref<Sprite>> m_sprites;
    Points m_points;
    Color m_color;
    int m_count = 0;
    float m_apart = 0;  // fills the area with as many as keep this distance; the lower ones lie on top
    float m_inside = 0; // and so much from its edge
    int m_seed = 1;
    float m_small = 0.7f; // the scales that it mixes
    float m_big = 1.1f;
    float m_turn = 180; // degrees to either side

    std::vector<Piece> m_pieces;
    Box m_around{};    // all of them
    float m_reach = 0; // of the largest, from its middle
};

} // namespace engine
