#pragma once

#include "core/ui/ui_base.h"

struct sRepairData {
    static constexpr auto WND = CUIDefine::UI_Game_Repair;

    uint64_t uUID = 0;
    engine::Callback<void()> onRepairSucc;
};

// Makes a worn thing as good as new, for the whole price, however little is missing. One must know how it is made.
class CUI_Game_Repair : public CUIWindow<sRepairData, CUIBase_SecondWnd> {
    bool OnLoadWidget() override;
    bool OnShowPre(const sRepairData& data) override;

    void OnClickRepair();
    void ExRepair();
};
