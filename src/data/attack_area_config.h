#pragma once

#include "data/config_base.h"
#include "data/config_loader.h"
#include "data/ordered_map.h"

// A zone of a scene that hits the player's unit again and again while it stands inside.
struct sAttackAreaConfig {
    int32_t nID = 0;
    int32_t nAttackType = 0;
    int32_t nAttackPower_Min = 0;
    int32_t nAttackPower_Max = 0;
    IntMap dicAttackBuff; // buffs and the chance in percent that a hit brings them
    float fAttackGap = 0; // seconds between hits
    eFightStrength eStrength = eFightStrength::None;
};

class CAttackAreaConfigLoader : public CConfigTable<sAttackAreaConfig, eGameConfigType::AttackArea> {
public:
    CAttackAreaConfigLoader();
};
