#pragma once

#include "engine/draw/color.h"
#include "engine/ui/part.h"

namespace engine {

// Whatever is seen of the interface.
class Graphic : public InterfacePart {
public:
    // Whether pointers hit it.
    bool TakesHits() const { return m_takesHits; }
    void SetTakesHits(bool takes) { m_takesHits = takes; }

    // What a control lays over its colour while it is pressed or can't be. The colour itself stays what it is.
    Color Tint() const { return m_tint; }
    void SetTint(Color tint) { m_tint = tint; }

    void Show(const Showing& showing, std::vector<Shown>& shown) override { shown.push_back({this, showing}); }

protected:
    bool m_takesHits = true;

private:
    Color m_tint;
};

} // namespace engine
