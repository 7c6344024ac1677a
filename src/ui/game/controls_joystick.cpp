#include "ui/game/controls_joystick.h"

#include "character/indicator_part.h"
#include "character/input_part.h"
#include "core/ui/layout.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "entity/played.h"

#include <glm/geometric.hpp>

bool SendInput(const sInputData& data)
{
    auto* pInput = Played::CharacterPart<CInputPart>();
    if (pInput)
        pInput->SetInput(data);
    return pInput;
}

float GetThrowReach(const CCharacter& character)
{
    const auto* pIndicator = character.GetPart<CIndicatorPart>();
    const CUIOperationPlace* pPlace = pIndicator ? pIndicator->GetOperationPlace() : nullptr;
    return pPlace ? std::max(pPlace->GetReach(), 1.0f) : 1;
}

void CUIJoystick::Init()
{
    m_v2ResetPos = m_imgBack->GetObject().GetRect()->AnchoredPosition();
}

void CUIJoystick::InitDrag(const engine::PointerEvent& pointer)
{
    m_bIsMoving = true;
    m_nDragPointerID = pointer.id;
    m_CurPoint = m_OriginPoint = pointer.position;
}

void CUIJoystick::ResetDrag()
{
    m_bIsMoving = false;
    m_imgFront->GetObject().GetRect()->SetAnchoredPosition(m_v2ResetPos);
    m_imgBack->GetObject().GetRect()->SetAnchoredPosition(m_v2ResetPos);
}

bool CUIJoystick::IsPointerInJoystick(glm::vec2 v2PointerPos) const
{
    const glm::vec2 v2Knob = engine::Canvas::RootOf(GetObject())->ToScreen(m_imgFront->GetObject().Position());
    return glm::distance(v2PointerPos, v2Knob) < GetRingRadius();
}

float CUIJoystick::GetRingRadius() const
{
    return m_imgBack->GetObject().GetRect()->Width() / 2 * CLayoutMgr::GetInstance().GetCanvasFactoryScale();
}

glm::vec2 CUIJoystick::WithinRing(glm::vec2 v2Pos) const
{
    const float fRadius = GetRingRadius();
    const glm::vec2 v2Way = v2Pos - m_OriginPoint;
    const float fLength = glm::length(v2Way);
    return fLength > fRadius ? m_OriginPoint + v2Way * (fRadius / fLength) : v2Pos;
}

bool CUIJoystick::IsDrawn() const
{
    constexpr float fLeast = 5;
    return glm::length(GetDrag()) >= fLeast;
}

void CUIJoystick::DrawStick()
{
    const engine::Canvas& canvas = *engine::Canvas::RootOf(GetObject());
    m_imgFront->GetObject().SetPosition(canvas.FromScreen(m_CurPoint));
    m_imgBack->GetObject().SetPosition(canvas.FromScreen(m_OriginPoint));
}

void Register(engine::ClassOf<CUIJoystick>& c)
{
    c.Field("front", &CUIJoystick::m_imgFront);
    c.Field("back", &CUIJoystick::m_imgBack);
}
