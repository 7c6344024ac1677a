#include "ai/attack_sector_front.h"

void CMonsterState_AttackSectorFront::ShowRangeATK()
{
    ShowIndicator({.eType = eComIndicatorType::Sector,
                   .v2Pos = Position(),
                   .fLength = ToWorld(My().nFrontDist),
                   .fAngle = float(My().nFrontAngle),
                   .fKeepTime = My().fKeepTime,
                   .pFollowTarget = transform});
}

void CMonsterState_AttackSectorFront::OnAttackEventCallback()
{
    const glm::vec2 v2LookAt = Position() + Facing() * ToWorld(My().nFrontDist);
    Strike(sFightUnitShape_Sector{Position(), v2LookAt, float(My().nFrontAngle)});
}
