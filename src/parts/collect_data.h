#pragma once

#include "core/ui/ui_define.h"
#include "engine/object/callback.h"
#include "parts/container.h"

#include <string>

// Somebody's container, for the window in which the player takes things out of it. At home it is the other one,
// UI_Game_Collect_Undrop_home.
struct sCollectUndropData {
    static constexpr auto WND = CUIDefine::UI_Game_Collect_Undrop;
    uint64_t uUID;
    eContainerType eContainer;
    engine::Callback<void()> onHideCallback;
    std::string szDropTitle; // whose things they are
};
