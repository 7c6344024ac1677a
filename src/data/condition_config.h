#pragma once

#include "data/config_loader.h"

// One thing that must be so. A group holds when all its conditions do.
struct sConditionConfig {
    enum class eConditionType : int32_t {
        Materiel = 1,
        Task = 2,
        NPC = 3,
        MonsterAlive = 4,
        SceneObjState = 5,
        Drawing = 6,
        SceneObjStateEnd = 7,
    };

    int32_t nGroupID = 0;
    eConditionType eType = eConditionType::Materiel;
    std::string szParam_1; // each kind reads its own meaning
    std::string szParam_2;
    std::string szParam_3;
    bool bDestroy = false;   // carrying the group out takes what it asks for
    int32_t nFailReason = 0; // text id
};

class CConditionConfigLoader : public CConfigGroupTable<sConditionConfig, eGameConfigType::Condition> {
public:
    CConditionConfigLoader();

    // Empty for a group that isn't there.
    Group GetConditionList(int32_t nID) const { return GetGroup(nID); }
};
