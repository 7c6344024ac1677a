#include "ai/attack_circle.h"

#include "ai/monster_root.h"
#include "core/space/geometry.h"
#include "core/space/wayfen.h"
#include "engine/app/random.h"

// A little beside it: bodies with the same middle don't know which way to get off each other.
void CMonsterState_AttackCircle::EnterAttackState()
{
    constexpr glm::vec2 APART{0.01f, 0.01f};
    if (const engine::Object* pTarget = m_pOwner->GetCurTarget())
        m_v2TargetPos = ChooseSpot(pTarget->Position()) + APART;
    CMonsterState_AttackBase::EnterAttackState();
}

void CMonsterState_AttackCircle::ShowRangeATK()
{
    ShowIndicator({.v2Pos = m_v2TargetPos, .fLength = ToWorld(My().nCircleRadius)});
}

void CMonsterState_AttackCircle::OnAttackEventCallback()
{
    Strike(sFightUnitShape_Circle{Position(), ToWorld(My().nCircleRadius)});
}

// Never behind a wall.
glm::vec2 CMonsterState_AttackMoveCircle::ChooseSpot(glm::vec2 v2Target) const
{
    const glm::vec2 v2Deviation{ToWorld(My().nDeviationDist), 0};
    const glm::vec2 v2Spot = v2Target + CVectorUtil::RotationMatrix(v2Deviation, float(engine::Random(0, 360)));
    return Wayfen2D::current().CheckLOS(v2Target, v2Spot) ? v2Spot : v2Target;
}

void CMonsterState_AttackMoveCircle::OnStartAttack()
{
    DashTo(m_v2TargetPos, ToWorld(My().nFlySpeed));
}

void CMonsterState_AttackFlyCircle::OnStartAttack()
{
    if (!m_pOwner->GetCurTarget())
        return WaitForExitState();
    engine::KillTweens(*transform); // a blow just before would hold it where it was
    transform->SetPosition(m_v2TargetPos);
    PlayAttack();
}
