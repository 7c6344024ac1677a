#pragma once

#include "ui/map/small_map_point.h"

#include <array>
#include <vector>

class CScene;

// What a place's map can show, each kind in a layer of its own; later ones lie above. Some can be switched off, by the toggle
// of that name.
struct sSmallmapLayer {
    std::string_view szPanel;
    std::string_view szToggle;
    std::vector<sSmallmapPoint> (*collect)(const CScene& scene);
    int32_t nTurn = 2; // in which its signs, and then their names, choose where they stand
};
extern const std::array<sSmallmapLayer, 9> SMALLMAP_LAYERS;
