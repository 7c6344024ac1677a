#pragma once

#include "entity/alive_state.h"

// Brings the NPC of that row, or else the monster, to life or to death, whatever comes between. Who isn't there stays away.
void SetAliveState(int32_t nConfigID, eMonsterAliveState eState);
