#include "engine/object/running.h"

#include <algorithm>

namespace engine {

void RunningList::Add(Component& component)
{
    if (m_components.size() == m_components.capacity() && m_walks == 0)
        Tidy(); // nobody may have walked for long, and those who left would pile up
    component.*m_place = uint32_t(m_components.size());
    m_components.push_back(&component);
    m_isTidy = false;
}

void RunningList::Remove(Component& component)
{
    m_components[component.*m_place] = nullptr;
    m_isTidy = false;
}

size_t RunningList::BeginWalk()
{
    if (m_walks++ == 0)
        Tidy();
    return m_components.size();
}

void RunningList::Tidy()
{
    if (std::exchange(m_isTidy, true))
        return;
    std::erase(m_components, nullptr);
    if (m_isBefore) { // mostly all stand right but for those that came last
        const auto isBefore = [this](const Component* a, const Component* b) { return m_isBefore(*a, *b); };
        const auto newest = std::is_sorted_until(m_components.begin(), m_components.end(), isBefore);
        std::sort(newest, m_components.end(), isBefore);
        std::inplace_merge(m_components.begin(), newest, m_components.end(), isBefore);
    }
    for (size_t i = 0; i < m_components.size(); ++i)
        m_components[i]->*m_place = uint32_t(i);
}

} // namespace engine
