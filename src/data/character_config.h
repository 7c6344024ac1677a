#pragma once

#include "data/config_base.h"
#include "data/config_loader.h"

// Someone whom the director can recruit and play. Most numbers become properties of the character's entity.
struct sCharacterConfig : sConfigBase {
    int32_t nDefaultWeapon = 0;
    int32_t nHP = 0;
    int32_t nHungry = 0;
    int32_t nHungry_Reduce = 0;
    int32_t nEnergy = 0;
    int32_t nEnergy_Add = 0;
    int32_t nEnergyReduce_FastRun = 0;
    float fEnergy_Gap = 0;
    int32_t nMoveSpeed_Normal = 0;
    int32_t nMoveSpeed_Fight = 0;
    int32_t nViewRange = 0;
    std::string szTemplateName;
    std::string szIcon_Input; // on the button that chooses the character
    std::string szIcon_Head;
    std::string szIcon_HeadBody;
    int32_t nCamp = 0;
};

class CCharacterConfigLoader : public CConfigTable<sCharacterConfig, eGameConfigType::Character> {
public:
    CCharacterConfigLoader();
};
