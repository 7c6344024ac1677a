#pragma once

#include "data/config_loader.h"

// One step of a small script of the content.
struct sActionConfig {
    enum class eActionType : int32_t {
        Null = 0,
        SceneShowOrHide = 1,
        CameraCinematic = 2,
        ShowGameUI = 3,
        HideGameUI = 4,
        WaitForSecond = 5,
        PlayerHeadTalk = 6,
        MonsterHeadTalk = 7,
        SceneObjTrigger = 8,
        AddItemToNPCReward = 9,
        MarkMainCharacter = 10,
        ShowOpenSurvivalBook = 11,
        PlayPlotGroup = 12,
        AddRecruitCharacter = 13,
        OpenNPCRewardWnd = 14,
        SceneObjGoToEndState = 15,
        ShowUIWnd = 16,
        PlayEffectSound_2D = 17,
        ShowUIWnd_Game_Exchange = 18,
        RecordBoDengTalk = 19,
        AddMaterielToPack = 20,
        ChangeMonsterAliveState = 21,
        ReduceMaterielFromPack = 22,
        SceneObjForceNextState = 23,
        AcceptPromiseAndShowUI = 24,
        ShowTips_Smallmap = 91,
        ShowTips_Home = 92,
        ActiveScreenEffect_Poison = 101,
        ShutdownScreenEffect_Poison = 102,
    };

    int32_t nGroupID = 0;
    eActionType eType = eActionType::Null;
    std::string szParam_1; // each kind reads its own meaning
    std::string szParam_2;
    std::string szParam_3;
};

// The steps of one script, in their order.
using sActionConfigGroup = std::span<const sActionConfig* const>;

class CActionConfigLoader : public CConfigGroupTable<sActionConfig, eGameConfigType::Action> {
public:
    CActionConfigLoader();

    // Empty for a group that isn't there.
    sActionConfigGroup GetConfigGroup(int32_t nGroupID) const { return GetGroup(nGroupID); }
};
