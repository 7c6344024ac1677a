#pragma once

#include "engine/object/callback.h"

namespace engine::input {

// Told when ByTouch() has changed, before anybody hears of the touch or the key that changed it. What is only there for one kind of
// hands says so in its template; see OnlyWith.
Event<>& HandsChanged();
// Before anything was touched, the device tells.
void BeginByTouch(bool byTouch);

} // namespace engine::input
