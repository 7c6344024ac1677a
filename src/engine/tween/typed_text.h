#pragma once

#include <string>
#include <string_view>

namespace engine {

// What a reader sees of a text, in characters. Colour tags are none.
int CountTyped(std::string_view text);
// The text up to its nth character, never half a character or half a tag, and with its colours closed.
std::string TypedPart(std::string_view text, int characters);

} // namespace engine
