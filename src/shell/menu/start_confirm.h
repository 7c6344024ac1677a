#pragma once

#include "core/ui/ui_base.h"
#include "persistence/net/masked_request.h"

struct sStartConfirmData {
    static constexpr auto WND = CUIDefine::UI_Main_StartConfirm;

    engine::Callback<void()> onConfirmCallback;
};

// Asks before a new game takes the place of a saved one. It can be confirmed after ten seconds; then the save on the
// server goes first, and only without it the new game begins.
class CUI_Main_StartConfirm : public CUIWindow<sStartConfirmData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_counting.End(); }
    bool OnShowPre(const sStartConfirmData&) override;
    void OnHideEnd(const sStartConfirmData&) override { m_counting.End(); }
    void CountDown();

    void ShowDiamonds();
    void UpdateButton();
    void OnClickConfirm();
    void OnServerDeleted();

    int32_t m_nCurTimeCount = 0; // seconds
    engine::Token m_counting;
    CMaskedRequest m_request;
};
