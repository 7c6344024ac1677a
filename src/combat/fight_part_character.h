#pragma once

#include "combat/fight_part.h"

// How the player's people take blows: what they wear defends them and wears out by it. They fight with what is in the hand.
class CFightPart_Character : public CFightPart {
public:
    bool Active() override;
    void Hit(const sFightData& data) override;
    int32_t CalculateHitReduceHP(const sFightData& data) const;

    int32_t GetMaxHP() const override;
    void AddHP(int32_t nValue) override;
    void ReduceHP(int32_t nValue, const sFightData* pData = nullptr) override;

protected:
    // For the main character the game stops here. Anybody else leaves the player to the first of the team.
    void OnDead(const sFightData* pData) override;

private:
    void OnWorldComplete();
    void CheckHpBuff();
};
