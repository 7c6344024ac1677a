#pragma once

#include "entity/director.h"
#include "entity/entity_system.h"

// What most windows show is the player's. All of these answer none while there is no world.
namespace Played {

inline CDirector* Director()
{
    return EntitySystem().GetDirector();
}
// Of the director: Played::DirectorPart<CClockPart>().
template <class Part>
Part* DirectorPart()
{
    const CDirector* pDirector = Director();
    return pDirector ? pDirector->GetPart<Part>() : nullptr;
}

// The player's own.
inline CCharacter* MainCharacter()
{
    const CDirector* pDirector = Director();
    return pDirector ? pDirector->GetMainCharacter() : nullptr;
}

// Whoever of the team is in the player's hands.
inline CCharacter* Character()
{
    const CDirector* pDirector = Director();
    return pDirector ? pDirector->GetCurrentCharacter() : nullptr;
}
template <class Part>
Part* CharacterPart()
{
    const CCharacter* pCharacter = Character();
    return pCharacter ? pCharacter->GetPart<Part>() : nullptr;
}

} // namespace Played
