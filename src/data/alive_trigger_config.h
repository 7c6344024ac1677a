#pragma once

#include "data/config_loader.h"

// What brings a dead monster back.
struct sAliveTriggerConfig {
    enum class eAliveTriggerType : int32_t {
        Null = 0,
        CGameTime = 1,   // so many minutes of game time
        RefrehScene = 2, // its scene refreshes
    };

    int32_t nID = 0;
    eAliveTriggerType eType = eAliveTriggerType::Null;
    int32_t nTargetNum = 0; // how often
    int32_t nSaveID = 0;
    std::string szParam_1;
    std::string szParam_2;
    std::string szParam_3;
};

class CAliveTriggerConfigLoader : public CConfigTable<sAliveTriggerConfig, eGameConfigType::AliveTrigger> {
public:
    CAliveTriggerConfigLoader();
};
