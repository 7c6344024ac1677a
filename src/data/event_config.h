#pragma once

#include "data/config_loader.h"

// Something worth remembering: a line when it happens, and a point on the small map.
struct sEventConfig {
    int32_t nID = 0;
    int32_t nEventType = 0;
    std::string szIcon;
    int32_t nStringRecord = 0;
    std::string szStringRecord;
    int32_t nStringTitle = 0;
    std::string szStringTitle;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    int32_t nStringDetail = 0;
    std::string szStringDetail;
    std::string szSmallmapIcon;
};

// A zone of a scene that has conditions of its own.
struct sEventAreaConfig {
    enum class eAreaState : int32_t { NoShow = 0, Unknow = 1, Show = 2, Finish = 3 };
    enum class eTargetType : int32_t { Null = 0, KillMonster_ID = 1, SceneObj_End = 2, UnReachable = 3 };
    enum class eAreaType : int32_t { Normal = 0, Resident = 1 };
    struct sConditionConfig {
        int32_t nIndex = 0;
        std::string szStringDesc;
        eTargetType eType = eTargetType::Null;
        std::string szParam; // the monster, or the scene object
        int32_t nBindMaterielID = 0;
    };

    int32_t nID = 0;
    int32_t nStringTitle = 0;
    std::string szStringTitle;
    std::string szIcon;
    std::vector<sConditionConfig> listConditionConfig;
    eAreaState eDefaultState = eAreaState::NoShow;
    eAreaType eType = eAreaType::Normal;
};

class CEventConfigLoader : public CConfigTable<sEventConfig, eGameConfigType::Event> {
public:
    CEventConfigLoader();
};

class CEventAreaConfigLoader : public CConfigTable<sEventAreaConfig, eGameConfigType::EventArea> {
public:
    CEventAreaConfigLoader();

    const sEventAreaConfig::sConditionConfig* GetConditionConfig(int32_t nEventAreaID, int32_t nConditionIndex) const;
};
