#pragma once

#include "data/config_loader.h"

// Something that BoDeng wants to talk about.
struct sBoDengConfig {
    int32_t nID = 0;
    int32_t nStringTitle = 0;
    std::string szStringTitle;
    int32_t nDialogID = 0; // 0 for a topic that can't be chosen
};

class CBoDengConfigLoader : public CConfigTable<sBoDengConfig, eGameConfigType::Bodeng> {
public:
    CBoDengConfigLoader();
};
