#pragma once

#include "character/audio_part.h"
#include "combat/fight_part.h"
#include "entity/character.h"

// How the player's people fight: what they wear defends them and wears out by it, and they strike, shoot, set and throw what
// is in the hand. The death of the main one stops the game.
class CFightPart_Character : public CFightPart, public IAttackPart {
public:
    using CFightPart::SLOT;

    bool Active() override;
    void DisActive() override;

    // --- Taken

    void Hit(const sFightData& data) override;
    int32_t CalculateHitReduceHP(const sFightData& data) const;

    int32_t GetMaxHP() const override;
    void AddHP(int32_t nValue) override;
    void ReduceHP(int32_t nValue, const sFightData* pData = nullptr) override;
    void ReduceHPByBuff(int32_t nValue) override;

    // The first one brings music, and with the last one it goes.
    void AddObserver(uint64_t uUID) override;
    void RemoveObserver(uint64_t uUID) override;

    // --- Given

    void ExAttack(const sAttackChargeData& data) override;
    void OnAttackEnd() override;
    bool Place(const sMaterielConfig& config) override;
    bool Throw(const sMaterielConfig& config, glm::vec2 v2Target) override;

protected:
    void OnDead(const sFightData* pData) override;

private:
    struct sBlow {
        int32_t nPower;
        bool bIsCrit;
    };

    CCharacter& Character() const { return static_cast<CCharacter&>(Owner()); }
    CAudioPart* GetAudio() const;
    CAudioComponent_Character* GetVoice() const; // none while another character is played
    void LoseHP(int32_t nValue, const sFightData* pData, bool bBigText);
    void CheckHpBuff();
    void LeaveObservers();
    void OnWorldReady();
    void LeaveBody() const;
    void HandOver();

    sBlow Charge(float fPercent) const;
    glm::vec2 GetFacing() const;
    float GetReach() const;
    void StopPicture(eFightStrength eStrength) const;
    // Whether the weapon wears by it: it has struck somebody, or shot.
    bool ExAttack_Near(const sMaterielConfig& weapon, const sAttackChargeData& data);
    bool ExAttack_Far(const sMaterielConfig& weapon, const sAttackChargeData& data);

    uint64_t m_uToWear = 0; // what the blow that is under way was struck with, if it wears
    CTokens m_scene;
};
