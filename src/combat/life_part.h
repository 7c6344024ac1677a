#pragma once

#include "core/event/listen.h"
#include "entity/character.h"
#include "entity/part_needs.h"

// A character's breath and hunger. Breath is spent by blows and sprints, and comes back after a rest, to whoever stands or
// walks; hunger grows with the game's clock, and is a buff of its own when it is great, or when there is none.
class CLifePart : public CPart<CCharacter, CharacterPart_LifePart>, public ILifePart {
public:
    using ILifePart::SLOT;

    bool Active() override;
    void DisActive() override { m_living.End(); }

    int32_t GetCurEnergy() const;
    int32_t GetMaxEnergy() const;
    int32_t GetEnergyReduceValue() const; // what a blow costs
    void AddCurEnergy(int32_t nValue);
    void ReduceCurEnergy(int32_t nValue);
    // The rest that it takes begins anew.
    void ResetAddEnergyGap() { m_fGapTimeCount = 0; }

    // The more, the better fed.
    int32_t GetCurHungry() const;
    int32_t GetMaxHungry() const override;
    void AddCurHungry(int32_t nValue);
    void ReduceCurHungry(int32_t nValue);

private:
    void OnFrameCallback(float fDt);
    void OnClockGap(int32_t nGapNum);
    void SetCurHungry(int32_t nValue);
    void CheckHungryBuff();
    bool IsAtEase() const;
    int32_t GetEnergyGap() const; // whole seconds of rest

    float m_fGapTimeCount = 0; // since energy was last spent
    float m_fBreath = 0;       // what is back of the next point of energy
    CTokens m_living;
};
