#pragma once

#include "core/ui/ui_define.h"

#include <glm/vec2.hpp>

#include <cstdint>
#include <string>
#include <vector>

// Notes about what the map marks. Each grows out of the place where it was asked for.

struct sSmallmapEventData {
    static constexpr auto WND = CUIDefine::UI_Game_Smallmap_Event;
    glm::vec2 v2Pos{0, 0}; // in the world of the canvas, here and below
    std::string szTitle;
    std::string szContent;
};

struct sSmallmapDropItemData {
    static constexpr auto WND = CUIDefine::UI_Game_Smallmap_DropItem;
    glm::vec2 v2Pos{0, 0};
    std::vector<uint64_t> listMateriel;
};

struct sSmallmapEventAreaData {
    static constexpr auto WND = CUIDefine::UI_Game_Smallmap_EventArea;
    glm::vec2 v2Pos{0, 0};
    int32_t nEventAreaID = 0;
};

struct sSmallmapNpcData {
    static constexpr auto WND = CUIDefine::UI_Game_Smallmap_Npc;
    glm::vec2 v2Pos{0, 0};
    uint64_t uidNPC = 0;
};
