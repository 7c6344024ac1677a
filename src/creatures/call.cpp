#include "creatures/call.h"

#include "creatures/summon.h"

void CMonsterState_Call::OnActive()
{
    constexpr int32_t HELP = 74444;
    CMonsterState_Movement::OnActive();
    m_pOwner->Say({HELP}, 3);
    m_pOwner->PlayAnim(eMonsterAnimationState::Call, 1, {}, {*this, &CMonsterState_Call::GoToExitState});
    CreateMonster();
}

void CMonsterState_Call::Call(int32_t nConfigID, std::string_view szTemplate, glm::vec2 v2Pos) const
{
    const CMonsterRoot* pMade = Summon(nConfigID, szTemplate, v2Pos, *m_pOwner);
    if (!pMade)
        return;
    const CFightPart& own = *m_pOwner->GetFightPart();
    pMade->GetFightPart()->SetCurTarget(own.GetCurTarget());
    pMade->GetFightPart()->SetBelongGroup(own.GetBelongGroup());
}

glm::vec2 CMonsterState_Call::Place() const
{
    const auto& pFleePoint = GetBehaviorData().partrol.pFleePoint;
    return pFleePoint ? pFleePoint->Position() : Position();
}
