#pragma once

#include "core/protected_value.h"
#include "data/config_loader.h"

// Something that an NPC gives, and what for.
struct sExchangeConfig {
    enum class eExchangeType : int32_t { Value = 0, Condition = 1, Diamond = 2 };

    int32_t nID = 0;
    eExchangeType eType = eExchangeType::Diamond;
    int32_t nMaterielID = 0;
    inte nNum;
    int32_t nNpcID = 0;
    int32_t nStringIntro = 0;
    std::string szStringIntro;
    int32_t nFriendliness = 0; // that the NPC must feel
    inte nValue;               // that the things handed over must be worth
    int32_t nCondition = 0;    // group that must hold and then takes the price
    inte nDiamond;
    bool bCanUseDiamond = false;
    bool bLimitless = false; // more than once
};

class CExchangeConfigLoader : public CConfigTable<sExchangeConfig, eGameConfigType::Exchange> {
public:
    CExchangeConfigLoader();

    std::vector<const sExchangeConfig*> GetConfigListByNpcID(int32_t nNpcID) const;
};
