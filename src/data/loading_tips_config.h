#pragma once

#include "data/config_loader.h"

struct sLoadingTipsConfig {
    int32_t nID = 0;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    std::string szImage;
    int32_t nPro = 0; // weight when one is drawn
};

class CLoadingTipsConfigLoader : public CConfigTable<sLoadingTipsConfig, eGameConfigType::LoadingTips> {
public:
    CLoadingTipsConfigLoader();

    // None when no tip has a weight.
    const sLoadingTipsConfig* GetRandomConfig() const;
};
