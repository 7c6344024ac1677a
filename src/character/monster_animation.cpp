#include "character/monster_animation.h"

#include "core/enum_name.h"
#include "core/event/listen.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "engine/object/register.h"

static const engine::Registered<CMonsterAnimation> s_registered;

void CMonsterAnimation::InitAnimation()
{
    m_pAnimationEvent = GetObject().GetBelow<CAnimationEvent>();
    if (!m_pAnimationEvent)
        return engine::log::Error("CMonsterAnimation Create没有找到怪物的m_pAnimationEvent组件");
    m_pAudio = GetObject().GetBelow<CAudioComponent_Monster>();
    m_pAnimator = m_pAnimationEvent->GetObject().GetBelow<engine::Animator>();
    if (!m_pAnimator)
        engine::log::Error("CMonsterAnimation Create没有找到怪物的Animator组件");
}

void CMonsterAnimation::PlayAnim(eMonsterAnimationState eState, float fSpeed, engine::Callback<void()> eventCallback,
                                 engine::Callback<void()> endCallback)
{
    constexpr double TURN = 0.1; // who is to walk and to warn in each frame of a scene is heard to begin either once
    if (!m_pAnimator || !m_pAnimationEvent)
        InitAnimation();
    if (!m_pAnimator)
        return;
    m_pAnimationEvent->SetEventCallback(std::move(eventCallback));
    m_pAnimationEvent->SetEndCallback(std::move(endCallback));
    m_pAnimator->SetSpeed(fSpeed);
    if (eState == m_eAsked && !IsTrigger(eState))
        return;
    Ask(m_eAsked, false);
    const bool bGoesOn = eState == m_eLeft && engine::time::Now() - m_fLeft < TURN;
    m_eLeft = std::exchange(m_eAsked, eState);
    m_fLeft = engine::time::Now();
    Ask(m_eAsked, true);
    m_idleSound.End();
    if (!bGoesOn)
        PlaySound(eState);
}

void CMonsterAnimation::PlayHurt()
{
    if (!m_pAnimator) // it has stood still so far
        InitAnimation();
    if (m_pAnimator) {
        m_pAnimator->Play("Hurt");
        m_pAnimator->HoldPicture(HURT_STOP);
    }
    if (m_pAudio)
        m_pAudio->PlayAudio_Hit();
}

void CMonsterAnimation::PlayAttackSound() const
{
    if (m_pAudio)
        m_pAudio->PlayAudio_Attack_Do();
}

// Who is cornered sets out again in each frame.
void CMonsterAnimation::PlayFleeSound()
{
    if (m_pAudio && m_flee.IsDue())
        m_pAudio->PlayAudio_Flee();
}

// At peace it is heard now and then: not if it only stops for a moment, to strike, to run off or to die.
void CMonsterAnimation::PlaySound(eMonsterAnimationState eState)
{
    constexpr float PEACE = 0.5f;
    if (!m_pAudio)
        return;
    using enum eMonsterAnimationState;
    switch (eState) {
    case Idle:
        if (engine::RandomLook(0, 4) == 0)
            m_idleSound = After(PEACE, *this, &CMonsterAnimation::PlayIdleSound);
        break;
    case Walk: m_pAudio->PlayAudio_Walk(); break;
    case Run: m_pAudio->PlayAudio_Run(); break;
    case Attack_Prepare_0:
    case Attack_Prepare_1:
    case Attack_Prepare_2: m_pAudio->PlayAudio_Attack_Prepare(); break;
    case Warning:
        if (m_warning.IsDue())
            m_pAudio->PlayAudio_Warning();
        break;
    case Call: m_pAudio->PlayAudio_Call(); break;
    default: break;
    }
}

void CMonsterAnimation::PlayIdleSound() const
{
    if (m_pAudio)
        m_pAudio->PlayAudio_Idle();
}

bool CMonsterAnimation::IsTrigger(eMonsterAnimationState eState)
{
    using enum eMonsterAnimationState;
    return (eState >= Attack_0 && eState <= Defense) || eState == DestroyBody;
}

std::string_view CMonsterAnimation::NameOf(eMonsterAnimationState eState)
{
    return EnumNames<eMonsterAnimationState, size_t(eMonsterAnimationState::End)>[size_t(eState)];
}

float CMonsterAnimation::GetActTime(eMonsterAnimationState eState) const
{
    const engine::Controller* pController = m_pAnimator ? m_pAnimator->GetController() : nullptr;
    const size_t nState = pController ? pController->FindState(NameOf(eState)) : engine::Controller::NONE;
    const engine::Clip* pClip = nState == engine::Controller::NONE ? nullptr : pController->States()[nState].clip.Get();
    if (!pClip)
        return 0;
    const auto found = std::ranges::find(pClip->moments, "hit", &engine::Clip::Moment::name);
    return found == pClip->moments.end() ? 0 : found->at;
}

void CMonsterAnimation::Ask(eMonsterAnimationState eState, bool bOn)
{
    if (eState == eMonsterAnimationState::End)
        return;
    const std::string_view szName = NameOf(eState);
    if (!IsTrigger(eState))
        m_pAnimator->SetBool(szName, bOn);
    else if (bOn)
        m_pAnimator->SetTrigger(szName);
    else
        m_pAnimator->ResetTrigger(szName);
}

void CMonsterAnimation::SetAnimatorSpeed(float fSpeed)
{
    if (m_pAnimator)
        m_pAnimator->SetSpeed(fSpeed);
}

void CMonsterAnimation::EnableAnimator(bool bEnabled)
{
    if (m_pAnimator)
        m_pAnimator->SetEnabled(bEnabled);
}
