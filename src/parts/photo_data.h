#pragma once

#include "core/ui/ui_define.h"

#include <string>

// A picture to look at.
struct sPhotoData {
    static constexpr auto WND = CUIDefine::UI_Game_Photo;
    std::string szTitle;
    std::string szResName;
};
