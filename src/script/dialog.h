#pragma once

#include "core/ui/ui_mgr.h"
#include "script/plot.h"

// A conversation, from this row of Reply.csv on. All who have asked for one hear when it is over.
struct sDialogData {
    static constexpr auto WND = CUIDefine::UI_Common_Dialog;
    int32_t nHeadID = 0;
    engine::Callback<void()> onHideCallback;
    bool bFadeIn = true;
};

// For those who can't go on without: where nobody can talk, it is over at once.
inline void PlayDialog(int32_t nHeadID, const engine::Callback<void()>& onEnd)
{
    if (!ShowWnd(sDialogData{nHeadID, onEnd}))
        onEnd();
}

// Whether the player watches a scene, or hears somebody out.
inline bool IsPlayerListening()
{
    return CPlotCommandMgr::IsPlaying() || CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Common_Dialog);
}
