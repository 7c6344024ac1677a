#pragma once

#include "engine/draw/color.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"

namespace engine {

// A picture in the world, with its pivot on its object.
class SpriteRenderer : public Renderer {
public:
    Sprite* GetSprite() const { return m_sprite.Get(); }
    void SetSprite(Ref<Sprite> sprite) { m_sprite = sprite; }
    Color GetColor() const { return m_color; }
    void SetColor(Color color) { m_color = color; }
    float Alpha() const { return m_color.a; }
    // Keeps the rest of the colour.
    void SetAlpha(float alpha) { m_color.a = alpha; }
    // Multiplies its colour: what lies over all pictures of somebody at once, when he is hit or fades away.
    Color Tint() const { return m_tint; }
    void SetTint(Color tint) { m_tint = tint; }

    void Draw(Batch& batch, const Matrix& view) override;

private:
    friend void Register(ClassOf<SpriteRenderer>&);

    Ref<Sprite> m_sprite;
    Color m_color;
    Color m_tint;
    bool m_flipX = false;
    bool m_flipY = false;
};

} // namespace engine
