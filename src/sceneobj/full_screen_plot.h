#pragma once

#include <cstdint>

// A prepared scene plays in place of the game, for as long as it is; then the game goes on in another place.
class CFullScreenPlotMgr {
public:
    // Nothing happens for a number that no such plot has.
    static void PlayFullScreenPlot(int32_t nID);
};
