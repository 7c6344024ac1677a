#include "ai/attack_sector_front.h"

#include "ai/monster_root.h"

void CMonsterState_AttackSectorFront::ShowRangeATK()
{
    ShowIndicator({.eType = eComIndicatorType::Sector,
                   .v2Pos = Position(),
                   .fLength = ToWorld(Sector().nFrontDist),
                   .fAngle = float(Sector().nFrontAngle),
                   .fKeepTime = Sector().fKeepTime,
                   .pFollowTarget = transform});
}

void CMonsterState_AttackSectorFront::OnAttackEventCallback()
{
    const glm::vec2 v2LookAt = Position() + Facing() * ToWorld(Sector().nFrontDist);
    Strike(sFightUnitShape_Sector{Position(), v2LookAt, float(Sector().nFrontAngle)});
}

void CMonsterState_AttackSectorFrontKeep::OnStartAttack()
{
    PlayFly(1);
    m_strikes = Every(Sector().fGapTime, *this, &CMonsterState_AttackSectorFrontKeep::ExAttack);
    m_listening += After(Sector().fKeepTime, *this, &CMonsterState_AttackSectorFrontKeep::OnKeepEnd);
}

void CMonsterState_AttackSectorFrontKeep::OnKeepEnd()
{
    m_strikes.End();
    PlayAttack();
}

void CMonsterState_AttackSectorFrontKeep::OnShutDown()
{
    m_strikes.End();
    CMonsterState_AttackSectorFront::OnShutDown();
}
