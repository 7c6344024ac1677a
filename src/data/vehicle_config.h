#pragma once

#include "data/config_base.h"
#include "data/config_loader.h"

// What the vehicle is at one of its levels. CUIConditionGroup can show it with its price; no window does yet.
struct sVehicleConfig : sConfigBase {
    int32_t nLevel = 0;
    int32_t nCondition = 0;
    int32_t nAddPackSize = 0;
    int32_t nAddSpeed = 0;
};

class CVehicleConfigLoader : public CConfigTable<sVehicleConfig, eGameConfigType::Vehicle> {
public:
    CVehicleConfigLoader();
};
