/*
 * Turns a caught exception into a line of the log, and a type's mangled name into a readable one.
 */
#include "engine/app/guard.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

void LogThrown(std::string_view where)
{
    try {
        // Thrown again to learn its type. This works only inside a catch block; elsewhere it ends
        // the program.
        throw;
    } catch (const std::exception& error) {
        log::Write(log::Level::Error, fmt::format("{} failed: {}", where, error.what()));
    } catch (...) {
        log::Write(log::Level::Error, fmt::format("{} failed", where));
    }
}

std::string ReadableName(const std::type_info& type)
{
    // The demangler allocates with malloc, hence free. It gives null when it fails.
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           &std::free);
    return name ? name.get() : type.name();
}

} // namespace engine
