#include "engine/draw/sprite_renderer.h"

#include "engine/draw/batch.h"
#include "engine/draw/revealed.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"

namespace engine {

void SpriteRenderer::Draw(Batch& batch, const Matrix& view)
{
    const Sprite* sprite = m_sprite.Get();
    Color color = m_color * m_tint;
    if (!sprite || color.a <= 0)
        return;
    const glm::vec2 size = sprite->Size() / PIXELS_PER_UNIT;
    const glm::vec2 min = -sprite->Pivot() * size;
    Matrix place = view * GetObject().WorldMatrix();
    if (!Screen::Shows(place, {min, min + size}))
        return;
    if (ShadeLength() > 0)
        color.a *= Revealed::AlphaOf(GetObject().WorldMatrix(), {min, min + size});
    if (m_flipX)
        place.x = -place.x;
    if (m_flipY)
        place.y = -place.y;
    batch.Plain(*sprite, place, {min, min + size}, color);
}

void Register(ClassOf<SpriteRenderer>& c)
{
    c.Inherits<Renderer>();
    c.Field("sprite", &SpriteRenderer::m_sprite);
    c.Field("color", &SpriteRenderer::m_color);
    c.Field("flipX", &SpriteRenderer::m_flipX);
    c.Field("flipY", &SpriteRenderer::m_flipY);
}
static const Registered<SpriteRenderer> s_spriteRenderer;

} // namespace engine
