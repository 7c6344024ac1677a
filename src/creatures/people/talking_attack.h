#pragma once

#include "ai/head_talk_gap.h"
#include "ai/monster_root.h"

// Those who shout while they fight, whoever else speaks: at the first attack, and then at every third. KEEP is how many seconds
// the words stay; 0: as long as others.
template <class Attack, int32_t GAP = 3, int32_t KEEP = 2>
class CShoutingAttack : public Attack {
public:
    using Attack::Attack;

protected:
    void Shout() override
    {
        if (m_talk.IsTime() && this->m_pOwner->GetMonster())
            this->m_pOwner->Say(this->m_pOwner->GetMonster()->GetConfig().listTalk_Attack, KEEP);
    }

private:
    CHeadTalkGap m_talk{GAP, 1};
};

// And between attacks they keep their fists up.
template <class Attack>
class CTalkingAttack : public CShoutingAttack<Attack> {
protected:
    void WaitForExitState() override
    {
        this->m_pOwner->PlayAnim(eMonsterAnimationState::IdleFight);
        Attack::WaitForExitState();
    }
};
