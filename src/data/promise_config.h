#pragma once

#include "data/config_loader.h"

// Two condition groups: what it takes to give the promise, and to keep it.
struct sPromiseConfig {
    int32_t nID = 0;
    int32_t nCondition_Accept = 0;
    int32_t nCondition_Finish = 0;
};

class CPromiseConfigLoader : public CConfigTable<sPromiseConfig, eGameConfigType::Promise> {
public:
    CPromiseConfigLoader();
};
