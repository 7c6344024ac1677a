#pragma once

#include "core/ui/ui_base.h"

// A card about one state of a character, in the world's coordinates of the interface. It stays until it is hidden.
struct sFlowBuffData {
    static constexpr auto WND = CUIDefine::UI_Game_FlowBuff;
    glm::vec2 v2Pos{0, 0};
    uint64_t uUID = 0;
    int32_t nBuffConfigID = 0;
};
