#include "character/indicator_part.h"
#include "combat/hunted.h"
#include "core/event/listen.h"
#include "core/ui/head_talk.h"
#include "core/ui/keeps_clear.h"
#include "engine/draw/camera.h"
#include "engine/object/register.h"
#include "engine/ui/pointers.h"
#include "ui/game/controls_joystick.h"
#include "ui/game/makes_room.h"

#include <glm/geometric.hpp>

namespace {

using enum sInputData::eInputType;

// The player has heard what stands there: the next line follows. False when there is nothing.
bool TapBubbleAway(glm::vec2 v2Pixel)
{
    for (CUIHeadTalk& talk : CUIHeadTalk::Running()) {
        if (!Meet(BoxOnScreen(talk.GetObject()), {v2Pixel, v2Pixel}))
            continue;
        talk.Play();
        return true;
    }
    return false;
}

// Strikes with the mouse, wherever it points in the open world: pressed, the weapon is drawn that way, let go, it strikes. A stick
// that the mouse can take there goes first. In peace a press on a speech bubble, also a finger's, only leads on to the next line.
class CUIJoystick_AttackPC : public engine::Component {
public:
    void OnCreated() override { On<eMSG::Game_Joystick_Attack_Reset>(*this, &CUIJoystick_AttackPC::Cancel); }
    void OnPointerDown(const engine::PointerEvent& pointer) override
    {
        const auto* pStick = GetObject().Get<CUIJoystick>();
        if (m_bIsHeld || (pStick && pStick->Takes(pointer)) || CMakesRoom::WasWatching())
            return;
        const bool bIsHeardOut = !IsPlayerHunted() && TapBubbleAway(pointer.position);
        if (bIsHeardOut || pointer.id != engine::input::MOUSE)
            return;
        m_bIsHeld = true;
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
        m_v2Pointer = pointer.position;
        Send(Press);
        m_bIsHeld = false;
        if (Send(PointerUp))
            Fire<eMSG::Game_Input_AttackJoystickUp>();
    }
    void OnFrame() override
    {
        if (m_bIsHeld)
            IsCovered(*m_pStick) ? Cancel() : void(Send(Press));
    }
    void OnDisabled() override { Cancel(); }

private:
    friend void Register(engine::ClassOf<CUIJoystick_AttackPC>& c)
    {
        c.Field("stick", &CUIJoystick_AttackPC::m_pStick);
    }

    void Cancel()
    {
        if (std::exchange(m_bIsHeld, false) &&
            SendInput({.eJoystick = sInputData::eInputJoystick::Attack, .eInput = sInputData::eInputType::Cancel}))
            Fire<eMSG::Game_Character_OnAttackCancel>();
    }
    bool Send(sInputData::eInputType eInput) const
    {
        const CCharacter* pCharacter = Played::Character();
        const engine::Camera* pCamera = engine::Camera::OnTop();
        if (!pCharacter || !pCamera)
            return false;
        const glm::vec2 v2Way = pCamera->ToWorld(m_v2Pointer) - pCharacter->GetPlayerPos();
        const float fReach = std::max(GetReach(*pCharacter), glm::length(v2Way));
        return SendInput({.eJoystick = sInputData::eInputJoystick::Attack,
                          .eInput = eInput,
                          .v2Dir = v2Way,
                          .v2Normalized = v2Way / fReach,
                          .bIsLongPress = true});
    }
    // Of what is thrown or set.
    static float GetReach(const CCharacter& character)
    {
        const auto* pIndicator = character.GetPart<CIndicatorPart>();
        const CUIOperationPlace* pPlace = pIndicator ? pIndicator->GetOperationPlace() : nullptr;
        return pPlace ? std::max(pPlace->GetReach(), 1.0f) : 1;
    }

    engine::Ref<engine::Object> m_pStick; // the one on the screen: under a window, both rest
    glm::vec2 m_v2Pointer{0, 0};
    bool m_bIsHeld = false;
};
const engine::Registered<CUIJoystick_AttackPC> s_attackPC;

} // namespace
