#pragma once

#include "data/config_loader.h"

// A state that a unit carries for a time: poisoned, well fed, faster ...
struct sBuffConfig {
    enum class eBuffJudge : int32_t { Bad = -1, Normal = 0, Good = 1 };
    // How its time is counted: not at all, over at once, on the game's clock, in real seconds.
    enum class eTimeType : int32_t { Infinite = 0, Once = 1, Cycle = 2, RealTime = 3 };
    // What getting it again does: nothing, the count starts anew, the count grows.
    enum class eResetType : int32_t { Null = 0, Updata = 1, Add = 2 };

    int32_t nID = 0;
    int32_t nName = 0;
    std::string szName;
    int32_t nStringUITitle = 0;
    std::string szStringUITitle;
    std::string szIcon_Small;
    std::string szIcon_Big;
    eBuffJudge BuffJudge = eBuffJudge::Normal;
    eTimeType TimeType = eTimeType::Infinite;
    int32_t nKeepCycle = 0; // when it runs out
    eResetType ResetType = eResetType::Null;
    int32_t nResetValue = 0;
    std::vector<int32_t> vecEffect;
    int32_t nSolveGoodID = 0;   // the item that ends it
    int32_t nTimeBuffCycle = 0; // when it brings nTimeBuffID
    int32_t nTimeBuffID = 0;
    int32_t nNextBuffID = 0;              // follows when it has run out
    int32_t nSolveBuffID = 0;             // follows when the item has ended it
    std::vector<int32_t> vecCoverBuffID;  // end when it comes
    std::vector<int32_t> vecHinderBuffID; // can't come while it lasts
    int32_t nDesc = 0;
    std::string szDesc;
    int32_t nSolveDesc = 0;
    std::string szSolveDesc;
    bool bShow = false;
    std::vector<int32_t> listStartAction; // action groups
    std::vector<int32_t> listLoginAction;
    std::vector<int32_t> listEndAction;
    std::string szAudio_Add;
    std::string szAudio_Keep;
    std::string szAudio_Remove;

    bool CanCover(int32_t nBuffID) const { return Has(vecCoverBuffID, nBuffID); }
    bool CanHinder(int32_t nBuffID) const { return Has(vecHinderBuffID, nBuffID); }

private:
    static bool Has(const std::vector<int32_t>& list, int32_t nBuffID)
    {
        return std::find(list.begin(), list.end(), nBuffID) != list.end();
    }
};

// What a buff does to a property of its owner.
struct sEffectConfig {
    int32_t nID = 0;
    int32_t nDesc = 0;
    std::string szDesc;
    sBuffConfig::eTimeType TimeType = sBuffConfig::eTimeType::Infinite;
    int32_t nCycleTime = 0;    // between its cycles; 0 for none
    int32_t nOperation = 0;    // which property
    std::string szActivePrarm; // "kind of value=amount", when it begins
    std::string szCyclePrarm;  // at each cycle
    std::string szShutDownPrarm;
};

class CBuffConfigLoader : public CConfigTable<sBuffConfig, eGameConfigType::Buff> {
public:
    CBuffConfigLoader();
};

class CEffectConfigLoader : public CConfigTable<sEffectConfig, eGameConfigType::Effect> {
public:
    CEffectConfigLoader();
};
