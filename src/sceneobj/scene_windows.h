#pragma once

#include "core/ui/ui_mgr.h"

#include <string>
#include <vector>

// What things and ways out show their windows. Those that others open too stand in parts/window_data.h.

// Builds a piece of furniture where it is to stand.
struct sBuildData {
    static constexpr auto WND = CUIDefine::UI_Game_Build;
    int32_t nFurnitureID = 0;
    engine::Callback<void()> onBuildSuccCallback;
};

// Somebody is ill, and one thing helps.
struct sSaveBodengData {
    static constexpr auto WND = CUIDefine::UI_Game_SaveBodeng;
    int32_t nSolveMaterielID = 0;
    std::string szStateText;
    engine::Callback<void()> onSolveCallback;
};

struct sTaskBoardData {
    static constexpr auto WND = CUIDefine::UI_Game_TaskBoard;
    std::vector<int32_t> listTask;
};

// A group of questions.
struct sVoteData {
    static constexpr auto WND = CUIDefine::UI_Common_Vote;
    int32_t nGroupID = 0;
    engine::Callback<void()> onFinishCallback;
};

struct sPaperData {
    static constexpr auto WND = CUIDefine::UI_Game_Paper;
    std::string szContent;
};

// Asks where to go. The callback gets the place; 0 is the map of the valley, which is offered only with bShowMap.
struct sLiftWndData {
    static constexpr auto WND = CUIDefine::UI_Game_Lift;
    std::vector<int32_t> listScene;
    engine::Callback<void(int32_t)> onClickCallback;
    bool bShowMap = false;
};

// What to take along from home. Whoever thinks better of it is back where they came from.
struct sGoOutPackData {
    static constexpr auto WND = CUIDefine::UI_Game_GoOutPack;
    int32_t nSceneID = 0;
    int32_t nSpawnPointID = 0; // 0: where the map leads
    engine::Callback<void()> onClickCloseCallback;
};

// Offers something for watching an advert.
struct sADData {
    static constexpr auto WND = CUIDefine::UI_Game_AD;
    std::string szAD_Flag;
    std::string szIcon;
    std::string szText;
};
