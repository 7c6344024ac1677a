#include "engine/draw/renderer.h"

#include "engine/object/register.h"

namespace engine {

void Renderer::SetOrder(int order, int layer)
{
    if (order == m_order && layer == m_layer)
        return;
    m_order = order;
    m_layer = layer;
    s_inOrder = false;
}

const std::vector<Renderer*>& Renderer::InOrder()
{
    if (std::exchange(s_inOrder, true))
        return s_running;
    std::erase(s_running, nullptr);
    std::sort(s_running.begin(), s_running.end(), [](const Renderer* a, const Renderer* b) {
        return std::tie(a->m_layer, a->m_order, a->m_birth) < std::tie(b->m_layer, b->m_order, b->m_birth);
    });
    for (size_t i = 0; i < s_running.size(); ++i)
        s_running[i]->m_index = i;
    return s_running;
}

void Renderer::OnEnabled()
{
    m_index = s_running.size();
    s_running.push_back(this);
    s_inOrder = false;
}

void Renderer::OnDisabled()
{
    s_running[m_index] = nullptr;
    s_inOrder = false;
}

std::vector<std::pair<std::string_view, Renderer::Lit>> Words(Renderer::Lit)
{
    return {{"place", Renderer::Lit::ByPlace}, {"itself", Renderer::Lit::ByItself}, {"adds", Renderer::Lit::Adds}};
}

void Register(ClassOf<Renderer>& c)
{
    c.Field("layer", &Renderer::m_layer);
    c.Field("order", &Renderer::m_order);
    c.Field("light", &Renderer::m_lit);
}

} // namespace engine
