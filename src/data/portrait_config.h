#pragma once

#include "data/config_loader.h"

// Whose head and shoulders a picture shows.
struct sPortraitConfig {
    int32_t nID = 0;
    std::string szPicture;
    int32_t nStringName = 0;
    std::string szStringName;
};

class CPortraitConfigLoader : public CConfigTable<sPortraitConfig, eGameConfigType::Portrait> {
public:
    CPortraitConfigLoader();
};
