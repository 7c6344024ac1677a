#pragma once

#include "core/ui/ui_base.h"

struct sBoardData {
    static constexpr auto WND = CUIDefine::UI_Common_Board;

    std::string szText; // it may have the marks of the language files
};

// What the game's makers have to say to everybody.
class CUI_Common_Board : public CUIWindow<sBoardData, CUIBase_SecondWnd> {
    bool OnShowPre(const sBoardData& data) override;
};
