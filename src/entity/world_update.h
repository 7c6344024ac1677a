#pragma once

#include "entity/world_save.h"

// Brings the record of an older version of the game up to the present one, step by step.
void UpdateVersion(sDBGameWorld& db, IWorldSave& save);
