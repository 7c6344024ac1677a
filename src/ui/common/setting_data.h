#pragma once

#include "core/ui/ui_define.h"

// For UI_Main_Setting, and for UI_Game_Setting in the running game.
struct sSettingData {
    static constexpr auto WND = CUIDefine::UI_Main_Setting;
    enum ePanelType : int32_t { Setting = 0, SurvivalBook = 1, Account = 2, AboutUs = 3, ContactUs = 4, End };

    ePanelType ePanel = Setting; // the page that it opens at
};
