#include "core/event/listen.h"
#include "core/ui/ui_parts.h"
#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/object/register.h"
#include "engine/ui/pointers.h"
#include "entity/played.h"
#include "ui/game/controls_joystick.h"

#include <glm/geometric.hpp>

namespace {

using enum sInputData::eInputType;

// Strikes with the mouse, wherever it points in the open world: pressed, the weapon is drawn that way, let go, it strikes. Who
// holds it for a while sees the cross, and strikes nobody when it is let go there.
class CUIJoystick_AttackPC : public engine::Component {
public:
    void OnCreated() override
    {
        On<eMSG::Game_Joystick_Attack_Reset>(*this, &CUIJoystick_AttackPC::Cancel);
        On<eMSG::Game_Character_OnEnterAttackCancel>(*this, &CUIJoystick_AttackPC::OnEnterCancel);
        On<eMSG::Game_Character_OnExitAttackCancel>(*this, &CUIJoystick_AttackPC::OnExitCancel);
    }
    void OnPointerDown(const engine::PointerEvent& pointer) override
    {
        if (m_bIsHeld || pointer.id != engine::input::MOUSE)
            return;
        m_bIsHeld = true;
        m_bIsCancelArea = false;
        m_fHeld = 0;
        m_v2Pointer = pointer.position;
        Fire<eMSG::Game_Input_AttackJoystickDown>();
        Send(PointerDown);
    }
    void OnDrag(const engine::PointerEvent& pointer) override { m_v2Pointer = pointer.position; }
    // It aims once more: a quick click is over before the next frame.
    void OnPointerUp(const engine::PointerEvent& pointer) override
    {
        const bool bIsTakenAway = !GetObject().IsActiveInTree();
        if (bIsTakenAway || pointer.id != engine::input::MOUSE || !m_bIsHeld)
            return;
        if (m_bIsCancelArea)
            return Cancel();
        m_v2Pointer = pointer.position;
        Send(Press);
        LetGo();
        if (Send(PointerUp))
            Fire<eMSG::Game_Input_AttackJoystickUp>();
    }
    void OnFrame() override
    {
        constexpr float fThinks = 0.5f;
        if (!m_bIsHeld)
            return;
        if (IsCovered(GetObject()))
            return Cancel();
        m_fHeld += engine::time::Delta();
        m_pArea_Cancel->SetActive(m_fHeld > fThinks);
        Send(Press);
    }
    void OnDisabled() override { Cancel(); }

private:
    friend void Register(engine::ClassOf<CUIJoystick_AttackPC>& c)
    {
        c.Field("cancel", &CUIJoystick_AttackPC::m_pArea_Cancel);
    }

    void OnEnterCancel() { m_bIsCancelArea = true; }
    void OnExitCancel() { m_bIsCancelArea = false; }
    void LetGo()
    {
        m_bIsHeld = false;
        if (m_pArea_Cancel) // at the end of all it goes first
            m_pArea_Cancel->SetActive(false);
    }
    void Cancel()
    {
        if (!m_bIsHeld)
            return;
        LetGo();
        if (SendInput({.eJoystick = sInputData::eInputJoystick::Attack, .eInput = sInputData::eInputType::Cancel}))
            Fire<eMSG::Game_Character_OnAttackCancel>();
    }
    bool Send(sInputData::eInputType eInput) const
    {
        const CCharacter* pCharacter = Played::Character();
        const engine::Camera* pCamera = engine::Camera::OnTop();
        if (!pCharacter || !pCamera)
            return false;
        // A hand that rests aims at one point, however the picture shakes.
        const glm::vec2 v2Way = pCamera->ToWorld(m_v2Pointer) - pCamera->Shift() - pCharacter->GetPlayerPos();
        const float fReach = std::max(GetThrowReach(*pCharacter), glm::length(v2Way));
        return SendInput({.eJoystick = sInputData::eInputJoystick::Attack,
                          .eInput = eInput,
                          .v2Dir = v2Way,
                          .v2Normalized = v2Way / fReach,
                          .bIsLongPress = true});
    }

    engine::Ref<engine::Object> m_pArea_Cancel;
    glm::vec2 m_v2Pointer{0, 0};
    float m_fHeld = 0; // seconds
    bool m_bIsHeld = false;
    bool m_bIsCancelArea = false; // it points there
};
const engine::Registered<CUIJoystick_AttackPC> s_attackPC;

} // namespace
