#pragma once

#include "data/config_loader.h"

// Something that a piece of furniture can make.
struct sProduceConfig {
    int32_t nFurnitureID = 0;
    int32_t nProductID = 0;
    int32_t nProductNum = 0;
    int32_t nUnlockMateriel = 0; // must be fitted to the furniture
    int32_t nProductTime = 0;
};

class CProduceConfigLoader : public CConfigGroupTable<sProduceConfig, eGameConfigType::Produce> {
public:
    CProduceConfigLoader();

    Group GetProduceList(int32_t nFurnitureID) const { return GetGroup(nFurnitureID); }
    const sProduceConfig* GetConfig(int32_t nFurnitureID, int32_t nModelID) const;
};
