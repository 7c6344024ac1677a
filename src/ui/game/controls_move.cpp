#include "core/event/listen.h"
#include "core/space/geometry.h"
#include "core/ui/ui_parts.h"
#include "engine/app/input.h"
#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "entity/entity_system.h"
#include "entity/player.h"
#include "ui/game/controls_joystick.h"

#include <glm/geometric.hpp>

namespace {

using enum sInputData::eInputType;

// Walks the character. The ring stays where it was touched, comes after the finger, or knows eight directions, as the player
// likes it.
class CUIJoystick_Move : public CUIJoystick {
public:
    void OnCreated() override { On<eMSG::Game_Joystick_Move_Reset>(*this, &CUIJoystick_Move::ResetDrag); }
    void ResetDrag() override
    {
        if (!m_bIsMoving)
            return;
        CUIJoystick::ResetDrag();
        SetAlpha(0.55f);
        SendInput({.eInput = PointerUp});
    }

    void OnPointerDown(const engine::PointerEvent& pointer) override
    {
        if (m_bIsMoving)
            return;
        InitDrag(pointer);
        SetAlpha(1);
    }
    void OnDrag(const engine::PointerEvent& pointer) override;
    void OnPointerUp(const engine::PointerEvent& pointer) override
    {
        if (IsDraggedBy(pointer))
            ResetDrag();
    }
    void OnPhysicsStep() override
    {
        if (!m_bIsMoving)
            return;
        if (IsCovered(GetObject()))
            return ResetDrag();
        if (IsDrawn())
            SendInput({.eInput = Press, .v2Dir = GetDirection()});
        DrawStick();
    }

private:
    void SetAlpha(float fAlpha) const
    {
        if (auto* pGroup = GetObject().Get<engine::CanvasGroup>())
            pGroup->SetAlpha(fAlpha);
    }
    static eJoystickOperateType GetOperateType()
    {
        const CPlayer* pPlayer = EntitySystem().GetPlayer();
        return pPlayer ? pPlayer->GetJoystickOperateType() : eJoystickOperateType::Default;
    }
    glm::vec2 GetDirection() const
    {
        if (GetOperateType() != eJoystickOperateType::EightDir)
            return GetDrag();
        const float fSteps = std::floor(CVectorUtil::Angle_360({1, 0}, GetDrag()) / 45 + 0.5f);
        return CVectorUtil::RotationMatrix({1, 0}, 360 - 45 * fSteps);
    }
};

void CUIJoystick_Move::OnDrag(const engine::PointerEvent& pointer)
{
    constexpr float fFreeRadius = 55;
    if (!IsDraggedBy(pointer))
        return;
    if (GetOperateType() != eJoystickOperateType::Free) {
        m_CurPoint = WithinRing(pointer.position);
        return;
    }
    m_CurPoint = pointer.position;
    if (const float fLength = glm::length(GetDrag()); fLength > fFreeRadius)
        m_OriginPoint = m_CurPoint - GetDrag() * (fFreeRadius / fLength);
}

const engine::Registered<CUIJoystick_Move, CUIJoystick> s_move;

// Walks the character by keys. They rest while something lies over its object, and while somebody types.
class CUIJoystick_MovePC : public engine::Component {
public:
    void OnCreated() override
    {
        On<eMSG::Game_Joystick_Move_Reset>(*this, &CUIJoystick_MovePC::OnMoveReset);
        EachFrame(*this, &CUIJoystick_MovePC::NoteLetGo); // also in a scene, when the controls are gone
    }
    void OnDisabled() override { MoveEnd(); }
    void OnPhysicsStep() override
    {
        const glm::vec2 v2Dir = engine::input::Steering();
        if (v2Dir == glm::vec2(0) || m_bRests || !HearsKeys(GetObject()))
            return MoveEnd();
        m_bIsMoving = true;
        SendInput({.eInput = Press, .v2Dir = v2Dir});
    }

private:
    void MoveEnd()
    {
        if (std::exchange(m_bIsMoving, false))
            SendInput({.eInput = PointerUp});
    }
    // Keys that are still held mean nothing any more, until all of them were let go.
    void OnMoveReset()
    {
        m_bRests = engine::input::Steering() != glm::vec2(0);
        MoveEnd();
    }
    void NoteLetGo() { m_bRests = m_bRests && engine::input::Steering() != glm::vec2(0); }

    bool m_bIsMoving = false;
    bool m_bRests = false;
};

const engine::Registered<CUIJoystick_MovePC> s_movePC;

} // namespace
