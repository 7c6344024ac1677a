#pragma once

#include "engine/draw/texture.h"
#include "engine/ui/graphic.h"

namespace engine {

// A picture that fills its rectangle, or a plain colour if it has none.
class Image : public Graphic {
public:
    enum class Type {
        Plain,
        Sliced,  // its borders keep their shape
        Tiled,   // repeated at its own size
        Filled,  // only a part of it shows, cut by a straight line; one with borders becomes shorter
        Radial,  // only a part of it shows, clockwise from the top
        Quarter, // the same within a quarter of a circle around the left bottom corner
    };
    enum class Side { Left, Bottom, Right, Top };

    Sprite* GetSprite() const { return m_sprite.Get(); }
    void SetSprite(Ref<Sprite> sprite);
    // Takes the size of its picture.
    void TakeOwnSize();

    // How much of it shows, 0 to 1.
    float Fill() const { return m_fill; }
    void SetFill(float fill) { m_fill = fill; }

    void Measure(int axis, Wanted& wanted) override;
    void Draw(Batch& batch, const Matrix& place, Color color) override;

private:
    friend void Register(ClassOf<Image>&);

    void DrawFilled(Batch& batch, const Matrix& place, Color color) const;

    Ref<Sprite> m_sprite;
    Type m_type = Type::Plain;
    float m_fill = 1;
    Side m_from = Side::Left; // where a filled one begins
};
std::vector<std::pair<std::string_view, Image::Type>> Words(Image::Type);
std::vector<std::pair<std::string_view, Image::Side>> Words(Image::Side);

// A whole texture, for instance one that the game paints itself. Without one it shows nothing.
class RawImage : public Graphic {
public:
    Texture* GetTexture() const { return m_texture.Get(); }
    void SetTexture(Ref<Texture> texture) { m_texture = texture; }

    void Draw(Batch& batch, const Matrix& place, Color color) override;

private:
    friend void Register(ClassOf<RawImage>&);

    Ref<Texture> m_texture;
};

} // namespace engine
