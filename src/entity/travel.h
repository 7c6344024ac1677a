#pragma once

#include <cstdint>

// The player goes to another place while the screen is dark: to this spawn point, or else to where the map leads. Nobody strikes
// meanwhile.
void TravelTo(int32_t nSceneID, int32_t nSpawnPointID = 0);
