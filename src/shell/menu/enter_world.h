#pragma once

#include "data/save_records.h"

// The ways from the main menu into the world. All lead through the loading window, and when the world can't be entered
// the menu comes back with everything as it was.
namespace EnterWorld {

// Two games in one folder would write over each other's saves and settings. True when this is the second one: then no new game
// begins.
bool OfferToCloseSecondGame();

// As it was saved. Without a save, or with one of another user, the world is new.
void Continue();

// A new game forgets the settings too, but for the language that the player reads. The old save goes only when the new
// world stands.
enum class eSettings { Keep, Forget };
void BeginAnew(eGameDiffculty eDiffculty, eSettings settings);

} // namespace EnterWorld
