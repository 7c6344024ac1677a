#include "ai/attack_base.h"

#include "ai/monster_root.h"
#include "core/space/geometry.h"
#include "engine/app/random.h"
#include "engine/app/time.h"

#include <glm/geometric.hpp>

namespace {

// A clip of an attack is one second long at speed 1. Nothing takes less than a step.
float SpeedFor(float fSeconds)
{
    return 1 / std::max(fSeconds, engine::time::STEP);
}

bool Chance(int32_t nPercent)
{
    return nPercent >= engine::Random(1, 101);
}

eMonsterAnimationState ClipOf(eMonsterAnimationState eOfFirstAttack, int32_t nAttackIndex)
{
    return eMonsterAnimationState(int32_t(eOfFirstAttack) + nAttackIndex - 1);
}

} // namespace

void CMonsterState_AttackBase::OnActive()
{
    CMonsterState_Movement::OnActive();
    m_wayfenAgent->SetAgentAvoidancePriority(WayfenAgent::eAgentAvoidPriority::Attack);
    m_pOwner->RigidbodyChangeToHeavyMass();
    m_nCurComboCount = 1;
    EnterAttackState();
}

void CMonsterState_AttackBase::EnterAttackState()
{
    Shout();
    if (!m_pOwner->GetCurTarget())
        return GoToExitState();
    LookAtTarget();
    ShowRangeATK();
    DrawBack();
}

void CMonsterState_AttackBase::Shout()
{
    if (m_shout.IsTime())
        m_pOwner->SayInTurn(m_pOwner->GetMonster()->GetConfig().listTalk_Attack);
}

void CMonsterState_AttackBase::DrawBack()
{
    m_pOwner->PlayAnim(ClipOf(eMonsterAnimationState::Attack_Prepare_0, m_nAttackIndex), SpeedFor(GetChargeTime()));
    m_listening += After(GetChargeTime(), *this, &CMonsterState_AttackBase::StartAttack);
}

void CMonsterState_AttackBase::StartAttack()
{
    if (const CMonsterAnimation* pAnimation = m_pOwner->GetAnimationControl())
        pAnimation->PlayAttackSound();
    OnStartAttack();
}

void CMonsterState_AttackBase::PlayFly(float fSpeed)
{
    m_pOwner->PlayAnim(ClipOf(eMonsterAnimationState::Fly_0, m_nAttackIndex), fSpeed);
}

void CMonsterState_AttackBase::PlayAttack()
{
    m_pOwner->PlayAnim(ClipOf(eMonsterAnimationState::Attack_0, m_nAttackIndex), SpeedFor(GetDoTime()),
                       {*this, &CMonsterState_AttackBase::OnAttackEventCallback},
                       {*this, &CMonsterState_AttackBase::AttackEndCallback});
}

void CMonsterState_AttackBase::AttackEndCallback()
{
    OnAttackEndCallback();
    m_pOwner->PlayIdle();
    WaitForExitState();
}

sEndRule CMonsterState_AttackBase::GetEndRule() const
{
    if (m_endRule)
        return *m_endRule;
    const sBehaviorTuning& tuning = Tuning();
    return {tuning.Attack_nComboPercent, tuning.Attack_nComboMaxCount, tuning.Attack_nSeekAgainPercent,
            tuning.Attack_fEndWait_Min, tuning.Attack_fEndWait_Max};
}

void CMonsterState_AttackBase::WaitForExitState()
{
    const sEndRule rule = GetEndRule();
    const bool bMayGoOn = rule.nComboMaxCount == 0 || m_nCurComboCount < rule.nComboMaxCount;
    if (Chance(rule.nComboPercent) && bMayGoOn) {
        ++m_nCurComboCount;
        return EnterAttackState();
    }
    if (Chance(rule.nSeekAgainPercent))
        return SeekAgain();
    m_listening +=
        After(engine::Random(rule.fEndWait_Min, rule.fEndWait_Max), *this, &CMonsterState_AttackBase::GoToExitState);
}

// Nobody hears any more of a strike that was broken off.
void CMonsterState_AttackBase::OnShutDown()
{
    m_aim.End();
    StopDash();
    if (m_pCurIndicator)
        m_pCurIndicator->Shutdown();
    m_pOwner->PlayIdle();
    m_wayfenAgent->SetAgentAvoidancePriority(WayfenAgent::eAgentAvoidPriority::Normal);
    m_pOwner->RigidbodyChangeToNormalMass();
}

// --- The blow

void CMonsterState_AttackBase::ShowIndicator(sComIndicatorData data)
{
    data.fDirection = transform->Rotation();
    data.fFadeTime = GetChargeTime();
    if (data.fKeepTime == 0)
        data.fKeepTime = GetTimeToHit();
    if (m_pCurIndicator) // of the strike before
        m_pCurIndicator->Shutdown();
    m_pCurIndicator = CComIndicatorBase::Create(data);
}

float CMonsterState_AttackBase::GetTimeToHit() const
{
    const CMonsterAnimation* pAnimation = m_pOwner->GetAnimationControl();
    const eMonsterAnimationState eAttack = ClipOf(eMonsterAnimationState::Attack_0, m_nAttackIndex);
    return pAnimation ? GetDoTime() * pAnimation->GetActTime(eAttack) : 0;
}

sFightData CMonsterState_AttackBase::MakeFightData() const
{
    sFightData data = m_pOwner->MakeFightData(m_nAttackIndex);
    data.listBuff = RollBuffs(GetAttackBuffs());
    return data;
}

void CMonsterState_AttackBase::Strike(const FightUnitShape& shape) const
{
    MakeFightUnit(shape).ExAttack();
}

// --- A run at somebody

void CMonsterState_AttackBase::DashTo(glm::vec2 v2Pos, float fSpeed)
{
    PlayFly(fSpeed / CUnitUtil::TranslateToPixel(1));
    const float fTime = fSpeed > 0 ? glm::distance(Position(), v2Pos) / fSpeed : 0;
    m_dash = engine::TweenTo(*transform, engine::TweenKind::BodyPosition, v2Pos, fTime)
                 .With(engine::Ease::Linear)
                 .Then(*this, &CMonsterState_AttackBase::OnDashEnd);
}
