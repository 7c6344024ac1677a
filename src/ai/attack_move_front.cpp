#include "ai/attack_move_front.h"

#include "ai/monster_root.h"
#include "core/space/geometry.h"
#include "engine/app/time.h"

void CMonsterState_AttackMoveFront::EnterAttackState()
{
    CMonsterState_AttackBase::EnterAttackState();
    if (IsCurrent())
        Aim();
}

glm::vec2 CMonsterState_AttackMoveFront::GetEnd() const
{
    return m_pOwner->FreePoint(Facing(), ToWorld(My().nJumpDist) - m_pOwner->GetMonster()->GetColliderRadius());
}

float CMonsterState_AttackMoveFront::GetLength() const
{
    return glm::distance(Position(), GetEnd()) + m_pOwner->GetMonster()->GetColliderRadius();
}

void CMonsterState_AttackMoveFront::ShowRangeATK()
{
    ShowIndicator({.eType = eComIndicatorType::Retangle,
                   .v2Pos = Position(),
                   .fLength = GetLength(),
                   .fWidth = ToWorld(My().nJumpWidth),
                   .fKeepTime = My().fFlyTime});
}

void CMonsterState_AttackMoveFront::OnAim()
{
    LookAtTarget();
    if (!m_pCurIndicator)
        return;
    m_pCurIndicator->SetDirection(transform->Rotation());
    m_pCurIndicator->SetLength(GetLength());
}

void CMonsterState_AttackMoveFront::OnStartAttack()
{
    m_aim.End();
    m_listEnemy = FindRivals(*m_pOwner->GetMonster());
    m_sweep = EachFrame(*this, &CMonsterState_AttackMoveFront::TweenUpdate);
    DashTo(GetEnd(), ToWorld(My().nJumpDist) / std::max(My().fFlyTime, engine::time::STEP));
}

void CMonsterState_AttackMoveFront::TweenUpdate()
{
    const glm::vec2 v2Front = Position() + Facing() * m_pOwner->GetMonster()->GetColliderRadius();
    const glm::vec2 v2Side = Position() + glm::vec2(-Facing().y, Facing().x) * (ToWorld(My().nJumpWidth) / 2);
    const auto isFree = [&](const engine::Ref<CEntityUnit>& pEnemy) {
        const engine::Object* pObject = pEnemy ? pEnemy->GetTransform() : nullptr;
        return !pObject || !CMathUtil::Circle_Rectangle_Collision(pObject->Position(), pEnemy->GetColliderRadius(),
                                                                  Position(), v2Front, v2Side);
    };
    const auto hit = std::stable_partition(m_listEnemy.begin(), m_listEnemy.end(), isFree);
    const CFightUnit::Targets listTarget(hit, m_listEnemy.end());
    m_listEnemy.erase(hit, m_listEnemy.end());
    if (!listTarget.empty())
        ExAttack(listTarget);
}

void CMonsterState_AttackMoveFront::ExAttack(const CFightUnit::Targets& listTarget)
{
    MakeFightUnit({}).ExAttack(listTarget);
}

void CMonsterState_AttackMoveFront::OnDashEnd()
{
    m_sweep.End();
    CMonsterState_AttackBase::OnDashEnd();
}

void CMonsterState_AttackMoveFront::OnShutDown()
{
    m_sweep.End();
    CMonsterState_AttackBase::OnShutDown();
}

void CMonsterState_AttackMoveFrontHit::ExAttack(const CFightUnit::Targets& listTarget)
{
    CMonsterState_AttackMoveFront::ExAttack(listTarget);
    if (!IsCurrent())
        return;
    StopDash();
    OnDashEnd();
}
