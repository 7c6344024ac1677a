#include "character/aim_preview.h"

#include "core/space/wayfen.h"
#include "engine/app/time.h"
#include "engine/draw/batch.h"
#include "engine/object/register.h"

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

void DrawSector(engine::Batch& batch, const engine::Matrix& place, const engine::Sprite& fill, float fRadius,
                float fAngle, engine::Color color)
{
    const float fHalf = fAngle / 2;
    for (const float fSide : {1.0f, -1.0f}) {
        const engine::Matrix half = place * engine::Matrix::From({0, 0}, 0, {1, fSide});
        batch.Radial(fill, half * engine::Matrix::From({0, 0}, fHalf - 90, {1, 1}), {{0, 0}, glm::vec2(fRadius)},
                     fHalf / 90, color, engine::Batch::Fan::Quarter);
    }
}

void DrawSectorEdges(engine::Batch& batch, const engine::Matrix& place, const engine::Sprite& line, float fRadius,
                     float fAngle, engine::Color color)
{
    constexpr float LINE = 0.035f;
    for (const float fSide : {0.5f, -0.5f})
        batch.Plain(line, place * engine::Matrix::From({0, 0}, fAngle * fSide, {1, 1}), {{0, -LINE}, {fRadius, LINE}},
                    color);
}

// --- Blows and shots

void CUIOperationAttack::Show(float fRange, float fAngleStart, float fAngleEnd, float fDuration)
{
    m_fRange = fRange;
    m_fAngleStart = fAngleStart;
    m_fAngleEnd = fAngleEnd;
    m_fDuration = fDuration;
    m_fTimeCount = 0;
    m_bIsLerping = true;
    GetObject().SetActive(true);
}

float CUIOperationAttack::GetCurAngle() const
{
    return glm::mix(m_fAngleStart, m_fAngleEnd, GetCharge());
}

void CUIOperationAttack::OnFrame()
{
    constexpr float FADE_TIME = 0.12f;
    const float fStep = engine::time::Delta();
    m_fAlpha = std::clamp(m_fAlpha + (m_bIsLerping ? fStep : -fStep) / FADE_TIME, 0.0f, 1.0f);
    if (m_bIsLerping)
        m_fTimeCount += fStep;
    else if (m_fAlpha == 0)
        GetObject().SetActive(false);
}

void CUIOperationAttack::Draw(engine::Batch& batch, const engine::Matrix& view)
{
    const engine::Matrix place = view * GetObject().WorldMatrix();
    const float fAngle = std::min(GetCurAngle(), 180.0f);
    const float fWay = glm::radians(GetObject().Rotation());
    const float fRange =
        m_bIsShot ? Wayfen2D::current().ShotReach(GetObject().Position(), {std::cos(fWay), std::sin(fWay)}, m_fRange)
                  : m_fRange;
    DrawSector(batch, place, *m_pFill, fRange, fAngle, {1, 1, 1, m_fAlpha / 3});
    DrawSector(batch, place, *m_pFill, fRange * GetCharge(), fAngle, {1, 1, 1, m_fAlpha});
    DrawSectorEdges(batch, place, *m_pLine, fRange, fAngle, {1, 1, 1, m_fAlpha});
}

void Register(engine::ClassOf<CUIOperationAttack>& c)
{
    c.Inherits<engine::Renderer>();
    c.Field("fill", &CUIOperationAttack::m_pFill);
    c.Field("line", &CUIOperationAttack::m_pLine);
    c.Field("shot", &CUIOperationAttack::m_bIsShot);
}
static const engine::Registered<CUIOperationAttack> s_attack;

// --- Things that are set or thrown

static constexpr float MARK_RADIUS = 0.4f;

void CUIOperationPlace::Show(float fSize, bool bShowInvalidColor)
{
    m_fSize = fSize;
    m_v2Mark = {0, 0};
    m_bShowInvalidColor = bShowInvalidColor;
    GetObject().SetActive(true);
}

glm::vec2 CUIOperationPlace::GetPlacePosition() const
{
    const glm::vec2 v2From = GetObject().Position();
    const float fDist = glm::length(m_v2Mark);
    if (m_bShowInvalidColor || fDist == 0)
        return v2From + m_v2Mark;
    return v2From + m_v2Mark * (Wayfen2D::current().ShotReach(v2From, m_v2Mark / fDist, fDist) / fDist);
}

bool CUIOperationPlace::IsValid() const
{
    const Wayfen2D& wayfen = Wayfen2D::current();
    const glm::vec2 v2Pos = GetPlacePosition();
    for (const glm::vec2 v2Way : {glm::vec2(1, 0), {0, 1}, {-1, 0}, {0, -1}}) {
        if (!wayfen.CheckLOS(v2Pos, v2Pos + v2Way * MARK_RADIUS))
            return false;
    }
    return wayfen.CheckLOS(GetObject().Position(), v2Pos);
}

void CUIOperationPlace::Draw(engine::Batch& batch, const engine::Matrix& view)
{
    static const engine::Color NORMAL{67 / 255.0f, 59 / 255.0f, 103 / 255.0f, 1};
    static const engine::Color INVALID{143 / 255.0f, 56 / 255.0f, 56 / 255.0f, 1};
    const auto circle = [&](const engine::Sprite& sprite, glm::vec2 v2Middle, float fRadius, engine::Color color) {
        const engine::Matrix place = view * engine::Matrix::From(v2Middle, 0, {1, 1});
        batch.Plain(sprite, place, {glm::vec2(-fRadius), glm::vec2(fRadius)}, color);
    };
    circle(*m_pReach, GetObject().Position(), m_fSize / 2, NORMAL);
    circle(*m_pMark, GetPlacePosition(), MARK_RADIUS, m_bShowInvalidColor && !IsValid() ? INVALID : NORMAL);
}

void Register(engine::ClassOf<CUIOperationPlace>& c)
{
    c.Inherits<engine::Renderer>();
    c.Field("reach", &CUIOperationPlace::m_pReach);
    c.Field("mark", &CUIOperationPlace::m_pMark);
}
static const engine::Registered<CUIOperationPlace> s_place;
