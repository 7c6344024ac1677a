#pragma once

#include "data/config_loader.h"

// A question to the player, and the answers to choose from.
struct sVoteConfig {
    enum class eVoteType : int32_t { SingleSelect = 0, Answer = 1 /* in the player's own words */ };

    int32_t nID = 0;
    int32_t nGroupID = 0;
    std::string szStringTitle;
    std::string szStringDesc;
    eVoteType eType = eVoteType::SingleSelect;
    std::vector<std::string> listChoose;
};

class CVoteConfigLoader : public CConfigTable<sVoteConfig, eGameConfigType::Vote> {
public:
    CVoteConfigLoader();

    std::vector<const sVoteConfig*> GetConfigByGroupID(int32_t nGroupID) const;
};
