#include "engine/tween/tween_kind.h"

#include "engine/app/log.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

#include <limits>

namespace engine {

namespace {

constexpr int ALL = -1;

// What a pair of methods tells about the class and the value that they belong to.
template <class>
struct Getter;
template <class T, class V>
struct Getter<V (T::*)() const> {
    using Class = T;
    using Value = std::decay_t<V>;
};

template <class T>
Tracked* FindOn(Object& object)
{
    if constexpr (std::is_same_v<T, Object>)
        return &object;
    else
        return object.Get<T>();
}

glm::vec4 Widen(float value)
{
    return glm::vec4(value);
}

glm::vec4 Widen(glm::vec2 value)
{
    return {value, 0, 0};
}

glm::vec4 Widen(Color value)
{
    return {value.r, value.g, value.b, value.a};
}

template <class V>
V Narrow(glm::vec4 value)
{
    if constexpr (std::is_same_v<V, float>)
        return value.x;
    else if constexpr (std::is_same_v<V, Color>)
        return {value.x, value.y, value.z, value.w};
    else
        return V(value);
}

// A kind whose value has a getter and a setter, as a whole or one axis of it.
template <auto Get, auto Set, int Axis = ALL>
constexpr TweenProperty Property(TweenKind kind)
{
    using Class = typename Getter<decltype(Get)>::Class;
    using Value = typename Getter<decltype(Get)>::Value;
    return {kind, FindOn<Class>,
            [](const Tracked& target) {
                const glm::vec4 value = Widen((static_cast<const Class&>(target).*Get)());
                return Axis == ALL ? value : glm::vec4(value[std::max(Axis, 0)]);
            },
            [](Tracked& target, glm::vec4 value) {
                Class& owner = static_cast<Class&>(target);
                if constexpr (Axis != ALL) {
                    glm::vec4 whole = Widen((owner.*Get)());
                    whole[Axis] = value.x;
                    value = whole;
                }
                (owner.*Set)(Narrow<Value>(value));
            }};
}

// From here a turn to a wanted angle goes the way that one would expect.
glm::vec4 AngleOf(const Tracked& target)
{
    const float angle = static_cast<const Object&>(target).LocalRotation();
    return glm::vec4(angle > 180 ? angle - 360 : angle);
}

void SetAngle(Tracked& target, glm::vec4 value)
{
    static_cast<Object&>(target).SetLocalRotation(value.x);
}

glm::vec4 NumberOf(const Tracked& target)
{
    return glm::vec4(std::strtof(static_cast<const Text&>(target).GetText().c_str(), nullptr));
}

void SetNumber(Tracked& target, glm::vec4 value)
{
    static_cast<Text&>(target).SetText(fmt::format("{}", std::lround(value.x)));
}

glm::vec4 Nothing(const Tracked&)
{
    return glm::vec4(0);
}

void SetTyped(Tracked& target, glm::vec4 part)
{
    Text& text = static_cast<Text&>(target);
    const int all = std::numeric_limits<int>::max(); // also of a text that grows by a change of language
    text.ShowCharacters(part.x < 1 ? int(part.x * float(CountCharacters(text.GetText()))) : all);
}

// Where a kind has several lines, the first that the object has counts.
constexpr TweenProperty PROPERTIES[] = {
    Property<&Object::Position, &Object::SetPosition>(TweenKind::Position),
    Property<&Object::LocalPosition, &Object::SetLocalPosition>(TweenKind::LocalPosition),
    Property<&Object::LocalScale, &Object::SetLocalScale>(TweenKind::Scale),
    Property<&Object::LocalScale, &Object::SetLocalScale, 0>(TweenKind::ScaleX),
    Property<&Object::LocalScale, &Object::SetLocalScale, 1>(TweenKind::ScaleY),
    {TweenKind::Rotation, FindOn<Object>, AngleOf, SetAngle},
    Property<&Rect::AnchoredPosition, &Rect::SetAnchoredPosition>(TweenKind::AnchoredPosition),
    Property<&Rect::AnchoredPosition, &Rect::SetAnchoredPosition, 0>(TweenKind::AnchoredX),
    Property<&Rect::AnchoredPosition, &Rect::SetAnchoredPosition, 1>(TweenKind::AnchoredY),
    Property<&Rect::Size, &Rect::SetSize>(TweenKind::Size),
    Property<&Rect::Width, &Rect::SetWidth>(TweenKind::Width),
    Property<&Rect::Height, &Rect::SetHeight>(TweenKind::Height),
    Property<&Graphic::GetColor, &Graphic::SetColor>(TweenKind::Color),
    Property<&SpriteRenderer::GetColor, &SpriteRenderer::SetColor>(TweenKind::Color),
    Property<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(TweenKind::Alpha),
    Property<&Graphic::Alpha, &Graphic::SetAlpha>(TweenKind::Alpha),
    Property<&SpriteRenderer::Alpha, &SpriteRenderer::SetAlpha>(TweenKind::Alpha),
    Property<&Image::Fill, &Image::SetFill>(TweenKind::Fill),
    Property<&Slider::Value, &Slider::SetValue>(TweenKind::SliderValue),
    Property<&Camera::Size, &Camera::SetSize>(TweenKind::CameraSize),
    {TweenKind::Number, FindOn<Text>, NumberOf, SetNumber},
    {TweenKind::Typed, FindOn<Text>, Nothing, SetTyped},
};

std::string_view WordOf(TweenKind kind)
{
    for (const auto& [word, known] : Words(kind)) {
        if (known == kind)
            return word;
    }
    return {};
}

} // namespace

std::vector<std::pair<std::string_view, TweenKind>> Words(TweenKind)
{
    return {{"position", TweenKind::Position},
            {"local-position", TweenKind::LocalPosition},
            {"anchored-position", TweenKind::AnchoredPosition},
            {"anchored-x", TweenKind::AnchoredX},
            {"anchored-y", TweenKind::AnchoredY},
            {"scale", TweenKind::Scale},
            {"scale-x", TweenKind::ScaleX},
            {"scale-y", TweenKind::ScaleY},
            {"rotation", TweenKind::Rotation},
            {"size", TweenKind::Size},
            {"width", TweenKind::Width},
            {"height", TweenKind::Height},
            {"color", TweenKind::Color},
            {"alpha", TweenKind::Alpha},
            {"fill", TweenKind::Fill},
            {"slider-value", TweenKind::SliderValue},
            {"camera-size", TweenKind::CameraSize},
            {"number", TweenKind::Number},
            {"typed", TweenKind::Typed}};
}

bool ReadValue(std::string_view text, TweenValue& value)
{
    Color color;
    glm::vec2 point;
    float number = 0;
    if (ReadValue(text, number))
        value = number;
    else if (ReadValue(text, point))
        value = point;
    else if (ReadValue(text, color))
        value = color;
    else
        return false;
    return true;
}

const TweenProperty* TweenProperty::Find(Object& object, TweenKind kind)
{
    for (const TweenProperty& property : PROPERTIES) {
        if (property.kind == kind && property.find(object))
            return &property;
    }
    log::Warning("{} has no {} to tween", object.Name(), WordOf(kind));
    return nullptr;
}

} // namespace engine
