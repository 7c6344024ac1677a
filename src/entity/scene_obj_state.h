#pragma once

#include <cstdint>
#include <limits>

// The last state of all things in places has this id, and no row.
inline constexpr int32_t SCENE_OBJ_END_STATE = std::numeric_limits<int32_t>::max();

// Whether the first thing of this row is in that state. A thing that isn't there is in none.
bool IsSceneObjIn(int32_t nConfigID, int32_t nStateID);
