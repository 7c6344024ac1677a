/*
 * Reads a colour from hexadecimal text by parsing all digits as one number and splitting it into
 * four channels.
 */
#include "engine/draw/color.h"

#include <charconv>

namespace engine {

bool ReadValue(std::string_view text, Color& color)
{
    if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9))
        return false;
    uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    // Six digits leave alpha out, so full alpha is appended: 0x336699 becomes 0x336699FF.
    if (text.size() == 7)
        bits = bits << 8 | 0xFF;
    const auto channel = [bits](int shift) { return float(bits >> shift & 0xFF) / 255; };
    color = {channel(24), channel(16), channel(8), channel(0)};
    return true;
}

} // namespace engine
