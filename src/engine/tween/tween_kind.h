#pragma once

#include "engine/draw/color.h"
#include "engine/draw/texture.h"
#include "engine/object/object.h"

#include <glm/vec4.hpp>

namespace engine {

// What of an object can move by itself: in a tween, a clip or a timeline. "X" and "Y" leave the other axis to others.
enum class TweenKind {
    Position,     // in the world
    BodyPosition, // the same, but what is solid stops it
    LocalPosition,
    AnchoredPosition,
    AnchoredX,
    AnchoredY,
    Scale,
    ScaleX,
    ScaleY,
    Rotation, // local, in degrees, from the present angle between -180 and 180
    Size,
    Width,
    Height,
    Color,
    Alpha,
    Fill,
    SliderValue,
    CameraSize,
    Number, // that a text shows
    Typed,  // how much of a text shows, from 0 to 1
    Tint,   // multiplies the colours of all pictures of the world on the object and below it
    Active, // switches the object: 0 or 1
    Picture,
};
std::vector<std::pair<std::string_view, TweenKind>> Words(TweenKind);

// Where a tween goes to: one number for every axis, a point, a colour, or a picture.
struct TweenValue {
    TweenValue() = default;
    TweenValue(float all) : numbers(all) {}
    TweenValue(float x, float y) : numbers(x, y, 0, 0) {}
    TweenValue(glm::vec2 point) : numbers(point, 0, 0) {}
    TweenValue(glm::vec4 given) : numbers(given) {}
    TweenValue(Color color) : numbers(color.r, color.g, color.b, color.a) {}
    TweenValue(Ref<Sprite> given) : picture(given) {}

    bool operator==(const TweenValue&) const = default;

    glm::vec4 numbers{0};
    Ref<Sprite> picture;
};
// "1", "105 0" or "#RRGGBBAA".
bool ReadValue(std::string_view text, TweenValue& value);

struct TweenProperty;

// What moves: a kind, and the object or the component that has it, looked for once.
class TweenTarget {
public:
    // False when nothing on the object has it; with a warning, if it must.
    static TweenTarget Find(Object& object, TweenKind kind, Need need = Need::Required);
    TweenTarget() = default;

    // Whether it is still there.
    explicit operator bool() const { return bool(m_owner); }
    bool operator==(const TweenTarget&) const = default;
    TweenKind Kind() const;
    TweenValue Get() const;
    void Set(const TweenValue& value) const;
    // A part of the way; switches and pictures change when all of it is done.
    void SetBetween(const TweenValue& from, const TweenValue& to, float part) const;

private:
    const TweenProperty* m_property = nullptr;
    Ref<Tracked> m_owner;
};

} // namespace engine
