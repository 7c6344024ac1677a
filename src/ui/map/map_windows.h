#pragma once

#include "core/ui/ui_define.h"
#include "engine/object/callback.h"

#include <string>
#include <vector>

class CTask;

// How the maps show each other, and what they have in common.

// A place and all that lies in it. Without a record it shows where the player is.
struct sSmallMapData {
    static constexpr auto WND = CUIDefine::UI_Game_SmallMap;
    int32_t nDefaultSceneID = 0;
    bool bShowGoOut = false; // one is about to travel
    // Whenever the map hides, also to let one pack. Nobody asks for it yet.
    engine::Callback<void()> onHideCallback;
};

// Where there is something left to do for a task, or who waits for its end.
std::vector<int32_t> PlacesOf(const CTask& task);

// The mark of the task that one follows to a place, a main one before others. Empty when none leads there. Where a cellar has no
// sign of its own the house has the marks of all that lies in it.
std::string GetTaskMark(int32_t nSceneID, bool bOfAllInIt = false);
