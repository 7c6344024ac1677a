#pragma once

#include "data/config_loader.h"

// What the map tells of the monsters of a place.
struct sMonsterInformationConfig {
    int32_t nID = 0;
    int32_t nStringName = 0;
    int32_t nAttackValue = 0;
    int32_t nHP = 0;
    std::string szStringName;
    std::string szIcon;
    std::vector<int32_t> listRandomDropID;      // shows what they may leave
    std::vector<int32_t> listSuggestMaterielID; // items that help against them
};

class CMonsterInformationConfigLoader
    : public CConfigTable<sMonsterInformationConfig, eGameConfigType::MonsterInformation> {
public:
    CMonsterInformationConfigLoader();
};
