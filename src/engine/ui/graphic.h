#pragma once

#include "engine/draw/color.h"
#include "engine/ui/part.h"

namespace engine {

class Batch;

// Whatever is seen of the interface.
class Graphic : public InterfacePart {
public:
    Color GetColor() const { return m_color; }
    void SetColor(Color color) { m_color = color; }
    float Alpha() const { return m_color.a; }
    // Keeps the rest of the colour.
    void SetAlpha(float alpha) { m_color.a = alpha; }

    // Whether pointers hit it.
    bool TakesHits() const { return m_takesHits; }
    void SetTakesHits(bool takes) { m_takesHits = takes; }
    // Whether it is hit at this place of the canvas' world; most are all over their rectangle.
    virtual bool IsAt(glm::vec2 point) const { return GetObject().GetRect()->Contains(point); }

    // What a control lays over its colour while it is pressed or can't be. The colour itself stays what it is.
    Color Tint() const { return m_tint; }
    void SetTint(Color tint) { m_tint = tint; }

    void Show(const Showing& showing, std::vector<Shown>& shown) override { shown.push_back({this, showing}); }
    // Fills its rectangle; `place` leads from there to pixels. `color` is its own under all that lies over it.
    // What draws nothing can still be hit.
    virtual void Draw(Batch&, const Matrix&, Color) {}

protected:
    friend void Register(ClassOf<Graphic>&);

    Box OwnBox() const { return {GetObject().GetRect()->Min(), GetObject().GetRect()->Max()}; }

    Color m_color;
    bool m_takesHits = true;

private:
    Color m_tint;
};

} // namespace engine
