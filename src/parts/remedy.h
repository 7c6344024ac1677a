#pragma once

#include <cstdint>

class CEntityBase;
struct sMaterielConfig;

// How many of it are in the pack.
int32_t CountRemedies(int32_t nMaterielID);
// One thing out of the pack that heals, feeds or cures, for the player's own character. False without it.
bool UseRemedy(int32_t nMaterielID);
// Whether it would do anything for them: who is well, full and free of what it cures needs none. It says so when not.
bool NeedsRemedy(const CEntityBase& character, const sMaterielConfig& remedy);
