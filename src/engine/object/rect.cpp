#include "engine/object/rect.h"

#include "engine/app/log.h"
#include "engine/object/object.h"

#include <glm/common.hpp>

namespace engine {

void Rect::Begin(const Start& start)
{
    m_anchorMin = start.anchorMin;
    m_anchorMax = start.anchorMax;
    m_pivot = start.pivot;
    m_position = start.position;
    m_extra = start.extra;
    Place();
}

void Rect::SetSize(glm::vec2 size)
{
    if (size == m_size)
        return;
    m_extra = size - ParentSize() * (m_anchorMax - m_anchorMin);
    Place();
}

void Rect::SetAnchoredPosition(glm::vec2 position)
{
    m_position = position;
    Place();
}

void Rect::SetPivot(glm::vec2 pivot)
{
    m_pivot = pivot;
    Place();
    PlaceChildren();
}

void Rect::SetAnchors(glm::vec2 min, glm::vec2 max)
{
    m_anchorMin = min;
    m_anchorMax = max;
    Place();
}

void Rect::Fill(float left, float bottom, float right, float top)
{
    m_anchorMin = {0, 0};
    m_anchorMax = {1, 1};
    m_extra = -glm::vec2(left + right, bottom + top);
    m_position = glm::mix(glm::vec2(left, bottom), -glm::vec2(right, top), m_pivot);
    Place();
}

bool Rect::Contains(glm::vec2 worldPoint) const
{
    const glm::vec2 point = GetObject().WorldMatrix().Inverse().Point(worldPoint);
    const glm::vec2 min = Min();
    const glm::vec2 max = Max();
    return point.x >= min.x && point.x < max.x && point.y >= min.y && point.y < max.y;
}

std::array<glm::vec2, 4> Rect::Corners() const
{
    const Matrix& world = GetObject().WorldMatrix();
    const glm::vec2 min = Min();
    const glm::vec2 max = Max();
    return {world.Point(min), world.Point({min.x, max.y}), world.Point(max), world.Point({max.x, min.y})};
}

glm::vec2 Rect::ParentSize() const
{
    const Object* parent = GetObject().Parent();
    return parent && parent->GetRect() ? parent->GetRect()->Size() : glm::vec2(0);
}

glm::vec2 Rect::Reference() const
{
    const Object* parent = GetObject().Parent();
    if (!parent || !parent->GetRect())
        return {0, 0};
    const Rect& outer = *parent->GetRect();
    return outer.Min() + outer.Size() * glm::mix(m_anchorMin, m_anchorMax, m_pivot);
}

void Rect::Place()
{
    m_placing = true;
    GetObject().SetLocalPosition(Reference() + m_position);
    m_placing = false;

    const glm::vec2 size = ParentSize() * (m_anchorMax - m_anchorMin) + m_extra;
    if (size == m_size)
        return;
    m_size = size;
    PlaceChildren();
    if (m_changing == 8) {
        log::Error("the size of {} changes without end", GetObject().Name());
        return;
    }
    ++m_changing;
    m_sizeChanged();
    --m_changing;
}

void Rect::PlaceChildren()
{
    for (Object& child : GetObject().Children()) {
        if (child.GetRect())
            child.GetRect()->Place();
    }
}

void Rect::FollowPosition()
{
    if (!m_placing)
        m_position = GetObject().LocalPosition() - Reference();
}

} // namespace engine
