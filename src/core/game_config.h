#pragma once

#include <cstdint>

// The fixed numbers of the game. Lengths in "configured units" become units of the world by CUnitUtil::TranslateToWorld.
struct DGameConfig {
    enum eApplicationEnvironment : int32_t { Development = 0, Release = 1 };

    static constexpr uint32_t nVersion = 1; // of the client, told to the login server
#ifdef NDEBUG
    static constexpr eApplicationEnvironment eEnvironment = Release;
#else
    static constexpr eApplicationEnvironment eEnvironment = Development;
#endif
    static constexpr float fGameUnit = 1.3f; // pixels of a configured unit

    static constexpr int32_t nDefaultDirectorPackSize = 10;
    static constexpr int32_t nDefaultGoOutSpeed = 50;
    static constexpr int32_t nArmorReduceIndex = 50;  // percent of a hit that each step of armour above its break takes
    static constexpr int32_t nCharacerRespawnHP = 20; // added to the main character who goes home from death
    static constexpr int32_t nDiamondValue = 100;
    static constexpr int32_t nUpgrade_HP = 200; // what the player's upgrades add
    static constexpr int32_t nUpgrade_Hungry = 100;
    static constexpr int32_t nUpgrade_PackSize = 20;
    static constexpr float fOperateTime_GoHome = 5;         // seconds
    static constexpr int32_t nAdvice_TextLengthLimit = 200; // characters
    static constexpr int32_t nVote_TextLengthLimit = 200;

    static constexpr float fFightCritPercent = 0.8f; // charge from which an attack is critical
    static constexpr int32_t nPlaceRange_Trap = 600; // configured units
    static constexpr int32_t nPlaceRange_Throw = 600;
    static constexpr int32_t nMonsterPartrolStepDist = 300;
    static constexpr float fCharacterFootAngle_LR = 90;
    static constexpr float fCharacterFootAngle_FB = 90;

    static constexpr float fEnduraceLowPercent = 0.25f; // at or below these something shows as low
    static constexpr int32_t nHungryLow = 40;           // the handbook tells these two, in text 195041
    static constexpr int32_t nHungryHigh = 160;
    static constexpr int32_t nHpLow = 80;

    static constexpr float fSceneGridWidth = 15; // cells of the scene that wake around the player; units of the world
    static constexpr float fSceneGridHeight = 15;
    static constexpr int32_t nSound3DDistance = 15; // how far a sound is heard; units of the world
    static constexpr int32_t nCameraDefaultZ = -10;
    static constexpr float fSmallMap_MaxScale = 2;
    static constexpr int32_t nSmallmapMaskUnit = 30; // pixels of the small map's fog in a unit of the scene
};
