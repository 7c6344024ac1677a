#pragma once

#include "data/config_base.h"
#include "engine/app/random.h"

#include <glm/vec2.hpp>

#include <array>
#include <vector>

// One blow: what whoever strikes hands to the fight part of whoever is struck.
struct sFightData {
    uint64_t uAttackerUID = 0;    // 0: nobody, as of ground that burns
    int32_t nAttackValue = 0;     // before the target's defence
    int32_t nAttackValueType = 0; // its kind; clothes and hides defend against some more than others
    int32_t nSunderArmor = 0;     // the armour that it goes through
    int32_t nReduceEndurance = 0; // what it takes from all that a character wears
    glm::vec2 v2AttackDir{};      // from where it comes to the target, of length 1
    std::vector<int32_t> listBuff;
    eFightStrength eStrength = eFightStrength::None;
    bool bIsCrit = false;
};

// A buff that a blow may leave behind, and how often it does, in percent.
struct sBuffChance {
    int32_t nID = 0; // 0: none
    int32_t nPercent = 0;
};
using BuffChances = std::array<sBuffChance, 2>;

// Those that it leaves behind this time. Items tell theirs in a map.
template <class Chances>
std::vector<int32_t> RollBuffs(const Chances& chances)
{
    std::vector<int32_t> listBuff;
    for (const auto& [nBuffID, nPercent] : chances) {
        if (nBuffID != 0 && nPercent >= engine::Random(1, 101))
            listBuff.push_back(nBuffID);
    }
    return listBuff;
}

// As hard as the weapon that struck, or the blow that was taken.
void ShakeCamera(eFightStrength eStrength);
