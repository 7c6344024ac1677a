/*
 * Derives a rectangle's local position and real size from its anchors, pivot, position and extra
 * size. The setters store these inputs and go through Place; a new size runs down to the children
 * at once, while the need for layout climbs from parent to parent until the top one lists itself
 * in s_toLayOut. The size callback comes after that, or is queued in s_resized while a layout
 * runs.
 */
#include "engine/object/rect.h"

#include "engine/app/guard.h"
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
    // PlaceIn's formula solved for m_extra: in a parent 400 wide with anchors 0 and 1, a width of
    // 300 gives -100, and 400 * 1 - 100 is 300 again.
    m_extra = size - SizeOf(ParentRect()) * (m_anchorMax - m_anchorMin);
    Place();
}

void Rect::SetAnchoredPosition(glm::vec2 position)
{
    m_position = position;
    Place();
    MovedByHand();
}

void Rect::SetAlong(int axis, float inset, float size)
{
    const float pivot = m_pivot[axis];
    const float anchor = float(axis);
    // The y axis points up, so an inset from the top counts downwards: inset 10, size 40 and pivot
    // 0.5 give -30, and the top edge lies at -30 + 20 = -10.
    const float position = axis == 0 ? inset + size * pivot : -inset - size * (1 - pivot);
    if (m_anchorMin[axis] == anchor && m_anchorMax[axis] == anchor && m_position[axis] == position &&
        m_extra[axis] == size)
        return;
    m_anchorMin[axis] = m_anchorMax[axis] = anchor;
    m_position[axis] = position;
    m_extra[axis] = size;
    Place();
}

void Rect::Loosen()
{
    m_anchorMax = m_anchorMin;
    m_extra = m_size;
}

void Rect::SetPivot(glm::vec2 pivot)
{
    m_pivot = pivot;
    Place();
    // Children are placed from Min(), which moves with the pivot, but PlaceIn stops before them
    // when the size is unchanged.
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
    // With left 10, right 30, pivot 0.5 and a parent 200 wide, the width is 160 and the position
    // -10: the pivot stands 90 from the left, the edges at 10 and 170.
    m_position = glm::mix(glm::vec2(left, bottom), -glm::vec2(right, top), m_pivot);
    Place();
}

void Rect::SetRoom(glm::vec2 size)
{
    m_room = size;
    if (!ParentRect())
        Place();
}

bool Rect::Contains(glm::vec2 worldPoint) const
{
    const Matrix& world = GetObject().WorldMatrix();
    // A matrix without area has no inverse, so this test has to come first.
    return world.Area() != 0 && Box{Min(), Max()}.Contains(world.Inverse().Point(worldPoint));
}

std::array<glm::vec2, 4> Rect::Corners() const
{
    const Matrix& world = GetObject().WorldMatrix();
    const glm::vec2 min = Min();
    const glm::vec2 max = Max();
    return {world.Point(min), world.Point({min.x, max.y}), world.Point(max), world.Point({max.x, min.y})};
}

glm::vec2 Rect::ReferenceIn(const Rect* parent) const
{
    return (parent ? parent->Min() : glm::vec2(0)) + SizeOf(parent) * glm::mix(m_anchorMin, m_anchorMax, m_pivot);
}

void Rect::Place()
{
    PlaceIn(ParentRect());
}

void Rect::PlaceIn(const Rect* parent)
{
    // While this is set FollowPosition returns at once, so a placement isn't taken for a move by
    // hand.
    m_placing = true;
    GetObject().SetLocalPosition(ReferenceIn(parent) + m_position);
    m_placing = false;

    const glm::vec2 size = SizeOf(parent) * (m_anchorMax - m_anchorMin) + m_extra;
    if (size == m_size)
        return;
    m_size = size;
    PlaceChildren();
    if (s_resized) {
        m_needsLayout = true; // and so do its ancestors: the layout is in there
        if (Rect* parent = ParentRect())
            parent->NoteChild(this);
        if (m_sizeChanged)
            s_resized->emplace_back(*this);
        return;
    }
    NeedLayout();
    TellSize();
}

void Rect::TellSize()
{
    if (m_size == m_toldSize || !m_sizeChanged)
        return;
    m_toldSize = m_size;
    // Counts callbacks nested in one another: one that resizes this rectangle comes back here, and
    // with eight running the ninth is refused.
    if (m_changing == 8) {
        log::Error("the size of {} changes without end", GetObject().Name());
        return;
    }
    ++m_changing;
    Guard("a change of size", [this] { m_sizeChanged(); });
    --m_changing;
}

void Rect::PlaceChildren()
{
    for (Object& child : GetObject().Children()) {
        if (child.GetRect())
            child.GetRect()->PlaceIn(this);
    }
}

void Rect::FollowPosition()
{
    if (m_placing)
        return;
    m_position = GetObject().LocalPosition() - ReferenceIn(ParentRect());
    MovedByHand();
}

// --- Layout

Rect* Rect::ParentRect() const
{
    const Object* parent = GetObject().Parent();
    return parent ? parent->GetRect() : nullptr;
}

void Rect::NeedLayout()
{
    m_which = Which::Any;
    MarkForLayout();
}

void Rect::MarkForLayout()
{
    if (m_needsLayout)
        return;
    m_needsLayout = true;
    if (GetObject().IsActive())
        TellParent();
}

void Rect::TellParent()
{
    if (Rect* parent = ParentRect()) {
        parent->NoteChild(this);
        parent->MarkForLayout();
    } else if (m_needsLayout) {
        s_toLayOut.emplace_back(*this);
    }
}

void Rect::ListIfTop()
{
    if (m_needsLayout && !ParentRect())
        s_toLayOut.emplace_back(*this);
}

void Rect::LeaveParent()
{
    if (Rect* parent = ParentRect()) {
        // Null keeps no pointer to the child that leaves, and makes OnlyLastChanged answer null.
        parent->NoteChild(nullptr);
        parent->MarkForLayout();
    }
}

void Rect::MovedByHand()
{
    if (Rect* parent = ParentRect()) {
        parent->NoteChild(this);
        // The parent isn't marked for layout: a move alone starts none.
        parent->m_childMoved = true;
    }
}

void Rect::NoteChild(Rect* child)
{
    if (m_which == Which::None) {
        m_which = Which::One;
        m_one = child;
    } else if (m_one != child) {
        m_which = Which::Any;
    }
}

Rect* Rect::OnlyLastChanged() const
{
    return m_which == Which::One && m_one && !m_one->GetObject().m_next ? m_one : nullptr;
}

} // namespace engine
