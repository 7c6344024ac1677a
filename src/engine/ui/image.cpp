#include "engine/ui/image.h"

#include "engine/draw/batch.h"
#include "engine/object/register.h"

namespace engine {

void Register(ClassOf<Graphic>& c)
{
    c.Field("color", &Graphic::m_color);
    c.Field("hits", &Graphic::m_takesHits);
}

void Image::SetSprite(Ref<Sprite> sprite)
{
    if (sprite == m_sprite)
        return;
    m_sprite = sprite;
    NeedLayout();
}

void Image::TakeOwnSize()
{
    if (m_sprite && GetObject().GetRect())
        GetObject().GetRect()->SetSize(m_sprite->Size());
}

void Image::Measure(int axis, Wanted& wanted)
{
    if (!m_sprite)
        return;
    const std::array<float, 4>& border = m_sprite->Border();
    const bool stretches = m_type == Type::Sliced || m_type == Type::Tiled;
    wanted.Cover({0, stretches ? border[size_t(axis)] + border[size_t(axis) + 2] : m_sprite->Size()[axis]});
}

void Image::Draw(Batch& batch, const Matrix& place, Color color)
{
    if (!m_sprite || m_type == Type::Filled)
        return DrawFilled(batch, place, color);
    switch (m_type) {
    case Type::Sliced: return batch.Sliced(*m_sprite, place, OwnBox(), color);
    case Type::Tiled: return batch.Tiled(*m_sprite, place, OwnBox(), color);
    case Type::Radial: return batch.Radial(*m_sprite, place, OwnBox(), m_fill, color);
    case Type::Quarter: return batch.Radial(*m_sprite, place, OwnBox(), m_fill, color, Batch::Fan::Quarter);
    default: return batch.Plain(*m_sprite, place, OwnBox(), color);
    }
}

void Image::DrawFilled(Batch& batch, const Matrix& place, Color color) const
{
    Texture* texture = m_sprite ? m_sprite->GetTexture() : &Texture::White();
    const float fill = m_type == Type::Filled ? std::clamp(m_fill, 0.0f, 1.0f) : 1;
    if (!texture || fill <= 0)
        return;
    const int axis = m_from == Side::Left || m_from == Side::Right ? 0 : 1;
    const bool fromLeast = m_from == Side::Left || m_from == Side::Bottom;
    const auto cut = [&](Box box) {
        const float hidden = (box.max[axis] - box.min[axis]) * (1 - fill);
        if (fromLeast)
            box.max[axis] -= hidden;
        else
            box.min[axis] += hidden;
        return box;
    };
    if (m_sprite && m_sprite->HasBorder())
        return batch.Sliced(*m_sprite, place, cut(OwnBox()), color);
    const Box uv = m_sprite ? Box{m_sprite->UvMin(), m_sprite->UvMax()} : Box{{0, 0}, {1, 1}};
    batch.Quad(*texture, place, cut(OwnBox()), cut(uv), color);
}

void RawImage::Draw(Batch& batch, const Matrix& place, Color color)
{
    if (m_texture)
        batch.Quad(*m_texture, place, OwnBox(), {{0, 0}, {1, 1}}, color);
}

// --- For templates

std::vector<std::pair<std::string_view, Image::Type>> Words(Image::Type)
{
    return {{"plain", Image::Type::Plain},   {"sliced", Image::Type::Sliced}, {"tiled", Image::Type::Tiled},
            {"filled", Image::Type::Filled}, {"radial", Image::Type::Radial}, {"quarter", Image::Type::Quarter}};
}

std::vector<std::pair<std::string_view, Image::Side>> Words(Image::Side)
{
    return {{"left", Image::Side::Left},
            {"bottom", Image::Side::Bottom},
            {"right", Image::Side::Right},
            {"top", Image::Side::Top}};
}

void Register(ClassOf<Image>& c)
{
    c.Inherits<Graphic>();
    c.Field("sprite", &Image::m_sprite);
    c.Field("type", &Image::m_type);
    c.Field("fill", &Image::m_fill);
    c.Field("from", &Image::m_from);
    c.Operation("TakeOwnSize", &Image::TakeOwnSize);
}
static const Registered<Image> s_image;

void Register(ClassOf<RawImage>& c)
{
    c.Inherits<Graphic>();
    c.Field("texture", &RawImage::m_texture);
}
static const Registered<RawImage> s_rawImage;

} // namespace engine
