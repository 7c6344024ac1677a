#pragma once

#include <string>

namespace engine {

// Calls a registered operation of the root object of that name, at the beginning of the next frame. This is how what
// lies outside the game talks to it: by names and one text, from any thread.
void SendMessage(std::string object, std::string operation, std::string text = {});

} // namespace engine
