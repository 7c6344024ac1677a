#pragma once

#include "engine/draw/color.h"
#include "engine/object/object.h"

#include <glm/vec4.hpp>

namespace engine {

// What of an object can move by itself. "X" and "Y" leave the other axis to others.
enum class TweenKind {
    Position, // in the world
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
};
std::vector<std::pair<std::string_view, TweenKind>> Words(TweenKind);

// Where a tween goes to: one number for every axis, a point, or a colour.
struct TweenValue {
    TweenValue() = default;
    TweenValue(float all) : numbers(all) {}
    TweenValue(float x, float y) : numbers(x, y, 0, 0) {}
    TweenValue(glm::vec2 point) : numbers(point, 0, 0) {}
    TweenValue(glm::vec4 given) : numbers(given) {}
    TweenValue(Color color) : numbers(color.r, color.g, color.b, color.a) {}

    glm::vec4 numbers{0};
};
// "1", "105 0" or "#RRGGBBAA".
bool ReadValue(std::string_view text, TweenValue& value);

// The one way to read and write a kind on an object, or on the component that has it.
struct TweenProperty {
    TweenKind kind;
    Tracked* (*find)(Object& object);
    glm::vec4 (*get)(const Tracked& target);
    void (*set)(Tracked& target, glm::vec4 value);

    // None, with a warning, when nothing on the object has it.
    static const TweenProperty* Find(Object& object, TweenKind kind);
};

} // namespace engine
