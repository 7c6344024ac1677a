#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

// Something on the screen that has to be seen: words step aside for it. Some may lie on a figure, if they belong to one.
class CUIKeepsClear : public engine::Listed<CUIKeepsClear> {
public:
    bool IsSeen() const;

    bool bFigure = false;
};

// The ground of a window, or what darkens all behind it. Words in front of that mind only what is in front, too.
class CUIBackdrop : public engine::Listed<CUIBackdrop> {};

// In pixels of the screen. Empty when the object is in no canvas.
engine::Box BoxOnScreen(const engine::Object& object);
engine::Box BoxOnScreen(const engine::Object& object, const engine::Box& part); // which is told in its own units
float PixelsOfUnit(const engine::Object& object);
bool Meet(const engine::Box& a, const engine::Box& b);
