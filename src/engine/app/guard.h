#pragma once

#include "engine/app/log.h"

#include <exception>
#include <string_view>

namespace engine {

void LogThrown(std::string_view where);

// Every call from the engine into the game goes through here: what it throws is logged, and the frame goes on.
template <class Function>
void Guard(std::string_view where, Function&& function)
{
    try {
        function();
    } catch (...) {
        LogThrown(where);
    }
}

} // namespace engine
