#pragma once

#include "core/ui/ui_base.h"
#include "ui/common/masked_request.h"

// Asks before a new game takes the place of a saved one. It can be confirmed after ten seconds; then the save on the
// server goes first, and only without it the new game begins.
class CUI_Main_StartConfirm : public CUIBase_SecondWnd {
public:
    struct sShowData {
        engine::Callback<void()> onConfirmCallback;
    };
    CUI_Main_StartConfirm() { m_onEscapeCallback = {*this, &CUI_Main_StartConfirm::Hide}; }

private:
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_counting.End(); }
    void OnShowPre(const std::any& pData) override;
    void OnHideEnd() override;
    void CountDown();

    void ShowDiamonds();
    void UpdateButton();
    void OnClickConfirm();
    void OnServerDeleted();

    std::optional<sShowData> m_pCurData;
    int32_t m_nCurTimeCount = 0; // seconds
    engine::Token m_counting;
    CMaskedRequest m_request;
};
