#pragma once

#include "data/config_loader.h"

// Members of a camp attack those of its rivals. The rivals may see it otherwise.
struct sCampConfig {
    int32_t nID = 0;
    std::vector<int32_t> listRivalCamp;

    bool IsRival(int32_t nCamp) const { return std::ranges::find(listRivalCamp, nCamp) != listRivalCamp.end(); }
};

class CCampConfigLoader : public CConfigTable<sCampConfig, eGameConfigType::Camp> {
public:
    CCampConfigLoader();
};
