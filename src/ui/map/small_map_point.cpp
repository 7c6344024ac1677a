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
#include "ui/map/small_map_camera.h"

#include <glm/common.hpp>

static const engine::Registered<CUISmallmapAreaImage, engine::Graphic> s_areaImage;
static const engine::Registered<CUISmallmapPoint> s_point;
static const engine::Registered<CUISmallmapSign> s_sign;
static const engine::Registered<CUISmallmapTitle> s_title;

static constexpr float UNIT = DGameConfig::nSmallmapMaskUnit;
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

bool CUISmallmapAreaImage::IsAt(glm::vec2 v2World) const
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

void CUISmallmapPoint::Refresh(const sSmallmapPoint& point, int32_t nTurn)
{
    engine::Object& mark = GetObject();
    mark.GetRect()->SetAnchoredPosition(point.v2Pos * UNIT);
    mark.Find("Mark")->Get<CUISmallmapSign>()->Refresh(nTurn);
    mark.Find("Lb_Title")->Get<CUISmallmapTitle>()->Refresh(point, nTurn);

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
    mark.Get<CUISmallmapSign>()->SetHome(v2Inside + m_v2Beside / fScale - v2Pos);
}

void CUISmallmapPoint::OnPointerClick(const engine::PointerEvent& event)
{
    CAudioUtil::Instance().PlayClickSound();
    m_onClick(engine::Canvas::RootOf(GetObject())->FromScreen(event.position));
}

// --- Its sign

static const engine::Object* FindMap(const engine::Object& object)
{
    const auto* pCamera = object.GetAbove<CUISmallmapCamera>();
    return pCamera ? &pCamera->GetObject() : nullptr;
}

const engine::Object* CUISmallmapSign::GetMap() const
{
    return FindMap(GetObject());
}

void CUISmallmapSign::SetHome(glm::vec2 v2Home)
{
    m_v2Home = v2Home;
    StandAt(0, m_v2Aside);
}

void CUISmallmapSign::StandAt(int32_t, glm::vec2 v2Aside)
{
    m_v2Aside = v2Aside;
    GetObject().GetRect()->SetAnchoredPosition(m_v2Home + v2Aside / PixelsOfUnit(*GetObject().Parent()));
}

std::vector<CUIWords::sPlace> CUISmallmapSign::GetPlaces() const
{
    constexpr float HIDDEN = 0.06f; // of its width, at each side: so much of it may be covered
    constexpr glm::vec2 FAR{130, 130};
    const engine::Object& icon = *GetObject().Find("Img_Icon");
    if (!icon.IsActive())
        return {};
    const engine::Box box = BoxOnScreen(icon);
    const glm::vec2 v2Hidden = (box.max - box.min) * HIDDEN, v2Far = FAR * PixelsOfUnit(GetObject());
    return {{0, {box.min + v2Hidden - m_v2Aside, box.max - v2Hidden - m_v2Aside}, {-v2Far, v2Far}}};
}

// --- Its name

const engine::Object* CUISmallmapTitle::GetMap() const
{
    return FindMap(GetObject());
}

void CUISmallmapTitle::Refresh(const sSmallmapPoint& point, int32_t nTurn)
{
    constexpr float AWAY = 36;
    GetObject().Get<engine::Text>()->SetText(point.szTitle);
    engine::RebuildLayout(GetObject()); // names make room for each other
    m_nTurn = nTurn;
    m_v2Side = point.v2TitleSide;
    m_fAway = point.szIcon.empty() ? 0 : AWAY;
    NeedRoom();
}

// Where it stands best, then all round its mark, then a step farther off.
std::vector<glm::vec2> CUISmallmapTitle::GetSpots() const
{
    constexpr float STEP = 24;
    std::vector<glm::vec2> listSpot{m_v2Side * m_fAway};
    for (const float fAway : {m_fAway, m_fAway + STEP}) {
        for (const glm::vec2 v2Side : {glm::vec2(1, 0), {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}})
            listSpot.push_back(v2Side * fAway);
    }
    return listSpot;
}

// Away from the mark.
static glm::vec2 GetPivotAt(glm::vec2 v2Spot)
{
    return 0.5f - v2Spot / std::max({std::abs(v2Spot.x), std::abs(v2Spot.y), 1.0f}) / 2.0f;
}

std::vector<CUIWords::sPlace> CUISmallmapTitle::GetPlaces() const
{
    if (GetObject().Get<engine::Text>()->GetText().empty())
        return {};
    const glm::vec2 v2Size = GetObject().GetRect()->Size();
    std::vector<sPlace> listPlace;
    for (const glm::vec2 v2Spot : GetSpots()) {
        const glm::vec2 v2Min = v2Spot - GetPivotAt(v2Spot) * v2Size;
        listPlace.push_back({int32_t(listPlace.size()), BoxOnScreen(*GetObject().Parent(), {v2Min, v2Min + v2Size})});
    }
    return listPlace;
}

void CUISmallmapTitle::StandAt(int32_t nPlace, glm::vec2 v2Aside)
{
    const glm::vec2 v2Spot = GetSpots()[size_t(std::max(nPlace, 0))];
    GetObject().GetRect()->SetPivot(GetPivotAt(v2Spot));
    GetObject().GetRect()->SetAnchoredPosition(v2Spot + v2Aside / PixelsOfUnit(*GetObject().Parent()));
}
