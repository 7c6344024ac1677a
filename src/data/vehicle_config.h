#pragma once

#include "data/config_loader.h"

// What the vehicle is at one of its levels.
struct sVehicleConfig {
    int32_t nLevel = 0;
    int32_t nCondition = 0;
    int32_t nStringName = 0;
    std::string szStringName;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    std::string szIcon;
    int32_t nAddPackSize = 0;
    int32_t nAddSpeed = 0;
};

class CVehicleConfigLoader : public CConfigTable<sVehicleConfig, eGameConfigType::Vehicle> {
public:
    CVehicleConfigLoader();
};
