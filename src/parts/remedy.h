#pragma once

#include <cstdint>

// How many of it UseRemedy could use.
int32_t CountRemedies(int32_t nMaterielID);
// One thing that heals, feeds or cures, for the player's own character: out of the pack, else from where it lies at hand.
// False without it.
bool UseRemedy(int32_t nMaterielID);
