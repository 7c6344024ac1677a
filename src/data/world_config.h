#pragma once

#include "data/config_loader.h"

enum class eGameWorldClass : int32_t { Normal = 1, ZhiXian = 2 /* a side story */ };

struct sWorldConfig {
    int32_t nID = 0;
    eGameWorldClass eClass{};
    int32_t nFirstTimeScene = 0; // entered when the world is new
    std::vector<int32_t> arrayScene;
};

class CWorldConfigLoader : public CConfigTable<sWorldConfig, eGameConfigType::World> {
public:
    CWorldConfigLoader();

    // Empty for a world that isn't there.
    std::span<const int32_t> GetScenesInGameWorld(int32_t nGameWorldID) const;
};
