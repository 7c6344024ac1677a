#pragma once

#include "data/config_base.h"
#include "data/config_loader.h"
#include "data/ordered_map.h"

#include <glm/vec2.hpp>

// One monster of the world, or one person who isn't played.
struct sMonsterConfig {
    int32_t nID = 0;
    int32_t nType = 0; // tasks count kills by it
    int32_t nStringName = 0;
    std::string szStringName;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    int32_t nHP = 0;
    int32_t nWalkSpeed = 0;
    int32_t nRunSpeed = 0;
    int32_t nAttackValue_1 = 0;     // damage
    int32_t nAttackType_1 = 0;      // the kind of its hits
    int32_t nReduceEndurance_1 = 0; // what a hit takes from the clothes of its target
    eFightStrength eStrength_1 = eFightStrength::None;
    int32_t nAttackValue_2 = 0;
    int32_t nAttackType_2 = 0;
    int32_t nReduceEndurance_2 = 0;
    eFightStrength eStrength_2 = eFightStrength::None;
    int32_t nAttackValue_3 = 0;
    int32_t nAttackType_3 = 0;
    int32_t nReduceEndurance_3 = 0;
    eFightStrength eStrength_3 = eFightStrength::None;
    int32_t nBelongScene = 0;
    std::vector<int32_t> listDropRandom; // what its body holds
    std::vector<int32_t> listDropType;
    int32_t nDefenseOriginalValue = 0;
    IntMap dicDefenseGainValue; // more of it by the kind of the hit
    // In percent of the damage: below 0 it defends, above it suffers more. From -100 on nothing hurts.
    int32_t GetDefense(int32_t nAttackValueType) const
    {
        const int32_t* pGain = dicDefenseGainValue.Find(nAttackValueType);
        return nDefenseOriginalValue + (pGain ? *pGain : 0);
    }
    int32_t nArmor = 0;
    int32_t nCamp = 0;
    int32_t nBelongGroup = 0;
    bool bDefaultDead = false;
    bool bStayDeadBody = false;
    std::vector<int32_t> listAliveTrigger; // what brings it back
    bool bDynamicRespawn = false;
    std::vector<int32_t> listOberserGroup; // groups that it watches
    std::vector<int32_t> listDeadAction;   // action groups
    std::vector<int32_t> listTalk_Walk;    // text ids of what it says
    std::vector<int32_t> listTalk_Talk;
    std::vector<int32_t> listTalk_Warning;
    std::vector<int32_t> listTalk_Attack;
    std::vector<int32_t> listTalk_Flee;
    std::vector<int32_t> listTalk_Follow;
    std::vector<int32_t> listTalk_QuitFight;
    glm::vec2 v2SpawnPos{}; // from the data of its scene
};

struct sNpcConfig : sMonsterConfig {
    std::string szIcon_Head;
    std::string szIcon_HeadBody;
    bool bShowInSmallmap = false;
    bool bCanShowTalk = false;
};

// Answers for NPCs too: their rows follow those of the monsters. Where both have an id, the monster holds.
class CMonsterConfigLoader : public CConfigTable<sMonsterConfig, eGameConfigType::Monster> {
public:
    CMonsterConfigLoader();

    // The members of a group that fights together.
    std::vector<const sMonsterConfig*> GetGroupConfig(int32_t nGroupID) const;
    void InsertConfig(std::span<sNpcConfig* const> listNpc);
    void OrganizeConnectConfig() override;
};

class CNpcConfigLoader : public CConfigTable<sNpcConfig, eGameConfigType::Npc> {
public:
    CNpcConfigLoader();

protected:
    void OnTableRead() override;
};
