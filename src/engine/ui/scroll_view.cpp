#include "engine/ui/scroll_view.h"

#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"

#include <glm/geometric.hpp>

namespace engine {

namespace {

constexpr float SLOWING = 0.135f; // what is left of the speed after a second
constexpr float STILL = 5;        // slower than this it stands
constexpr float WAY_BACK = 12;    // how fast an overhang closes, per second
constexpr float LEAST = 0.001f;   // seconds that a motion takes

} // namespace

glm::vec2 ScrollView::Room() const
{
    const Rect* content = m_content ? m_content->GetRect() : nullptr;
    const Rect* view = GetObject().GetRect();
    if (!content || !view)
        return {0, 0};
    return glm::max(content->Size() * content->GetObject().LocalScale() - view->Size(), glm::vec2(0));
}

// From the content's left top corner to the view's: 0 to Room() to the left and upwards.
static glm::vec2 Shift(const Object& view, const Object& content)
{
    const Rect& outer = *view.GetRect();
    const Rect& inner = *content.GetRect();
    const Matrix toView = view.WorldMatrix().Inverse() * content.WorldMatrix();
    const glm::vec2 corner = toView.Point({inner.Min().x, inner.Max().y});
    return {outer.Min().x - corner.x, corner.y - outer.Max().y};
}

glm::vec2 ScrollView::Position() const
{
    if (!m_content || !m_content->GetRect())
        return {0, 1};
    const glm::vec2 room = Room();
    const glm::vec2 shift = Shift(GetObject(), *m_content);
    return {room.x > 0 ? shift.x / room.x : 0, room.y > 0 ? 1 - shift.y / room.y : 1};
}

void ScrollView::SetPosition(glm::vec2 position)
{
    if (!m_content || !m_content->GetRect())
        return;
    StopMoving();
    const glm::vec2 wanted = Room() * glm::vec2(position.x, 1 - position.y);
    const glm::vec2 shift = Shift(GetObject(), *m_content);
    MoveContent({shift.x - wanted.x, wanted.y - shift.y});
}

void ScrollView::Scroll(glm::vec2 units)
{
    StopMoving();
    MoveContent(units);
    MoveContent(Overhang());
}

glm::vec2 ScrollView::WayTo(const Object& target) const
{
    const Rect& view = *GetObject().GetRect();
    const Matrix toView = GetObject().WorldMatrix().Inverse();
    return (view.Min() + view.Max()) / 2.0f - toView.Point(target.Position());
}

void ScrollView::ScrollTo(const Object& target, Callback<void()> reached, float seconds)
{
    StopMoving();
    m_way = WayTo(target);
    m_wayTime = std::max(seconds, LEAST);
    m_reached = std::move(reached);
}

void ScrollView::GoOn(float seconds)
{
    const float part = std::min(seconds / m_wayTime, 1.0f);
    MoveContent(m_way * part);
    MoveContent(Overhang());
    m_way *= 1 - part;
    m_wayTime -= seconds;
    if (part == 1)
        m_reached();
}

glm::vec2 ScrollView::Overhang() const
{
    if (!m_content || !m_content->GetRect())
        return {0, 0};
    const glm::vec2 shift = Shift(GetObject(), *m_content);
    const glm::vec2 back = shift - glm::clamp(shift, glm::vec2(0), Room());
    return {back.x, -back.y};
}

void ScrollView::MoveContent(glm::vec2 units)
{
    const glm::vec2 allowed(m_horizontal ? units.x : 0, m_vertical ? units.y : 0);
    if (!m_content || allowed == glm::vec2(0))
        return;
    m_content->SetLocalPosition(m_content->LocalPosition() + allowed);
    scrolled();
}

void ScrollView::OnWheel(glm::vec2, float notches)
{
    constexpr float NOTCH = 90; // units
    Scroll({0, -notches * NOTCH});
}

void ScrollView::OnBeginDrag(const PointerEvent& event)
{
    if (m_pointer >= 0)
        return;
    m_pointer = event.id;
    m_dragged = m_draggedNow = {0, 0};
    m_hasTakenOver = false;
    StopMoving();
}

void ScrollView::OnDrag(const PointerEvent& event)
{
    const Canvas* canvas = Canvas::RootOf(GetObject());
    if (event.id != m_pointer || !canvas)
        return;
    const glm::vec2 units = canvas->FromScreen(event.position) - canvas->FromScreen(event.position - event.delta);
    m_dragged += units;
    if (!m_hasTakenOver) {
        const float least = event.id == input::MOUSE ? 10 : 18; // units: a thumb rolls as it taps
        if (glm::length(m_dragged) < least)
            return;
        m_hasTakenOver = true;
        Pointers::Get().TakeOver(event.id);
    }
    MoveByDrag(units);
    m_draggedNow += units;
}

void ScrollView::OnEndDrag(const PointerEvent& event)
{
    if (event.id == m_pointer)
        m_pointer = -1;
}

// Beyond its bounds the content follows with half the finger's way.
void ScrollView::MoveByDrag(glm::vec2 units)
{
    const glm::vec2 over = Overhang();
    MoveContent({over.x != 0 ? units.x / 2 : units.x, over.y != 0 ? units.y / 2 : units.y});
    if (!m_elastic)
        MoveContent(Overhang());
}

void ScrollView::OnLate()
{
    const float seconds = std::max(time::RealDelta(), LEAST);
    if (m_wayTime > 0)
        return GoOn(seconds);
    if (m_pointer < 0)
        return Glide(seconds);
    // A finger that rests before it lets go throws nothing.
    m_speed = glm::mix(m_speed, std::exchange(m_draggedNow, {0, 0}) / seconds, 0.5f);
}

void ScrollView::Glide(float seconds)
{
    const glm::vec2 back = Overhang();
    if (back != glm::vec2(0)) {
        StopMoving();
        MoveContent(glm::length(back) < 0.5f ? back : back * std::min(WAY_BACK * seconds, 1.0f));
        return;
    }
    if (m_speed == glm::vec2(0))
        return;
    m_speed *= std::pow(SLOWING, seconds);
    if (glm::length(m_speed) < STILL)
        StopMoving();
    MoveContent(m_speed * seconds);
}

void Register(ClassOf<ScrollView>& c)
{
    c.Field("content", &ScrollView::m_content);
    c.Field("horizontal", &ScrollView::m_horizontal);
    c.Field("vertical", &ScrollView::m_vertical);
    c.Field("elastic", &ScrollView::m_elastic);
    c.Operation("ScrollToTop", &ScrollView::ScrollToTop);
}
static const Registered<ScrollView> s_scrollView;

} // namespace engine
