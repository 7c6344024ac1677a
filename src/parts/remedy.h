#pragma once

#include <cstdint>

// How many of it are in the pack.
int32_t CountRemedies(int32_t nMaterielID);
// One thing out of the pack that heals, feeds or cures, for the player's own character. False without it.
bool UseRemedy(int32_t nMaterielID);
