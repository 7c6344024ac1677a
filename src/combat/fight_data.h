#pragma once

#include "data/config_base.h"
#include "data/ordered_map.h"

#include <glm/vec2.hpp>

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

// The buffs that a blow brings this time, of those that it may bring, with their chances in percent.
std::vector<int32_t> RollBuffs(const IntMap& dicChance);

// As hard as the weapon that struck, or the blow that was taken.
void ShakeCamera(eFightStrength eStrength);
