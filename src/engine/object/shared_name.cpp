/*
 * Keeps one counted entry for each distinct text, to which all names with that text point. This
 * relies on unordered_map leaving its elements in place when it rehashes.
 */
#include "engine/object/shared_name.h"

#include <memory>
#include <unordered_map>

namespace engine {

namespace {

struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};
using Names = std::unordered_map<std::string, uint32_t, Hash, std::equal_to<>>;

// Never destroyed, because things of static life have names.
Names& All()
{
    static Names& names = *std::make_unique<Names>().release();
    return names;
}

} // namespace

SharedName::SharedName(std::string_view text)
{
    const auto found = All().find(text);
    m_kept = &*(found == All().end() ? All().emplace(text, 0).first : found);
    ++m_kept->second;
}

SharedName::SharedName()
{
    // Holds one count itself, so the empty text stays while the program runs.
    static const SharedName nameless("");
    m_kept = nameless.m_kept;
    ++m_kept->second;
}

void SharedName::Forget()
{
    All().erase(All().find(m_kept->first));
}

} // namespace engine
