#include "character/character_foot_animation.h"

#include "core/game_config.h"
#include "core/space/geometry.h"
#include "engine/app/log.h"
#include "engine/app/time.h"
#include "engine/object/register.h"

static const engine::Registered<CCharacterFootAnimation> s_registered;

void CCharacterFootAnimation::OnCreated()
{
    m_pAnimator = GetObject().Get<engine::Animator>();
    if (!m_pAnimator)
        engine::log::Warning("角色缺少Animator组件");
}

void CCharacterFootAnimation::ShowFoot()
{
    if (m_pAnimator)
        m_pAnimator->SetEnabled(true);
    Stop();
}

void CCharacterFootAnimation::HideFoot()
{
    if (!IsShown())
        return;
    m_pAnimator->SetEnabled(false);
    GetObject().SetLocalRotation(0);
}

void CCharacterFootAnimation::Stop()
{
    if (!IsShown())
        return;
    m_fWanted = 0;
    m_pAnimator->SetSpeed(1);
    m_pAnimator->SetOnly("Idle");
}

void CCharacterFootAnimation::Move(glm::vec2 v2InputDir, float fSpeed)
{
    if (!IsShown())
        return;
    struct sSide {
        const char* szClip;
        float fTo;    // up to this angle from where the body looks
        float fClips; // the way of the clip itself
    };
    constexpr float fFront = DGameConfig::fCharacterFootAngle_FB;
    constexpr float fSide = DGameConfig::fCharacterFootAngle_LR;
    static constexpr sSide SIDES[] = {
        {"MoveFront", fFront / 2, 0},
        {"MoveLeft", fFront / 2 + fSide, 90},
        {"MoveBack", fFront * 3 / 2 + fSide, 180},
        {"MoveRight", fFront * 3 / 2 + fSide * 2, 270},
        {"MoveFront", 360, 360},
    };
    const glm::vec2 v2Body = GetObject().Parent()->WorldMatrix().x;
    const float fAngle = std::fmod(CVectorUtil::Angle_360(v2Body, v2InputDir), 360.0f);
    const sSide& side = *std::ranges::find_if(SIDES, [=](const sSide& one) { return fAngle <= one.fTo; });
    m_fWanted = fAngle - side.fClips;
    m_pAnimator->SetSpeed(fSpeed);
    m_pAnimator->SetOnly(side.szClip);
}

void CCharacterFootAnimation::OnFrame()
{
    constexpr float fTurnTime = 0.08f;
    if (!IsShown())
        return;
    const float fNow = std::remainder(GetObject().LocalRotation(), 360.0f);
    GetObject().SetLocalRotation(fNow + (m_fWanted - fNow) * std::min(engine::time::Delta() / fTurnTime * 2, 1.0f));
}
