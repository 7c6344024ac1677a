#pragma once

#include "engine/object/callback.h"

#include <cstdint>

// Asks whether to leave the running game, and says what would be lost. The text has a place for that. Who leaves at home loses
// nothing: it is saved first. When that fails, the player is asked again.
void AskToLeave(int32_t nTitleID, int32_t nTextID, const engine::Callback<void()>& onLeave);

// Saves what was done at home, for who leaves now. False elsewhere, in the middle of something, for who saves by hand, and when
// it can't be written.
bool SaveAtHome();
