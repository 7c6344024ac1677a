#include "engine/tween/typed_text.h"

namespace engine {

namespace {

constexpr std::string_view CLOSING = "</color>";

// The length of the colour tag that the text begins with, or 0. Any other "<" is a character like all others.
size_t TagLength(std::string_view text)
{
    if (text.starts_with(CLOSING))
        return CLOSING.size();
    const size_t end = text.starts_with("<color=") ? text.find('>') : std::string_view::npos;
    return end == std::string_view::npos ? 0 : end + 1;
}

size_t CharacterLength(std::string_view text)
{
    size_t length = 1;
    while (length < text.size() && (text[length] & 0xC0) == 0x80)
        ++length;
    return length;
}

} // namespace

int CountTyped(std::string_view text)
{
    int count = 0;
    while (!text.empty()) {
        const size_t tag = TagLength(text);
        count += tag == 0;
        text.remove_prefix(tag ? tag : CharacterLength(text));
    }
    return count;
}

std::string TypedPart(std::string_view text, int characters)
{
    size_t end = 0;
    int open = 0;
    while (end < text.size()) {
        const std::string_view rest = text.substr(end);
        const size_t tag = TagLength(rest);
        if (!tag && characters-- <= 0)
            break;
        if (tag)
            open += rest.starts_with(CLOSING) ? -1 : 1;
        end += tag ? tag : CharacterLength(rest);
    }
    std::string part(text.substr(0, end));
    for (; open > 0; --open)
        part += CLOSING;
    return part;
}

} // namespace engine
