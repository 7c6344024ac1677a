#include "combat/fight_unit.h"
#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/space/wayfen.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/ui_parts.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/ui/pointers.h"
#include "entity/part_needs.h"
#include "entity/played.h"
#include "ui/game/controls_joystick.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace {

using enum sInputData::eInputType;

// Where the nearest enemy stands of whom the player sees a part. Those whom a shot can reach come first.
std::optional<glm::vec2> FindNearest(const CCharacter& character)
{
    constexpr float BODY = 0.8f; // units
    const engine::Camera* pCamera = engine::Camera::OnTop();
    if (!pCamera)
        return {};
    const engine::Box screen{glm::vec2(0), engine::Screen::Size()};
    const float fBody = BODY * pCamera->PixelsPerUnit();
    const glm::vec2 v2Pos = character.GetPlayerPos();
    std::optional<glm::vec2> v2Nearest;
    std::pair<bool, float> least;
    for (const auto& pRival : FindRivals(character)) {
        const glm::vec2 v2Rival = pRival->GetTransform()->Position(), v2Pixel = pCamera->ToScreen(v2Rival);
        const float fDist = glm::distance(v2Pos, v2Rival);
        const float fReach = Wayfen2D::current().ShotReach(v2Pos, engine::Normalized(v2Rival - v2Pos), fDist);
        const std::pair distance(fReach < fDist, fDist);
        if (Meet({v2Pixel - fBody, v2Pixel + fBody}, screen) && (!v2Nearest || distance < least)) {
            v2Nearest = v2Rival;
            least = distance;
        }
    }
    return v2Nearest;
}

// Aims, and strikes when it is let go. A tap strikes nobody. Let go over its cross, it does nothing.
class CUIJoystick_Attack : public CUIJoystick {
public:
    void OnCreated() override
    {
        On<eMSG::Game_Character_OnEnterAttackCancel>(*this, &CUIJoystick_Attack::OnEnterCancel);
        On<eMSG::Game_Character_OnExitAttackCancel>(*this, &CUIJoystick_Attack::OnExitCancel);
        On<eMSG::Game_Joystick_Attack_Reset>(*this, &CUIJoystick_Attack::ResetDrag);
    }
    void ResetDrag() override;

    void OnPointerDown(const engine::PointerEvent& pointer) override;
    void OnDrag(const engine::PointerEvent& pointer) override
    {
        if (IsDraggedBy(pointer))
            m_CurPoint = WithinRing(pointer.position);
    }
    void OnPointerUp(const engine::PointerEvent& pointer) override;
    void OnFrame() override;

private:
    friend void Register(engine::ClassOf<CUIJoystick_Attack>& c)
    {
        c.Inherits<CUIJoystick>();
        c.Field("cancel", &CUIJoystick_Attack::m_pArea_Cancel);
    }

    static bool SendAttack(sInputData data)
    {
        data.eJoystick = sInputData::eInputJoystick::Attack;
        return SendInput(data);
    }
    void Aim() const;
    static void AimThrow();
    void ShowParts(bool bIsHeld);
    void OnEnterCancel() { SetIsCancelArea(true); }
    void OnExitCancel() { SetIsCancelArea(false); }
    void SetIsCancelArea(bool bIsCancelArea);

    engine::Ref<engine::Object> m_pArea_Cancel;
    bool m_bIsCancelArea = false; // the finger is over it
    bool m_bIsLongPress = false;
    float m_fLongPressCount = 0; // seconds
};

void CUIJoystick_Attack::OnPointerDown(const engine::PointerEvent& pointer)
{
    if (m_bIsMoving || !IsPointerInJoystick(pointer.position))
        return;
    InitDrag(pointer);
    ShowParts(true);
    m_bIsLongPress = false;
    m_fLongPressCount = 0;
    Fire<eMSG::Game_Input_AttackJoystickDown>();
}

void CUIJoystick_Attack::OnFrame()
{
    constexpr float fLongPressDuration = 0.1f;
    if (!m_bIsMoving)
        return;
    if (IsCovered(GetObject()))
        return ResetDrag();
    m_fLongPressCount += engine::time::Delta();
    if (!m_bIsLongPress && m_fLongPressCount > fLongPressDuration) {
        m_bIsLongPress = true;
        SendAttack({.eInput = PointerDown, .bIsLongPress = true});
    }
    DrawStick();
    Aim();
}

void CUIJoystick_Attack::Aim() const
{
    if (IsDrawn())
        SendAttack({.eInput = Press,
                    .v2Dir = GetDrag(),
                    .v2Normalized = GetDrag() / GetRingRadius(),
                    .bIsLongPress = m_bIsLongPress});
    else
        AimThrow();
}

// What is thrown without being aimed flies at the nearest enemy, or ahead when nobody is there, and never at her own feet.
void CUIJoystick_Attack::AimThrow()
{
    const CCharacter* pCharacter = Played::Character();
    const auto* pEquipment = Played::CharacterPart<IEquipmentPart>();
    const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
    if (!pInHand || pInHand->GetConfig().eClass != sMaterielConfig::eMaterielClass::eThrow)
        return;
    const auto v2Nearest = FindNearest(*pCharacter);
    const float fAngle = glm::radians(pCharacter->GetPlayerDirection()), fReach = GetThrowReach(*pCharacter);
    const glm::vec2 v2Way =
        v2Nearest ? *v2Nearest - pCharacter->GetPlayerPos() : glm::vec2(std::cos(fAngle), std::sin(fAngle)) * fReach;
    SendAttack({.eInput = Press, .v2Dir = v2Way, .v2Normalized = v2Way / std::max(fReach, glm::length(v2Way))});
}

// It aims once more: a tap may be over before the next frame.
void CUIJoystick_Attack::OnPointerUp(const engine::PointerEvent& pointer)
{
    if (!IsDraggedBy(pointer))
        return;
    const bool bIsTakenAway = !GetObject().IsActiveInTree();
    if (m_bIsCancelArea || bIsTakenAway)
        return ResetDrag();
    Aim();
    CUIJoystick::ResetDrag();
    ShowParts(false);
    if (SendAttack({.eInput = PointerUp, .bIsLongPress = m_bIsLongPress}))
        Fire<eMSG::Game_Input_AttackJoystickUp>();
}

// Whoever is aiming stops it.
void CUIJoystick_Attack::ResetDrag()
{
    if (!m_bIsMoving)
        return;
    CUIJoystick::ResetDrag();
    ShowParts(false);
    if (SendAttack({.eInput = Cancel}))
        Fire<eMSG::Game_Character_OnAttackCancel>();
}

void CUIJoystick_Attack::ShowParts(bool bIsHeld)
{
    m_imgBack->GetObject().SetActive(bIsHeld && m_eInputMode == eInputMode::Mobile);
    m_pArea_Cancel->SetActive(bIsHeld);
    SetIsCancelArea(false);
}

void CUIJoystick_Attack::SetIsCancelArea(bool bIsCancelArea)
{
    m_bIsCancelArea = bIsCancelArea;
    m_imgFront->SetSprite(CAssetMgr::Load<engine::Sprite>(bIsCancelArea ? "new_ui_caozuo_gongjijian_quxiao.png"
                                                                        : "new_ui_caozuo_gongjijian.png"));
}

const engine::Registered<CUIJoystick_Attack> s_attack;

// The cross beside the attack stick, while that is held.
class CUIJoystick_AttackCancel : public engine::Component {
public:
    void OnPointerEnter(const engine::PointerEvent&) override
    {
        Show("ui_caozuojiemian_quxiaojian_quxiao.png");
        Fire<eMSG::Game_Character_OnEnterAttackCancel>();
    }
    void OnPointerExit(const engine::PointerEvent&) override
    {
        Show("ui_caozuojiemian_quxiaojian.png");
        Fire<eMSG::Game_Character_OnExitAttackCancel>();
    }

private:
    void Show(const char* szSprite)
    {
        GetObject().Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(szSprite));
    }
};

const engine::Registered<CUIJoystick_AttackCancel> s_cancel;

} // namespace
