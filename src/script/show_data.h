#pragma once

#include "core/ui/ui_mgr.h"

#include <string>

// What the windows need that tasks, things and scripts open. They stand here because those lie below the windows.
//
//   ShowWnd(sDialogData{nReplyID, {*this, &CThing::OnTalked}}); // core/ui/ui_mgr.h

// A conversation, from this row of Reply.csv on. All who have asked for one hear when it is over.
struct sDialogData {
    static constexpr auto WND = CUIDefine::UI_Common_Dialog;

    int32_t nHeadID = 0;
    engine::Callback<void()> onHideCallback;
    bool bFadeIn = true;
};

// The same for those who can't go on without: where nobody can talk, it is over at once.
inline void PlayDialog(int32_t nHeadID, const engine::Callback<void()>& onEnd)
{
    if (!ShowWnd(sDialogData{nHeadID, onEnd}))
        onEnd();
}

// What a group of conditions asks for, and a button that gives it. At home the window is UI_Game_Condition_Com_home.
struct sConditionComData {
    static constexpr auto WND = CUIDefine::UI_Game_Condition_Com;

    int32_t nConditionID = 0;
    std::string szDoTips; // on the button
    std::string szDesc;
    engine::Callback<void()> onAchieveCallback;
    engine::Callback<void()> onFailCallback;
};

// The player's tasks and promises.
struct sTaskDetailData {
    static constexpr auto WND = CUIDefine::UI_Game_TaskDetail;
    enum class ePanel : int32_t { Task = 0, Promise = 1 };

    ePanel eShow = ePanel::Task;
    int32_t nID = 0; // which one is open; 0 for the first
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
