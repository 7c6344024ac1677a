#pragma once

#include "core/ui/ui_base.h"

struct sBuffData {
    static constexpr auto WND = CUIDefine::UI_Game_Buff;
    int32_t nSelectBuffID = 0; // the one that was pressed
};

// What is the matter with the main character, for how long still, and what helps. The remedy can be taken here.
class CUI_Game_Buff : public CUIWindow<sBuffData, CUIBase_SecondWnd> {
public:
    bool Show() override { return CUIWindow::Show({}); }

private:
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_ticking.End(); }
    bool OnShowPre(const sBuffData& data) override;
    void OnHideEnd(const sBuffData&) override { m_ticking.End(); }

    void Refresh();
    void RefreshBuffDetail();
    void OnClickSolve();
    void OnExSolve();

    int32_t m_nCurSelectBuff = 0; // 0: all is well
    engine::Token m_ticking;
};
