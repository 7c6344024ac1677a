#pragma once

#include <glm/vec2.hpp>

// The game's own words for ./drive, beside those of engine/app/script.h, stand at the head of five files: drive_player.cpp walks,
// uses things and hears people out, drive_finds.cpp takes what lies about, drive_fight.cpp fights, drive_presses.cpp presses too often,
// and drive_words.cpp does what no player can. This is what they share.
namespace drive {

constexpr float LOOK_GAP = 0.1f; // seconds between two looks at the screen

// Nobody looks at what happens meanwhile.
void Wait(float fSeconds);
// The keys that walk are held like this, or the stick is, "with thumb".
void Steer(glm::vec2 v2Way);
// A little of the way there like that. False when it is over, or the player can't walk.
bool WalkOn(glm::vec2 v2Goal);
// Goes to a thing or to somebody, and does what the button there does. Throws when that can't be done. Who is wary fights
// whoever comes on the way.
void Use(int nConfigID, bool bIsWary = false);
// One answer, or a tap to hear on. False when nobody talks.
bool HearOn(size_t nAnswer);
// The player has used something: who insists goes on with it. Or has done something else.
void PressOn(bool bOn = true);
// Who presses too much closes what came up by that. On the way somebody may begin to speak: then only who fidgets hears him out.
void GetFree(bool bOnTheWay = false);
bool Fidgets();
// Whether somebody is after the player.
bool IsHunted();
// Whoever is after the player: until nobody is, the player has fallen, or so long.
void Fight(bool bCareful, float fPatience);

} // namespace drive
