#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

#include <tuple>

namespace engine {

class Batch;

// Something that stands in the world and is drawn by the cameras: by sorting layer, then order, then depth first as
// their template lists them.
class Renderer : public Listed<Renderer> {
public:
    static constexpr float PIXELS_PER_UNIT = 100;

    int Layer() const { return m_layer; }
    int Order() const { return m_order; }
    void SetOrder(int order) { SetOrder(order, m_layer); }
    void SetOrder(int order, int layer);

    // Where its brightness comes from: the light of the place; the same, but never darker than who lives there, for what
    // has to be made out; itself, as with glass, sparks and marks; or it is light, and adds its colour to what lies below.
    // See PlaceLight.
    enum class Lit { ByPlace, Seen, ByItself, Adds };
    Lit LitBy() const { return m_lit; }
    // What it does to the light of its place, when that is made: lamps don't shine through a wall, and what stands high
    // throws a shade of this length while the sun shines.
    bool CutsLight() const { return m_cutsLight; }
    float ShadeLength() const { return m_shade; }

    // `view` leads from the world to pixels.
    virtual void Draw(Batch& batch, const Matrix& view) = 0;

    bool IsBefore(const Renderer& other) const
    {
        return std::tie(m_layer, m_order) < std::tie(other.m_layer, other.m_order);
    }

protected:
    friend void Register(ClassOf<Renderer>&);

    int m_layer = 0;
    int m_order = 0;
    Lit m_lit = Lit::ByPlace;
    bool m_cutsLight = false;
    float m_shade = 0;
};

std::vector<std::pair<std::string_view, Renderer::Lit>> Words(Renderer::Lit);

} // namespace engine
