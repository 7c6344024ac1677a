#pragma once

#include "engine/draw/color.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"
#include "engine/object/object.h"

// A sector with its tip on the place's origin, half of it to each side of +x; 180 degrees at most. It is filled with a quarter
// of a disc, and its edges with a line along +x.
void DrawSector(engine::Batch& batch, const engine::Matrix& place, const engine::Sprite& fill, float fRadius,
                float fAngle, engine::Color color);
void DrawSectorEdges(engine::Batch& batch, const engine::Matrix& place, const engine::Sprite& line, float fRadius,
                     float fAngle, engine::Color color);

// Where a blow or a shot would go while the weapon is drawn: it opens or closes meanwhile, and fills from its tip.
class CUIOperationAttack : public engine::Renderer {
public:
    void Show(float fRange, float fAngleStart, float fAngleEnd, float fDuration);
    void Hide() { m_bIsLerping = false; }
    // Degrees from edge to edge.
    float GetCurAngle() const;
    // How far the weapon is drawn, 0 to 1; 0 when it isn't shown.
    float GetCurPercent() const { return m_bIsLerping ? GetCharge() : 0; }

    void OnFrame() override;
    void Draw(engine::Batch& batch, const engine::Matrix& view) override;

private:
    friend void Register(engine::ClassOf<CUIOperationAttack>&);

    float GetCharge() const { return m_fDuration > 0 ? std::min(m_fTimeCount / m_fDuration, 1.0f) : 1; }

    engine::Ref<engine::Sprite> m_pFill;
    engine::Ref<engine::Sprite> m_pLine;
    bool m_bIsShot = false; // the first wall ends it
    bool m_bIsLerping = false;
    float m_fAlpha = 0;
    float m_fTimeCount = 0;
    float m_fDuration = 0;
    float m_fRange = 0;
    float m_fAngleStart = 0;
    float m_fAngleEnd = 0;
};

// Where a thing would lie or land: a circle of reach, and a mark in it that follows the stick.
class CUIOperationPlace : public engine::Renderer {
public:
    // With the colour the mark says where the thing can't lie. Without it the thing is thrown, and the mark stays before the first
    // wall, as the thing will.
    void Show(float fSize, bool bShowInvalidColor);
    void Hide() { GetObject().SetActive(false); }
    float GetReach() const { return m_fSize / 2; }
    // How far the stick is drawn, up to 1 along each axis.
    void UpdateView(glm::vec2 v2Normalized) { m_v2Mark = v2Normalized * m_fSize / 2.0f; }
    glm::vec2 GetPlacePosition() const;
    // No wall is there, or between.
    bool IsValid() const;

    void Draw(engine::Batch& batch, const engine::Matrix& view) override;

private:
    friend void Register(engine::ClassOf<CUIOperationPlace>&);

    engine::Ref<engine::Sprite> m_pReach;
    engine::Ref<engine::Sprite> m_pMark;
    glm::vec2 m_v2Mark{0, 0};
    float m_fSize = 0;
    bool m_bShowInvalidColor = false;
};
