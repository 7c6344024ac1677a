#pragma once

#include "combat/fight_part.h"
#include "entity/played.h"

// Whether somebody is after the player, who still lives.
inline bool IsPlayerHunted()
{
    const auto* pFight = Played::CharacterPart<CFightPart>();
    return pFight && !pFight->IsDead() && !pFight->GetObserverList().empty();
}
