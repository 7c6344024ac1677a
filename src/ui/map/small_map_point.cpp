#include "ui/map/small_map_point.h"

#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "core/game_config.h"
#include "core/space/geometry.h"
#include "core/ui/keeps_clear.h"
#include "engine/draw/batch.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointers.h"
#include "engine/ui/text.h"

#include <glm/common.hpp>
#include <numbers>

static const engine::Registered<CUISmallmapAreaImage, engine::Graphic> s_areaImage;
static const engine::Registered<CUISmallmapPoint> s_point;

static constexpr float UNIT = DGameConfig::nSmallmapMaskUnit;
static constexpr float TITLE_AWAY = 32; // from the middle of the mark
static constexpr float MOST_SIZE = 64;
static constexpr float EDGE = 34; // that a mark keeps from the map's

// --- The ground

// Roughly where something is, and no plot that somebody has measured.
static std::vector<glm::vec2> RoundOff(std::vector<glm::vec2> listPoint)
{
    constexpr int TIMES = 3;
    for (int nTime = 0; nTime < TIMES && listPoint.size() > 2; ++nTime) {
        std::vector<glm::vec2> listRound;
        for (size_t i = 0; i < listPoint.size(); ++i) {
            const glm::vec2 v2Next = listPoint[(i + 1) % listPoint.size()];
            listRound.push_back(glm::mix(listPoint[i], v2Next, 0.25f));
            listRound.push_back(glm::mix(listPoint[i], v2Next, 0.75f));
        }
        listPoint = std::move(listRound);
    }
    return listPoint;
}

void CUISmallmapAreaImage::SetArea(const CSceneData::sCollider& area)
{
    m_listPoint = RoundOff(area.arrayPoints);
    for (glm::vec2& v2Point : m_listPoint)
        v2Point *= UNIT;
    m_listTriangle = CTrianglesUtil::Points(m_listPoint);
    const glm::vec2 v2Min = glm::vec2(area.fX_Min, area.fY_Min) * UNIT;
    const glm::vec2 v2Size = glm::vec2(area.fX_Max, area.fY_Max) * UNIT - v2Min;
    engine::Rect& rect = *GetObject().GetRect();
    rect.SetPivot({v2Size.x > 0 ? -v2Min.x / v2Size.x : 0.5f, v2Size.y > 0 ? -v2Min.y / v2Size.y : 0.5f});
    rect.SetSize(v2Size);
}

bool CUISmallmapAreaImage::IsInside(glm::vec2 v2World) const
{
    const glm::vec2 v2Point = GetObject().WorldMatrix().Inverse().Point(v2World);
    for (size_t i = 0; i + 2 < m_listTriangle.size(); i += 3) {
        const auto corner = [&](size_t n) { return m_listPoint[size_t(m_listTriangle[i + n])]; };
        if (CMathUtil::IsPointInTriangle(v2Point, corner(0), corner(1), corner(2)))
            return true;
    }
    return false;
}

void CUISmallmapAreaImage::Draw(engine::Batch& batch, const engine::Matrix& place, engine::Color color)
{
    std::vector<engine::Batch::Vertex> listVertex;
    for (const glm::vec2 v2Point : m_listPoint)
        listVertex.push_back({.position = v2Point, .uv = {0.5f, 0.5f}});
    batch.Mesh(engine::Texture::White(), place, listVertex, m_listTriangle, color);
}

// --- The mark

void CUISmallmapPoint::Refresh(const sSmallmapPoint& point)
{
    engine::Object& mark = GetObject();
    mark.GetRect()->SetAnchoredPosition(point.v2Pos * UNIT);
    engine::Object& title = *mark.Find("Lb_Title");
    title.Get<engine::Text>()->SetText(point.szTitle);
    engine::RebuildLayout(title); // names make room for each other
    m_v2TitleSide = point.v2TitleSide;
    m_fTitleAway = point.szIcon.empty() ? 0 : TITLE_AWAY;

    engine::Object& icon = *mark.Find("Img_Icon");
    icon.SetActive(!point.szIcon.empty());
    icon.SetLocalRotation(point.fAngle);
    if (auto* pSprite = point.szIcon.empty() ? nullptr : CAssetMgr::Load<engine::Sprite>(point.szIcon)) {
        icon.Get<engine::Image>()->SetSprite(pSprite);
        icon.GetRect()->SetPivot(pSprite->Pivot());
        icon.GetRect()->SetSize(pSprite->Size() * std::min(1.0f, MOST_SIZE / pSprite->Size().y));
    }

    engine::Object& area = *mark.Find("Area");
    area.SetActive(point.pArea);
    if (point.pArea) {
        area.Get<CUISmallmapAreaImage>()->SetArea(*point.pArea);
        area.Get<CUISmallmapAreaImage>()->SetColor(point.pBGColor);
    }
    for (engine::Graphic* pGraphic : mark.GetAllBelow<engine::Graphic>())
        pGraphic->SetTakesHits(bool(point.onClick));
    m_onClick = point.onClick;
    m_bStaysInView = point.bStaysInView;
    m_v2Beside = point.v2Beside;
}

void CUISmallmapPoint::SetMapScale(float fScale, const engine::Box& map, const engine::Box& view)
{
    engine::Object& mark = *GetObject().Find("Mark");
    const engine::Box& part = m_bStaysInView ? view : map;
    const glm::vec2 v2Pos = GetObject().GetRect()->AnchoredPosition();
    mark.SetLocalScale(glm::vec2(1 / fScale));
    const glm::vec2 v2Inside = glm::clamp(v2Pos, part.min + EDGE / fScale, part.max - EDGE / fScale);
    mark.GetRect()->SetAnchoredPosition(v2Inside + m_v2Beside / fScale - v2Pos);
}

// In circles round where it belongs, the nearest free place.
void CUISmallmapPoint::StepAside(std::vector<engine::Box>& listSeen, const engine::Box& map) const
{
    constexpr int RINGS = 9, WAYS = 16;
    constexpr float STEP = 10;
    constexpr float HIDDEN = 0.12f; // of its width, at each side: so much of it may be covered
    engine::Object& mark = *GetObject().Find("Mark");
    const engine::Object& icon = *mark.Find("Img_Icon");
    if (!icon.IsActive())
        return;
    const engine::Canvas& canvas = *engine::Canvas::RootOf(mark);
    const glm::vec2 v2Pixels = canvas.ToScreen({1, 1}) - canvas.ToScreen({0, 0});
    engine::Box home = BoxOnScreen(icon);
    const glm::vec2 v2Hidden = (home.max - home.min) * HIDDEN;
    home = {home.min + v2Hidden, home.max - v2Hidden};
    const auto isFree = [&](const engine::Box& box) {
        return map.Contains(box.min) && map.Contains(box.max) &&
               std::ranges::none_of(listSeen, [&](const engine::Box& other) { return Meet(box, other); });
    };
    engine::Box here = home;
    for (int nTry = 0; nTry < RINGS * WAYS && map.Contains((home.min + home.max) / 2.0f) && !isFree(here); ++nTry) {
        const float fAngle = 2 * std::numbers::pi_v<float> * float(nTry % WAYS) / WAYS;
        const glm::vec2 v2Away = STEP * float(1 + nTry / WAYS) * glm::vec2(std::cos(fAngle), std::sin(fAngle));
        here = {home.min + v2Away * v2Pixels, home.max + v2Away * v2Pixels};
    }
    if (!isFree(here))
        here = home;
    const glm::vec2 v2Away = (here.min - home.min) / v2Pixels;
    mark.GetRect()->SetAnchoredPosition(mark.GetRect()->AnchoredPosition() + v2Away * mark.LocalScale());
    listSeen.push_back(here);
}

// Right beside its mark, or on its ground, wherever the least of it is covered: far off it would belong to something else.
void CUISmallmapPoint::KeepTitleReadable(std::vector<engine::Box>& listSeen, const engine::Box& map) const
{
    constexpr float STEP = 24, MARGIN = 5;
    const engine::Object& title = *GetObject().Find("Mark")->Find("Lb_Title");
    if (title.Get<engine::Text>()->GetText().empty())
        return;
    const engine::Object& ground = *GetObject().Find("Area");
    const bool bOutOfSight = ground.IsActive() && !Meet(BoxOnScreen(ground), map);
    const auto put = [&](glm::vec2 v2Side, float fAway) {
        engine::Rect& rect = *title.GetRect();
        rect.SetPivot(0.5f - v2Side / 2.0f);
        rect.SetAnchoredPosition(v2Side * fAway);
        const engine::Box here = BoxOnScreen(title);
        if (bOutOfSight)
            return here;
        const glm::vec2 v2Inside =
            glm::max(map.min + MARGIN - here.min, glm::vec2(0)) + glm::min(map.max - MARGIN - here.max, glm::vec2(0));
        const float fPixels = (here.max.y - here.min.y) / rect.Height(); // of a unit
        rect.SetAnchoredPosition(rect.AnchoredPosition() + v2Inside / fPixels);
        return BoxOnScreen(title);
    };
    const auto getCovered = [&](const engine::Box& here) {
        float fCovered = 0;
        for (const engine::Box& other : listSeen) {
            const glm::vec2 v2Both = glm::min(here.max, other.max) - glm::max(here.min, other.min);
            fCovered += std::max(v2Both.x, 0.0f) * std::max(v2Both.y, 0.0f);
        }
        return fCovered;
    };
    std::pair<glm::vec2, float> best{m_v2TitleSide, m_fTitleAway};
    float fLeast = getCovered(put(best.first, best.second));
    for (const float fAway : {m_fTitleAway, m_fTitleAway + STEP}) {
        for (const glm::vec2 v2Side : {glm::vec2(1, 0), {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
            const float fCovered = getCovered(put(v2Side, fAway));
            if (fCovered < fLeast) {
                best = {v2Side, fAway};
                fLeast = fCovered;
            }
        }
    }
    listSeen.push_back(put(best.first, best.second));
}

// Beside a piece of ground lies the map.
void CUISmallmapPoint::OnPointerClick(const engine::PointerEvent& event)
{
    const glm::vec2 v2At = engine::Canvas::RootOf(GetObject())->FromScreen(event.position);
    const engine::Object& icon = *GetObject().Find("Img_Icon");
    const bool bOnIcon = icon.IsActive() && icon.GetRect()->Contains(v2At);
    const engine::Object& area = *GetObject().Find("Area");
    if (!bOnIcon && area.GetRect()->Contains(v2At) && !area.Get<CUISmallmapAreaImage>()->IsInside(v2At))
        return;
    CAudioUtil::Instance().PlayClickSound();
    m_onClick(v2At);
}
