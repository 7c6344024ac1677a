#pragma once

#include "data/config_loader.h"

// An item that the windows of quick healing and quick eating offer.
struct sUseMaterielConfig {
    int32_t nID = 0;
    int32_t nMaterielID = 0;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    float fOperateTime = 0; // seconds that using it takes
};
struct sUseMaterielConfig_HP : sUseMaterielConfig {};
struct sUseMaterielConfig_Hungry : sUseMaterielConfig {};

class CUseMaterielHPConfigLoader : public CConfigTable<sUseMaterielConfig_HP, eGameConfigType::UseMateriel_HP> {
public:
    CUseMaterielHPConfigLoader();
};

class CUseMaterielHungryConfigLoader
    : public CConfigTable<sUseMaterielConfig_Hungry, eGameConfigType::UseMateriel_Hungry> {
public:
    CUseMaterielHungryConfigLoader();
};
