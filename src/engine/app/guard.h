#pragma once

#include "engine/app/log.h"

#include <exception>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace engine {

void LogThrown(std::string_view where);

// A class as the code calls it.
std::string ReadableName(const std::type_info& type);

// Every call from the engine into the game goes through here: what it throws is logged, and the frame goes on. `where` is
// a text, or a function that makes one when it is needed.
template <class Where, class Function>
void Guard(const Where& where, Function&& function)
{
    try {
        function();
    } catch (...) {
        if constexpr (std::is_invocable_v<const Where&>)
            LogThrown(where());
        else
            LogThrown(where);
    }
}

} // namespace engine
