#pragma once

#include <glm/vec2.hpp>

// What the words of ./drive have in common: how a player waits and walks.
namespace drive {

constexpr float LOOK_GAP = 0.1f; // seconds between two looks at the screen

// Nobody looks at what happens meanwhile.
void Wait(float fSeconds);
// A little of the way there by the keys that walk. False when it is over, or the player can't walk.
bool WalkOn(glm::vec2 v2Goal);

} // namespace drive
