#pragma once

#include "engine/object/component.h"

#include <string_view>

// The login scene's components, for those who talk to it from outside. Where it isn't there, nothing happens.
namespace LoginScene {

constexpr std::string_view Name = "LoginScene";

bool IsActive();
// Ends the world and the game's root, and loads the scene. Whoever calls it covers the screen first.
void Return();
// The first active component of that class, if there is one.
engine::Component* Find(std::string_view szClass);
// Calls a registered operation of it.
void Call(std::string_view szClass, std::string_view szOperation);

} // namespace LoginScene
