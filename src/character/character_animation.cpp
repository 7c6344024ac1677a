#include "character/character_animation.h"

#include "character/audio_component.h"
#include "engine/app/log.h"
#include "engine/draw/renderer.h"
#include "engine/object/register.h"
#include "engine/object/template.h"

// By state. A blow that it takes is laid on top of what it does.
const std::array<CCharacterAnimation::sPose, 11> CCharacterAnimation::POSES = {{
    {"Idle", "Idle", &CCharacterAnimation::m_pIdleWeaponTransform},
    {"Run", "Idle", &CCharacterAnimation::m_pRunWeaponTransform},
    {"Collect", "", nullptr}, // Operate
    {"Collect", "", nullptr},
    {"Attack_Prepare", "Attack_Prepare", &CCharacterAnimation::m_pATKPrepareWeaponTransform},
    {"Attack", "Attack", &CCharacterAnimation::m_pAttackWeaponTransform},
    {"Throw", "", &CCharacterAnimation::m_pAttackWeaponTransform},
    {"", "", nullptr}, // Hit
    {"Dead", "", nullptr},
    {"RunFast", "Idle", &CCharacterAnimation::m_pRunWeaponTransform},
    {"ShakeHead", "", nullptr},
}};

// Draws the player's figure over everybody who crowds round it.
static void ShowOverOthers(const engine::Object& figure)
{
    constexpr int UNITS = 1, OVER = 3; // their layer, and the orders that somebody takes up
    for (engine::Renderer* pRenderer : figure.GetAllBelow<engine::Renderer>()) {
        if (pRenderer->Layer() == UNITS)
            pRenderer->SetOrder(pRenderer->Order() + OVER);
    }
}

void CCharacterAnimation::OnCreated()
{
    ShowOverOthers(GetObject());
    m_pAnimator = GetObject().Get<engine::Animator>();
    m_pAnimationEvent = GetObject().Get<CAnimationEvent>();
    if (!m_pAnimator || !m_pAnimationEvent)
        engine::log::Warning("角色缺少Animator组件");
}

// Traps and bottles have clips, too, but not for the hand.
static bool CanBeDrawn(const engine::Animator& weapon)
{
    const engine::Controller* pController = weapon.GetController();
    return pController && pController->FindState("Attack_Prepare") != engine::Controller::NONE;
}

void CCharacterAnimation::PlayAnimation(sMaterielConfig::eAnimController eController, eCharaterAnimationState eState,
                                        const std::string& szWeaponTemplate, float fSpeed,
                                        engine::Callback<void()> onEvent, engine::Callback<void()> onEnd)
{
    if (!m_pAnimator || !m_pAnimationEvent)
        return;
    ChangeController(eController);
    const sPose& pose = POSES[size_t(eState)];
    if (!Hold(szWeaponTemplate, pose.pMount ? (this->*pose.pMount).Get() : nullptr))
        return;
    auto* pWeapon = m_pCurWeapon ? m_pCurWeapon->Get<engine::Animator>() : nullptr;
    if (pWeapon && CanBeDrawn(*pWeapon)) {
        pWeapon->SetSpeed(fSpeed);
        pWeapon->SetOnly(pose.szWeapon);
    }
    if (auto* pSounds = eState == eCharaterAnimationState::Attack_Prepare && m_pCurWeapon
                            ? m_pCurWeapon->Get<CAudioComponent_Weapon>()
                            : nullptr)
        pSounds->PlayAudio_AttackPrepare();
    m_pAnimationEvent->Play(pose.szBody, fSpeed, std::move(onEvent), std::move(onEnd));
}

void CCharacterAnimation::ChangeController(sMaterielConfig::eAnimController eController)
{
    const auto found = std::ranges::find(m_listAnimationInfo, eController, &CAnimationInfo::eAnimation);
    if (eController == m_eController || found == m_listAnimationInfo.end())
        return;
    m_eController = eController;
    m_pAnimator->SetController(found->pController);
}

// False when there is no such thing.
bool CCharacterAnimation::Hold(const std::string& szWeaponTemplate, engine::Object* pMount)
{
    const std::string& szWeapon = pMount ? szWeaponTemplate : std::string();
    if (m_pCurWeapon && szWeapon != m_szCurWeapon)
        m_pCurWeapon->DestroyNow();
    if (szWeapon.empty())
        return true;
    if (m_pCurWeapon) {
        m_pCurWeapon->SetParent(pMount);
        return true;
    }
    const auto pTemplate = engine::FindAsset<engine::Template>(szWeapon);
    if (pTemplate) {
        m_pCurWeapon = pTemplate->Instantiate(pMount);
        ShowOverOthers(*m_pCurWeapon);
    }
    m_szCurWeapon = szWeapon;
    return bool(pTemplate);
}

void CCharacterAnimation::SetAnimationSpeed(float fSpeed)
{
    if (m_pAnimator)
        m_pAnimator->SetSpeed(fSpeed);
}

void CCharacterAnimation::PlayHurt()
{
    constexpr float STOP = 0.07f; // a blow has weight
    if (!m_pAnimator)
        return;
    m_pAnimator->Play("Hurt");
    m_pAnimator->HoldPicture(STOP);
}

void CCharacterAnimation::PlayTurn(float fAngle)
{
    constexpr float fWide = 30;
    if (m_pAnimator && std::abs(fAngle) > fWide)
        m_pAnimator->Play("Turn", fAngle / 90);
}

static auto Words(sMaterielConfig::eAnimController)
{
    using enum sMaterielConfig::eAnimController;
    return engine::WordsOf<sMaterielConfig::eAnimController>({{"nothing", Null},
                                                              {"swing", DanShouHuiKan},
                                                              {"heavy", ShuangShouHuiKan},
                                                              {"fists", QuanTou},
                                                              {"knife", BiShou},
                                                              {"bow", GongJian},
                                                              {"pistol", ShouQiang},
                                                              {"gun", ChangQiang}});
}

static void Register(engine::FieldsOf<CAnimationInfo>& fields)
{
    fields.Field("holds", &CAnimationInfo::eAnimation);
    fields.Field("controller", &CAnimationInfo::pController);
}

void Register(engine::ClassOf<CCharacterAnimation>& c)
{
    c.Field("info", &CCharacterAnimation::m_listAnimationInfo);
    c.Field("idle", &CCharacterAnimation::m_pIdleWeaponTransform);
    c.Field("run", &CCharacterAnimation::m_pRunWeaponTransform);
    c.Field("prepare", &CCharacterAnimation::m_pATKPrepareWeaponTransform);
    c.Field("attack", &CCharacterAnimation::m_pAttackWeaponTransform);
}
static const engine::Registered<CCharacterAnimation> s_registered;
