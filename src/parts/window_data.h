#pragma once

#include "core/ui/ui_mgr.h"
#include "parts/container.h"

#include <string>

// What those who stand below the game's windows show them for: what lies in the world, tasks, and things that are used.

// Somebody's things beside the player's own, for UI_Game_Collect_Undrop, in which one only takes, and UI_Game_Collect_Drop.
struct sLootData {
    uint64_t uUID = 0; // whose they are
    eContainerType eContainer = eContainerType::SceneObj;
    engine::Callback<void()> onHideCallback;
    std::string szDropTitle;
};

// Something opens, or is done, when a group of conditions holds; what it costs is taken.
struct sConditionComData {
    static constexpr auto WND = CUIDefine::UI_Game_Condition_Com;
    int32_t nConditionID = 0;
    std::string szDoTips; // on the button
    std::string szDesc;
    engine::Callback<void()> onAchieveCallback;
    engine::Callback<void()> onFailCallback; // the player went away instead
};

// Something opens when the right thing is put there. It stays there.
struct sConditionDropData {
    static constexpr auto WND = CUIDefine::UI_Game_Condition_Drop;
    int32_t nMaterielID = 0;
    std::string szDoTips;
    std::string szDesc;
    engine::Callback<void()> onAchieveCallback;
    engine::Callback<void()> onFailCallback;
};

// A table at which things are made, for UI_Game_WorkTable and its kin.
struct sWorkTableData {
    static constexpr auto WND = CUIDefine::UI_Game_WorkTable;
    int32_t nFurnitureID = 0;
};

// What is to be done, and what was promised.
struct sTaskDetailData {
    static constexpr auto WND = CUIDefine::UI_Game_TaskDetail;
    enum class ePanelType : int32_t { Task = 0, Promise = 1 } ePanel = ePanelType::Task;
    int32_t nID = 0; // the promise that is open
};

// What one can do with somebody: trade, take a reward, take on a task or hand it in.
struct sNPCOptionData {
    static constexpr auto WND = CUIDefine::UI_Game_NPCOption;
    uint64_t uUID = 0; // the NPC's
};

// What somebody gives for what was done for them, and what they take in exchange for other things.
struct sTaskRewardData {
    static constexpr auto WND = CUIDefine::UI_Game_TaskReward;
    uint64_t uUID = 0; // the NPC's
};
struct sExchangeData {
    static constexpr auto WND = CUIDefine::UI_Game_Exchange;
    uint64_t uNpcUID = 0;
};

// A picture to look at.
struct sPhotoData {
    static constexpr auto WND = CUIDefine::UI_Game_Photo;
    std::string szTitle;
    std::string szResName;
};

// The windows for things of others are different at home, where one's own lie in the store: their ids follow those of the usual
// ones. This shows the right one.
bool IsAtHome();
template <class Data>
bool ShowWndHere(const Data& data, CUIDefine::eUIWnd eWnd)
{
    return ShowWnd(data, CUIDefine::eUIWnd(eWnd + (IsAtHome() ? 1 : 0)));
}
