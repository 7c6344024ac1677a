#include "engine/ui/after_image.h"

#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/canvas.h"

namespace engine {

void AfterImage::Leave(const Object& object, float seconds)
{
    const std::vector<Shown> shown = ShownBelow(object);
    if (shown.empty() || !object.IsActiveInTree())
        return;
    Object& left = Object::Make("AfterImage", object.Parent());
    left.Add<Canvas>().SetOrder(shown.back().how.order, shown.back().how.layer);
    auto& image = left.Add<AfterImage>();
    const float scale = Canvas::ScaleFor(Screen::Size());
    engine::Draw(shown, image.m_picture, {{scale, 0}, {0, scale}, {0, 0}});
    for (Texture* texture : image.m_picture.Textures())
        image.m_textures.emplace_back(texture);
    TweenTo(left, TweenKind::Alpha, 0, seconds).Then(left, [&left] { left.Destroy(); });
}

void AfterImage::Draw(Batch& batch, const Matrix&, Color color)
{
    if (std::ranges::all_of(m_textures, [](const auto& texture) { return bool(texture); }))
        batch.Add(m_picture, color.a);
}

static const Registered<AfterImage> s_afterImage;

} // namespace engine
