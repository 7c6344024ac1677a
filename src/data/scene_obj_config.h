#pragma once

#include "data/config_loader.h"

#include <glm/vec2.hpp>

// Something in a scene that can be used: a chest, a door, a bed, a notice board. It steps through its states.
struct sSceneObjConfig {
    int32_t nID = 0;
    std::vector<int32_t> listState;
    int32_t nGridSize = 0; // slots of what is found in it
    int32_t nBelongScene = 0;
    std::string szScenePic;
    std::string szUIPic;
    bool bRespawnByScene = false;      // starts anew when its scene refreshes
    std::vector<int32_t> listBindTask; // it shows only with these
    bool bRespawnByActivity = false;
    int32_t nActivityID = 0;
    glm::vec2 v2SpawnPos{}; // from the data of its scene
};

enum class eSceneObjState : int32_t {
    Start = 0,
    Collect = 1,
    Collect_UnDrop = 2,
    Collect_Drop = 3,
    Condition_Com = 4,
    Condition_Drop = 5,
    Game_1 = 6,
    Game_2 = 7,
    Empty = 8,
    PlayerHeadTalk = 9,
    PlayerHeadTalk_Loop = 10,
    PlotTrigger = 11,
    Interrupt = 12,
    PlayFullScreenPlot = 13,
    Furniture_Build = 14,
    Furniture_Work = 15,
    BoDeng = 16,
    BoDengTalk = 17,
    TaskBoard = 18,
    Vote = 19,
    ShowPaper = 20,
    PlayerHeadTalk_Loop_Condition = 21,
    UIShow_End = 22,
    UIShow_WantedNeil = 23,
    UIShow_TipsWnd = 24,
    UIShow_Activity = 25,
    End = 26, // how many there are
};

enum class eSceneObjOperation : int32_t { Null = 0, Collect = 1, Operate = 2 };

struct sSceneObjStateConfig {
    enum class eRecordType : int32_t { No = 0, Succ = 1, Fail = 2 };

    int32_t nID = 0;
    eSceneObjState eClass = eSceneObjState::Start;
    int32_t nStringDesc = 0;
    std::string szStringDesc;
    bool bNeedFront = false; // can be used from its front only
    int32_t nStringUnOperate = 0;
    std::string szStringUnOperate; // said from behind
    int32_t nStringTips = 0;
    std::string szStringTips;
    std::string szViewOrder;
    eSceneObjOperation eOperation = eSceneObjOperation::Null;
    float fOperateTime = 0;
    std::vector<int32_t> listStartAction; // action groups
    std::vector<int32_t> listEndAction;
    std::vector<int32_t> listDropRandom;
    std::vector<int32_t> listDropType;
    int32_t nEventID = 0;
    std::string szScenePic;
    std::string szUIPic;
    std::string szParam; // each class of states reads its own meaning
    int32_t nRecordEventID = 0;
    eRecordType eRecord = eRecordType::No; // which end of the state is recorded
};

class CSceneObjConfigLoader : public CConfigTable<sSceneObjConfig, eGameConfigType::SceneObj> {
public:
    CSceneObjConfigLoader();
    void OrganizeConnectConfig() override;
};

class CSceneObjStateConfigLoader : public CConfigTable<sSceneObjStateConfig, eGameConfigType::SceneObjState> {
public:
    CSceneObjStateConfigLoader();
};
