#pragma once

#include "engine/object/callback.h"

#include <functional>

namespace engine {

// Work for the main thread, from any thread. It runs at the beginning of the next frame, one piece after another, and
// only if its owner still lives then. An owner is looked at on the main thread alone, so a background thread takes the
// callback along when it is started there and posts it with the result.
void Post(std::function<void()> work);

// The frame's first step. Work that is posted meanwhile waits for the next frame. Tests call it themselves.
void RunPosted();

} // namespace engine
