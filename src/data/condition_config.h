#pragma once

#include "data/config_loader.h"
#include "data/pack_type.h"
#include "data/params.h"
#include "engine/app/log.h"

#include <optional>

// One thing that must be so. A group holds when all its conditions do.
struct sConditionConfig {
    enum class eConditionType : int32_t {
        Materiel = 1,
        Task = 2,
        NPC = 3,
        MonsterAlive = 4,
        SceneObjState = 5,
        Drawing = 6,
        SceneObjStateEnd = 7,
    };

    // What the parameters of each kind mean.
    struct sConditionMateriel {
        ePackType ePack = ePackType::Auto;
        int32_t nMaterielID = 0;
        int32_t nNum = 0;
        auto Params() { return std::tie(ePack, nMaterielID, nNum); }
    };
    struct sConditionTask {
        int32_t nTaskID = 0;
        auto Params() { return std::tie(nTaskID); }
    };
    struct sConditionMonsterAlive {
        int32_t nConfigID = 0;
        bool bAlive = false;
        auto Params() { return std::tie(nConfigID, bAlive); }
    };
    struct sConditionSceneObjState {
        int32_t nConfigID = 0;
        int32_t nStateID = 0;
        auto Params() { return std::tie(nConfigID, nStateID); }
    };
    struct sConditionDrawing {
        int32_t nDrawingID = 0;
        auto Params() { return std::tie(nDrawingID); }
    };
    struct sConditionSceneObjStateEnd {
        int32_t nConfigID = 0;
        auto Params() { return std::tie(nConfigID); }
    };
    // The record of this row's kind. None, with a line in the log, when the parameters can't be read.
    template <class Data>
    std::optional<Data> GetConfig() const
    {
        Data data;
        if (ReadParams(*this, data.Params()))
            return data;
        engine::log::Warning("条件表配置错误:{}", nGroupID);
        return std::nullopt;
    }

    int32_t nGroupID = 0;
    eConditionType eType = eConditionType::Materiel;
    std::string szParam_1;
    std::string szParam_2;
    std::string szParam_3;
    bool bDestroy = false;   // carrying the group out takes what it asks for
    int32_t nFailReason = 0; // text id
};

class CConditionConfigLoader : public CConfigGroupTable<sConditionConfig, eGameConfigType::Condition> {
public:
    CConditionConfigLoader();

    // Empty for a group that isn't there.
    Group GetConditionList(int32_t nID) const { return GetGroup(nID); }
};
