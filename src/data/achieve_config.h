#pragma once

#include "data/config_loader.h"

struct sAchieveConfig {
    enum class eAchieveType : int32_t { Null = 0, KillMonster_Type = 1 };
    enum class eAchieveLevel : int32_t { Null = 0, Silver = 1, Gold = 2 };
    struct sNode {
        int32_t nTargetCount = 0;
        eAchieveLevel eTargetLevel = eAchieveLevel::Null;
    };

    int32_t nID = 0;
    eAchieveType eType = eAchieveType::Null;
    int32_t nStringName = 0;
    std::string szStringName;
    std::string szIcon;
    std::vector<sNode> listAchieveNode; // by rising count
    int32_t nParam_1 = 0;               // only this is counted; 0 for all
    int32_t nParam_2 = 0;
};

class CAchieveConfigLoader : public CConfigTable<sAchieveConfig, eGameConfigType::Achieve> {
public:
    CAchieveConfigLoader();
};
