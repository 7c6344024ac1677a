/*
 * Lets very different properties move through one type of value. PROPERTIES holds rows of
 * functions that find the owner of a kind, read it and write it. TweenTarget::Find() picks a row
 * once and keeps it with the owner; Get(), Set() and SetBetween() then go through that pair.
 * Owners are cast back without a check, so the finder of a row must return the very class that its
 * getter and setter expect. Most rows are built by Property() from two methods, the others are
 * written out because they convert, count or reach several components.
 */
#include "engine/tween/tween_kind.h"

#include "engine/app/log.h"
#include "engine/draw/camera.h"
#include "engine/draw/shape_renderer.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/physics/body.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

#include <limits>

namespace engine {

// The one way to read and write a kind on an object, or on the component that has it.
struct TweenProperty {
    TweenKind kind;
    // Null when the object lacks the component; the search then goes on to the next row of the
    // kind.
    Tracked* (*find)(Object& object);
    TweenValue (*get)(const Tracked& owner);
    void (*set)(Tracked& owner, const TweenValue& value);
    bool isSwitch = false; // there is nothing between one value and the next
};

namespace {

constexpr int ALL = -1;

// What a pair of methods tells about the class and the value that they belong to.
template <class>
struct Getter;
// Matches const methods without arguments. The decay strips references and const, so that Value
// can be a local copy which a setter of one axis may change.
template <class T, class V>
struct Getter<V (T::*)() const> {
    using Class = T;
    using Value = std::decay_t<V>;
};

// The object owns some kinds itself, such as its position; others belong to a component on it.
template <class T>
Tracked* FindOn(Object& object)
{
    if constexpr (std::is_same_v<T, Object>)
        return &object;
    else
        return object.Get<T>();
}

// The way back from the common value to the type that a setter takes. Numbers that the type has no
// room for are dropped: a float keeps x, a point x and y. A switch counts as on from 0.5.
template <class V>
V Narrow(const TweenValue& value)
{
    const glm::vec4 numbers = value.numbers;
    if constexpr (std::is_same_v<V, Sprite*>)
        return value.picture.Get();
    else if constexpr (std::is_same_v<V, bool>)
        return numbers.x >= 0.5f;
    else if constexpr (std::is_same_v<V, float>)
        return numbers.x;
    else if constexpr (std::is_same_v<V, Color>)
        return {numbers.x, numbers.y, numbers.z, numbers.w};
    else
        return V(numbers);
}

// A kind whose value has a getter and a setter, as a whole or one axis of it.
template <auto Get, auto Set, int Axis = ALL>
constexpr TweenProperty Property(TweenKind kind)
{
    using Class = typename Getter<decltype(Get)>::Class;
    using Value = typename Getter<decltype(Get)>::Value;
    // The lambdas capture nothing, so they become plain function pointers and the table can be
    // built at compile time.
    return {kind, FindOn<Class>,
            [](const Tracked& owner) -> TweenValue {
                const Value value = (static_cast<const Class&>(owner).*Get)();
                if constexpr (Axis == ALL)
                    return TweenValue(value);
                else
                    return TweenValue(value[Axis]);
            },
            [](Tracked& owner, const TweenValue& value) {
                Class& target = static_cast<Class&>(owner);
                if constexpr (Axis == ALL) {
                    (target.*Set)(Narrow<Value>(value));
                } else {
                    // Read anew at every step, so that the other axis keeps what somebody else
                    // gave it meanwhile. Two tweens, one on each axis, can therefore run together.
                    Value whole = (target.*Get)();
                    whole[Axis] = value.numbers.x;
                    (target.*Set)(whole);
                }
            },
            std::is_same_v<Value, bool> || std::is_same_v<Value, Sprite*>};
}

// From here a turn to a wanted angle goes the way that one would expect.
TweenValue AngleOf(const Tracked& owner)
{
    // An angle of 270 is read as -90, so a tween to 0 turns by 90 degrees and not back by 270.
    const float angle = static_cast<const Object&>(owner).LocalRotation();
    return angle > 180 ? angle - 360 : angle;
}

void SetAngle(Tracked& owner, const TweenValue& value)
{
    static_cast<Object&>(owner).SetLocalRotation(value.numbers.x);
}

TweenValue NumberOf(const Tracked& owner)
{
    // Takes the number that the text begins with, and 0 when there is none: a label with "12"
    // counts on from 12.
    return std::strtof(static_cast<const Text&>(owner).GetText().c_str(), nullptr);
}

void SetNumber(Tracked& owner, const TweenValue& value)
{
    // Rounded to whole numbers, so 2.4 shows as 2 and 2.5 as 3. The whole text is replaced,
    // including any words around the number.
    static_cast<Text&>(owner).SetText(fmt::format("{}", std::lround(value.numbers.x)));
}

// The reading half of Typed: such a tween starts from no characters, whatever the label shows at
// the time.
TweenValue Nothing(const Tracked&)
{
    return 0;
}

void SetTyped(Tracked& owner, const TweenValue& value)
{
    const float part = value.numbers.x;
    Text& text = static_cast<Text&>(owner);
    const int all = std::numeric_limits<int>::max(); // also of a text that grows by a change of language
    // Counted again at each call, so the text may change on the way. Half of nine characters shows
    // four, as the fraction is cut off.
    text.ShowCharacters(part < 1 ? int(part * float(CountCharacters(text.GetText()))) : all);
}

TweenValue TintOf(const Tracked& owner)
{
    // One picture has to speak for all: the first one found gives the start, and white, which
    // changes nothing when multiplied, stands in when there is none.
    const auto* picture = static_cast<const Object&>(owner).GetBelow<SpriteRenderer>();
    return picture ? picture->Tint() : Color::White;
}

void SetTint(Tracked& owner, const TweenValue& value)
{
    // Looked up at each call, so pictures that join below during the tween are tinted from the
    // next step on.
    for (SpriteRenderer* picture : static_cast<const Object&>(owner).GetAllBelow<SpriteRenderer>())
        picture->SetTint(Narrow<Color>(value));
}

// Where a kind has several lines, the first that the object has counts.
constexpr TweenProperty PROPERTIES[] = {
    Property<&Object::Position, &Object::SetPosition>(TweenKind::Position),
    Property<&Body::Position, &Body::MoveTo>(TweenKind::BodyPosition),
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
    Property<&ShapeRenderer::Alpha, &ShapeRenderer::SetAlpha>(TweenKind::Alpha),
    Property<&Image::Fill, &Image::SetFill>(TweenKind::Fill),
    Property<&Slider::Value, &Slider::SetValue>(TweenKind::SliderValue),
    Property<&Camera::Size, &Camera::SetSize>(TweenKind::CameraSize),
    {TweenKind::Number, FindOn<Text>, NumberOf, SetNumber},
    {TweenKind::Typed, FindOn<Text>, Nothing, SetTyped},
    {TweenKind::Tint, FindOn<Object>, TintOf, SetTint},
    Property<&Object::IsActive, &Object::SetActive>(TweenKind::Active),
    Property<&Image::GetSprite, &Image::SetSprite>(TweenKind::Picture),
    Property<&SpriteRenderer::GetSprite, &SpriteRenderer::SetSprite>(TweenKind::Picture),
};

// Only for the warning in Find(). A kind that is absent from Words() gives an empty word.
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
            {"body-position", TweenKind::BodyPosition},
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
            {"typed", TweenKind::Typed},
            {"tint", TweenKind::Tint},
            {"active", TweenKind::Active},
            {"picture", TweenKind::Picture}};
}

bool ReadValue(std::string_view text, TweenValue& value)
{
    Color color;
    glm::vec2 point;
    float number = 0;
    // The types of the three locals choose the overloads, so this does not call itself. A single
    // number fills all four places: "2" scales both axes alike. When nothing fits, `value` stays
    // as it was.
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

TweenTarget TweenTarget::Find(Object& object, TweenKind kind, Need need)
{
    TweenTarget target;
    for (const TweenProperty& property : PROPERTIES) {
        if (property.kind != kind)
            continue;
        // A miss is no failure yet: Alpha tries a CanvasGroup, then a Graphic, a SpriteRenderer
        // and a ShapeRenderer. The order of the rows decides when an object has several of them.
        if (Tracked* owner = property.find(object)) {
            // The table lives as long as the program, so the plain pointer stays valid, and two
            // targets are equal when row and owner are the same.
            target.m_property = &property;
            target.m_owner = owner;
            return target;
        }
    }
    if (need == Need::Required)
        log::Warning("{} has no {} to move", object.Name(), WordOf(kind));
    return target;
}

TweenKind TweenTarget::Kind() const
{
    return m_property->kind;
}

TweenValue TweenTarget::Get() const
{
    // The owner must still be there: callers test the target first, as it turns false when the
    // owner goes.
    return m_property->get(*m_owner);
}

void TweenTarget::Set(const TweenValue& value) const
{
    m_property->set(*m_owner, value);
}

void TweenTarget::SetBetween(const TweenValue& from, const TweenValue& to, float part) const
{
    // A picture cannot be blended, and the sum below carries numbers only, so it would lose the
    // picture. For numbers the part may lie outside 0 to 1: from 0 to 10, a part of -0.09 gives
    // -0.9.
    if (m_property->isSwitch)
        Set(part < 1 ? from : to);
    else
        Set(from.numbers + (to.numbers - from.numbers) * part);
}

} // namespace engine
