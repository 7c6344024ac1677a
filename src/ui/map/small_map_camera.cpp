#include "ui/map/small_map_camera.h"

#include "core/game_config.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"

#include <glm/geometric.hpp>

void Register(engine::ClassOf<CUISmallmapCamera>& c)
{
    c.Inherits<engine::ScrollView>();
}
static const engine::Registered<CUISmallmapCamera> s_registered;

void CUISmallmapCamera::Begin(glm::vec2 v2Size)
{
    StopMoving();
    m_listFinger.clear();
    Content()->GetRect()->SetSize(v2Size);
    m_v2View = GetObject().GetRect()->Size();
    const glm::vec2 v2Parts = m_v2View / v2Size;
    m_fScaleMin = m_fScaleWanted = std::max(v2Parts.x, v2Parts.y);
    ShowScale(m_fScaleMin);
}

engine::Box CUISmallmapCamera::GetView() const
{
    const engine::Matrix toMap = Content()->WorldMatrix().Inverse();
    const auto corners = GetObject().GetRect()->Corners();
    const glm::vec2 v2Corner = Content()->GetRect()->Min(); // marks are anchored there
    return {toMap.Point(corners[0]) - v2Corner, toMap.Point(corners[2]) - v2Corner};
}

// --- Fingers and the wheel

void CUISmallmapCamera::OnWheel(glm::vec2 pixel, float notches)
{
    if (const auto* pCanvas = engine::Canvas::RootOf(GetObject()))
        Zoom(m_fScaleWanted * (1 + notches * WHEEL), pCanvas->FromScreen(pixel));
}

void CUISmallmapCamera::OnPointerDown(const engine::PointerEvent& event)
{
    m_bIsPinching = engine::Pointers::Get().DownCount() > 1;
    Follow(event);
}

// A finger that went up without having moved is only missed here.
void CUISmallmapCamera::Follow(const engine::PointerEvent& event)
{
    if (engine::Pointers::Get().DownCount() < 2)
        m_listFinger.clear();
    const glm::vec2 v2Pos = engine::Canvas::RootOf(GetObject())->FromScreen(event.position);
    const auto found = std::ranges::find(m_listFinger, event.id, &sFinger::id);
    if (found != m_listFinger.end())
        found->v2Pos = v2Pos;
    else
        m_listFinger.push_back({event.id, v2Pos});
}

void CUISmallmapCamera::OnDrag(const engine::PointerEvent& event)
{
    const std::vector<sFinger> listOld = m_listFinger;
    Follow(event);
    if (m_bIsPinching)
        engine::Pointers::Get().TakeOver(event.id); // it presses none of the marks
    if (m_listFinger.size() != 2 || listOld.size() != 2) {
        if (!m_bIsPinching)
            ScrollView::OnDrag(event);
        return;
    }
    const auto distance = [](const auto& list) { return glm::distance(list[0].v2Pos, list[1].v2Pos); };
    const auto middle = [](const auto& list) { return (list[0].v2Pos + list[1].v2Pos) / 2.0f; };
    MoveContent(middle(m_listFinger) - middle(listOld));
    if (distance(listOld) > 1)
        Zoom(m_fScaleWanted * distance(m_listFinger) / distance(listOld), middle(m_listFinger));
}

void CUISmallmapCamera::OnEndDrag(const engine::PointerEvent& event)
{
    std::erase_if(m_listFinger, [&](const sFinger& finger) { return finger.id == event.id; });
    ScrollView::OnEndDrag(event);
}

// --- The zoom

void CUISmallmapCamera::Zoom(float fScale, glm::vec2 v2Center)
{
    m_fScaleWanted = std::clamp(fScale, m_fScaleMin, std::max(m_fScaleMin, DGameConfig::fSmallMap_MaxScale));
    m_v2Center = v2Center;
}

void CUISmallmapCamera::OnLate()
{
    ScrollView::OnLate();
    if (GetObject().GetRect()->Size() != m_v2View) // the app's window has another size
        Begin(Content()->GetRect()->Size());
    const float fScale = GetScale();
    if (fScale == m_fScaleWanted)
        return;
    const float fNext = glm::mix(fScale, m_fScaleWanted, std::min(ZOOM_SPEED * engine::time::RealDelta(), 1.0f));
    ShowScale(std::abs(fNext - m_fScaleWanted) < 0.001f ? m_fScaleWanted : fNext);
}

void CUISmallmapCamera::ShowScale(float fScale)
{
    engine::Object& content = *Content();
    const glm::vec2 v2Under = content.WorldMatrix().Inverse().Point(m_v2Center);
    content.SetLocalScale({fScale, fScale});
    MoveContent(m_v2Center - content.WorldMatrix().Point(v2Under));
    MoveContent(Overhang());
    scaled();
}
