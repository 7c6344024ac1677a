#include "engine/app/guard.h"

namespace engine {

void LogThrown(std::string_view where)
{
    try {
        throw;
    } catch (const std::exception& error) {
        log::Error("{} failed: {}", where, error.what());
    } catch (...) {
        log::Error("{} failed", where);
    }
}

} // namespace engine
