#pragma once

#include "engine/object/component.h"
#include "engine/object/matrix.h"

#include <vector>

namespace engine {

class Batch;

// Something that stands in the world and is drawn by the cameras: by sorting layer, then order, then depth first as
// their template lists them. Switching one off and on doesn't change its place.
class Renderer : public Component {
public:
    static constexpr float PIXELS_PER_UNIT = 100;

    int Layer() const { return m_layer; }
    int Order() const { return m_order; }
    void SetOrder(int order) { SetOrder(order, m_layer); }
    void SetOrder(int order, int layer);

    // Where its brightness comes from: the light of the place; itself, as with glass, sparks and marks; or it is light, and
    // adds its colour to what lies below. See PlaceLight.
    enum class Lit { ByPlace, ByItself, Adds };
    Lit LitBy() const { return m_lit; }

    // `view` leads from the world to pixels.
    virtual void Draw(Batch& batch, const Matrix& view) = 0;

    // In the order in which they are drawn. One that was destroyed in this frame is still there, and doesn't run.
    static const std::vector<Renderer*>& InOrder();

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    friend void Register(ClassOf<Renderer>&);

    int m_layer = 0;
    int m_order = 0;
    Lit m_lit = Lit::ByPlace;

private:
    size_t m_index = 0;            // in the list
    uint64_t m_birth = ++s_births; // templates are built depth first

    static inline uint64_t s_births = 0;
    static inline std::vector<Renderer*> s_running;
    static inline bool s_inOrder = true;
};

std::vector<std::pair<std::string_view, Renderer::Lit>> Words(Renderer::Lit);

} // namespace engine
