#include "engine/draw/renderer.h"

#include "engine/object/register.h"

namespace engine {

void Renderer::SetOrder(int order, int layer)
{
    if (order == m_order && layer == m_layer)
        return;
    m_order = order;
    m_layer = layer;
    NeedOrder();
}

void Register(ClassOf<Renderer>& c)
{
    c.Field("layer", &Renderer::m_layer);
    c.Field("order", &Renderer::m_order);
}

} // namespace engine
