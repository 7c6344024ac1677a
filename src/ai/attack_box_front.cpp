#include "ai/attack_box_front.h"

void CMonsterState_AttackBoxFront::ShowRangeATK()
{
    const sBehaviorTuning::sFrontBox& box = My();
    ShowIndicator({.eType = eComIndicatorType::Retangle,
                   .v2Pos = Position(),
                   .fLength = ToWorld(box.nStartDist + box.nAttackDist),
                   .fWidth = ToWorld(box.nAttackWidth),
                   .fKeepTime = box.fKeepTime,
                   .pFollowTarget = transform});
}

void CMonsterState_AttackBoxFront::OnAttackEventCallback()
{
    const sBehaviorTuning::sFrontBox& box = My();
    const glm::vec2 v2Center = Position() + Facing() * ToWorld(box.nStartDist + box.nAttackDist / 2);
    const glm::vec2 v2Side{-Facing().y, Facing().x};
    Strike(sFightUnitShape_Rectangle{v2Center, v2Center + Facing() * (ToWorld(box.nAttackDist) / 2),
                                     v2Center - v2Side * (ToWorld(box.nAttackWidth) / 2)});
}
