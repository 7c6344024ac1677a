#include "engine/draw/place_light.h"

#include "engine/object/object.h"
#include "engine/object/register.h"

#include <glm/geometric.hpp>

namespace engine {

const PlaceLight* PlaceLight::Now()
{
    const PlaceLight* newest = nullptr;
    for (const PlaceLight& light : Running())
        newest = &light;
    return newest;
}

Batch::Light PlaceLight::SeenBy(const Matrix& view) const
{
    if (!picture)
        return {};
    const Matrix covered{{to.x - from.x, 0}, {0, to.y - from.y}, from};
    Batch::Light light{picture.Get(), (view * covered).Inverse()};
    light.softness = 0.065f; // so that one finds who lives there, and what can be used
    for (const Sight& sight : Sight::Running())
        light.sight = {view.Point(sight.GetObject().Position()), glm::length(view.x) * sight.radius, sight.brightness};
    return light;
}

Color PlaceLight::LeastOf(const Renderer& renderer) const
{
    const bool isLit = renderer.LitBy() == Renderer::Lit::ByPlace || renderer.LitBy() == Renderer::Lit::Seen;
    if (!isLit || renderer.Layer() >= air)
        return Color::White;
    return renderer.Layer() == living || renderer.LitBy() == Renderer::Lit::Seen ? least : Color::Black;
}

void Register(ClassOf<PlaceLight>& c)
{
    c.Field("from", &PlaceLight::from);
    c.Field("to", &PlaceLight::to);
    c.Field("color", &PlaceLight::color);
    c.Field("strength", &PlaceLight::strength);
    c.Field("shade", &PlaceLight::shade);
    c.Field("sun", &PlaceLight::sun);
    c.Field("least", &PlaceLight::least);
    c.Field("living", &PlaceLight::living);
    c.Field("air", &PlaceLight::air);
    c.Field("picture", &PlaceLight::picture);
}
static const Registered<PlaceLight> s_placeLight;

void Register(ClassOf<Sight>& c)
{
    c.Field("brightness", &Sight::brightness);
    c.Field("radius", &Sight::radius);
}
static const Registered<Sight> s_sight;

void Register(ClassOf<LightArea>& c)
{
    c.Field("color", &LightArea::color);
    c.Field("strength", &LightArea::strength);
    c.Field("shade", &LightArea::shade);
    c.Field("points", &LightArea::points);
    c.Field("soft", &LightArea::soft);
}
static const Registered<LightArea> s_lightArea;

void Register(ClassOf<Lamp>& c)
{
    c.Field("color", &Lamp::color);
    c.Field("strength", &Lamp::strength);
    c.Field("radius", &Lamp::radius);
}
static const Registered<Lamp> s_lamp;

} // namespace engine
