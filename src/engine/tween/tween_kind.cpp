#include "engine/tween/tween_kind.h"

#include "engine/app/log.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"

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

template <class V>
V Narrow(glm::vec4 value)
{
    if constexpr (std::is_same_v<V, float>)
        return value.x;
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
            [](Tracked& target, glm::vec4 value, const std::string&) {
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

void SetAngle(Tracked& target, glm::vec4 value, const std::string&)
{
    static_cast<Object&>(target).SetLocalRotation(value.x);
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
};

std::string_view WordOf(TweenKind kind)
{
    for (const auto& [word, known] : Words(kind)) {
        if (known == kind)
            return word;
    }
    return {};
}

bool ReadColour(std::string_view digits, glm::vec4& colour)
{
    colour.w = 1;
    if (digits.size() != 6 && digits.size() != 8)
        return false;
    for (int i = 0; i < int(digits.size()) / 2; ++i) {
        const char* pair = digits.data() + 2 * i;
        int part = 0;
        if (std::from_chars(pair, pair + 2, part, 16).ptr != pair + 2)
            return false;
        colour[i] = float(part) / 255;
    }
    return true;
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
            {"colour", TweenKind::Colour},
            {"alpha", TweenKind::Alpha},
            {"fill", TweenKind::Fill},
            {"slider-value", TweenKind::SliderValue},
            {"camera-size", TweenKind::CameraSize},
            {"number", TweenKind::Number},
            {"typed", TweenKind::Typed}};
}

bool ReadValue(std::string_view text, TweenValue& value)
{
    if (text.starts_with('#'))
        return ReadColour(text.substr(1), value.numbers);
    glm::vec2 point;
    float number = 0;
    if (ReadValue(text, point))
        value = point;
    else if (ReadValue(text, number))
        value = number;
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
