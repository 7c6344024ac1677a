#pragma once

#include "engine/object/world.h"

#include <string_view>

// The login scene, for those who talk to it from outside.
namespace LoginScene {

constexpr std::string_view Name = "LoginScene";

bool IsActive();
// Ends the world and the game's root, and loads the scene. Whoever calls it covers the screen first.
void Return();

// Calls the active component of that class. Where there is none, nothing happens.
//
//   LoginScene::Tell(&CLoginScene_Login::OnLogoutCallback);
template <class Panel>
void Tell(void (Panel::*message)())
{
    for (engine::Object& root : engine::World::Get().Roots()) {
        Panel* panel = root.IsActive() ? root.GetBelow<Panel>(engine::Search::ActiveOnly) : nullptr;
        if (panel)
            return (panel->*message)();
    }
}

} // namespace LoginScene
