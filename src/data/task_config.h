#pragma once

#include "data/config_loader.h"

#include <optional>

struct sTaskConfig {
    enum class eTaskType : int32_t { Null = 0, Main = 1, Branch = 2, Loop = 3 };
    enum class eTaskState : int32_t { Null = 0, NoShow = 1, CanAccept = 2, Accept = 3, CanFinish = 4, Finished = 5 };
    enum class eTaskObj : int32_t { NPC = 0, Area = 1, SceneObj = 2 };
    // Where a task is given or handed in.
    struct sTaskData {
        eTaskObj eObjType = eTaskObj::NPC;
        int32_t nID = 0;
    };

    int32_t nID = 0;
    int32_t nGroupID = 0; // tasks of a group are tracked together
    eTaskType eType = eTaskType::Null;
    int32_t nStringTitle = 0;
    std::string szStringTitle;
    int32_t nStringDesc_Short = 0;
    std::string szStringDesc_Short;
    int32_t nStringDesc_Later = 0; // in its place, once this condition group holds
    std::string szStringDesc_Later;
    int32_t nLaterCondition = 0;
    std::vector<int32_t> listFirstScene; // until then marked in place of the others, where there are any
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    std::vector<int32_t> listPreTask; // all must be finished before it shows
    int32_t nShowCondition = 0;       // condition groups; 0 holds always
    int32_t nAcceptCondition = 0;
    int32_t nAcceptAction = 0; // action groups
    int32_t nLoginAction = 0;  // when the world is entered again
    int32_t nFinishCondition = 0;
    int32_t nFinishAction = 0;
    std::vector<int32_t> listNextTask; // accepted when it is finished
    std::vector<int32_t> listTrigger;
    bool bTriggerNext = false;            // finishes by itself when its triggers are reached
    bool bShowFinishConditionWnd = false; // a window asks for what it takes
    int32_t nAcceptDialog = 0;            // played before it is accepted; else the plot group is
    int32_t nAcceptPlotGroup = 0;
    int32_t nFinishDialog = 0;
    int32_t nFinishPlotGroup = 0;
    std::optional<sTaskData> pAcceptObjData;
    std::vector<sTaskData> listFinishData;
    std::vector<int32_t> listFinishScene; // marked on the maps
    bool bShowAcceptTips = false;
    bool bShowFinishTips = false;
};

// Something that is counted for a task.
struct sTaskTriggerConfig {
    enum class eTaskTriggerType : int32_t {
        Null = 0,
        MonsterDead_ID = 1,   // monster
        EnterFinishArea = 2,  // area
        SceneObjEndState = 3, // scene object
        MonsterDead_Type = 4, // type of monsters
        SaveBodeng = 5,
        CreateMateriel = 6,     // items joined by +
        SceneObjEnterState = 7, // scene object, state
    };

    int32_t nID = 0;
    eTaskTriggerType eType = eTaskTriggerType::Null;
    int32_t nTargetNum = 0;
    int32_t nSaveID = 0;
    std::string szParam_1;
    std::string szParam_2;
    std::string szParam_3;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
};

class CTaskConfigLoader : public CConfigTable<sTaskConfig, eGameConfigType::Task> {
public:
    CTaskConfigLoader();
};

class CTaskTriggerConfigLoader : public CConfigTable<sTaskTriggerConfig, eGameConfigType::TaskTrigger> {
public:
    CTaskTriggerConfigLoader();
};
