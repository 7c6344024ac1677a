#pragma once

#include "combat/fight_part.h"
#include "entity/monster.h"

// How monsters take blows: they may be in a state in which nothing hurts them, they have armour, and hides that defend
// against some kinds of damage. Whoever strikes first is the target, and the group comes to help.
class CFightPart_Monster : public CFightPart {
public:
    bool Active() override;
    void DisActive() override;

    void Hit(const sFightData& data) override;
    int32_t CalculateHitReduceHP(const sFightData& data) const;
    // Also while there is a body that could be searched.
    bool IsDead() const override;
    void AddHP(int32_t nValue) override;
    void ReduceHP(int32_t nValue, const sFightData* pData = nullptr) override;
    // Of itself, as those do who burst.
    void DeadSelf();

    // Whoever watches its group hears whom it fights.
    void FireGroupAttackEvent() const;
    // Of the groups that it watches, wherever they are.
    bool IsGroupMemberAllAlive() const;

protected:
    bool OnCreate() override;
    void OnDead(const sFightData* pData) override;

private:
    CMonster& Monster() const { return static_cast<CMonster&>(Owner()); }
    const sMonsterConfig* GetConfig() const;
    void ExDeadAction() const;
    void OnChangeCurCharacter(const eMSG::sCharacter_ChangeCurrentCharacter& change);

    uint64_t m_uStruckBy = 0; // last; the wound may kill it later
    engine::Token m_changeCharacter;
};

class CFightPart_NPC : public CFightPart_Monster {};
