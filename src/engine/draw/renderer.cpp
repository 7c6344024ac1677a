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

std::vector<std::pair<std::string_view, Renderer::Lit>> Words(Renderer::Lit)
{
    return {{"place", Renderer::Lit::ByPlace},
            {"seen", Renderer::Lit::Seen},
            {"itself", Renderer::Lit::ByItself},
            {"adds", Renderer::Lit::Adds}};
}

void Register(ClassOf<Renderer>& c)
{
    c.Field("layer", &Renderer::m_layer);
    c.Field("order", &Renderer::m_order);
    c.Field("light", &Renderer::m_lit);
    c.Field("cutsLight", &Renderer::m_cutsLight);
    c.Field("shade", &Renderer::m_shade);
}

} // namespace engine
