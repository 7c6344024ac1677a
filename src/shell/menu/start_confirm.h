#pragma once

#include "core/event/timer_axis.h"
#include "core/ui/ui_base.h"
#include "ui/common/masked_request.h"

struct sStartConfirmData {
    static constexpr auto WND = CUIDefine::UI_Main_StartConfirm;

    engine::Callback<void()> onConfirmCallback;
};

// Asks before a new game takes the place of a saved one. It can be confirmed after ten seconds; then the save on the
// server goes first, and only without it the new game begins.
class CUI_Main_StartConfirm : public CUIWindow<sStartConfirmData, CUIBase_SecondWnd>, private BaseCore::ITimerHandler {
    bool OnLoadWidget() override;
    void OnFreeWidget() override { StopCounting(); }
    bool OnShowPre(const sStartConfirmData&) override;
    void OnHideEnd(const sStartConfirmData&) override { StopCounting(); }
    void OnTimer(int32_t) override;

    void ShowDiamonds();
    void UpdateButton();
    void StopCounting();
    void OnClickConfirm();
    void OnServerDeleted();

    int32_t m_nCurTimeCount = 0; // seconds
    CMaskedRequest m_request;
};
