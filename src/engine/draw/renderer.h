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
};

} // namespace engine
