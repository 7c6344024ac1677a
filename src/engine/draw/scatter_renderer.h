#pragma once

#include "engine/draw/color.h"
#include "engine/draw/outline.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"

namespace engine {

// Small pictures strewn over an area, the same every time: grass, stones, leaves. Nothing can be done with one of them.
// <ScatterRenderer sprites="plant_grass, plant_fern" points="0 0, 9 0, 9 7, 0 7" count="40"/>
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

    std::vector<Ref<Sprite>> m_sprites;
    Points m_points;
    Color m_color;
    int m_count = 0;
    int m_seed = 1;
    float m_small = 0.7f; // the scales that it mixes
    float m_big = 1.1f;
    float m_turn = 180; // degrees to either side

    std::vector<Piece> m_pieces;
};

} // namespace engine
