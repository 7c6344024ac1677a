#pragma once

#include "core/ui/ui_base.h"

struct sPickNumberData {
    static constexpr auto WND = CUIDefine::UI_Game_PickNumber;

    std::string szIcon;
    std::string szName;
    int32_t nMaxNum = 0;
    engine::Callback<void(int32_t nNum)> callback; // not when the player thinks better of it
};

// How many of them? From 1 to all there are.
class CUI_Game_PickNumber : public CUIWindow<sPickNumberData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sPickNumberData& data) override;

    void SetNumber(int32_t nNumber);
    void OnInputEnd(std::string szText);
    void Confirm(int32_t nNumber);

    int32_t m_nCurNumber = 1;
};
