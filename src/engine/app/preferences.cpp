/*
 * Keeps values in memory by key and writes the whole file again after a change. If the file is
 * there but can't be opened, values set meanwhile are kept, and each later write first tries to
 * read it and to join the two. With an empty folder nothing goes to disk.
 */
#include "engine/app/preferences.h"

#include "engine/app/log.h"
#include "engine/app/replace_file.h"

#include <nlohmann/json.hpp>

namespace engine::preferences {

namespace {

using Json = nlohmann::json;

std::filesystem::path s_file;
std::map<std::string, Json, std::less<>> s_values;
bool s_isUnread = false; // the file is there, but couldn't be opened yet

// Takes up what the file holds; what was set since the start stays. False when it can't be opened now.
bool Read()
{
    if (!s_isUnread)
        return true;
    const auto bytes = ReadBytes(s_file);
    if (!bytes) {
        log::Error("the preferences in {} can't be opened now", s_file.string());
        return false;
    }
    s_isUnread = false;
    if (const Json read = Json::parse(*bytes, nullptr, false); read.is_object()) {
        // merge() skips keys that are known already, so a value set before the file could be read
        // wins over the one in it.
        s_values.merge(read.get<decltype(s_values)>());
    } else {
        log::Warning("the preferences in {} can't be understood; they begin anew", s_file.string());
        SetAside(s_file);
    }
    return true;
}

void Write()
{
    // Writing over an unread file would lose what it holds. If it still can't be opened the value
    // stays in memory, and the next change tries again.
    if (s_file.empty() || !Read())
        return;
    // A text that is no UTF-8 loses its broken characters, and nothing else is lost with it.
    if (!ReplaceFile(s_file, Json(s_values).dump(1, ' ', false, Json::error_handler_t::replace)))
        log::Error("the preferences can't be written to {}", s_file.string());
}

void Set(std::string_view key, Json value)
{
    Json& known = s_values[std::string(key)];
    // The types are compared too, because 1 equals 1.0 in Json: a float set over an integer would
    // be dropped here, and GetFloat() would go on giving the fallback. A new key starts as null.
    if (known.type() == value.type() && known == value)
        return;
    known = std::move(value);
    Write();
}

template <class T>
T Get(std::string_view key, bool (Json::*isKind)() const noexcept, T fallback)
{
    const auto found = s_values.find(key);
    return found != s_values.end() && (found->second.*isKind)() ? found->second.get<T>() : fallback;
}

} // namespace

void Open(const std::filesystem::path& folder)
{
    s_values.clear();
    s_isUnread = false;
    s_file = folder.empty() ? folder : folder / "preferences.json";
    if (folder.empty())
        return;
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    // A status that can't be told counts as there, so the file is read before anything is written
    // over it.
    s_isUnread = std::filesystem::status(s_file, ignored).type() != std::filesystem::file_type::not_found;
    Read();
}

bool Has(std::string_view key)
{
    return s_values.contains(key);
}

int GetInt(std::string_view key, int fallback)
{
    // Holds for unsigned numbers too, which is how the parser keeps a 5.
    return Get(key, &Json::is_number_integer, fallback);
}

float GetFloat(std::string_view key, float fallback)
{
    return Get(key, &Json::is_number_float, fallback);
}

std::string GetText(std::string_view key, std::string_view fallback)
{
    return Get(key, &Json::is_string, std::string(fallback));
}

void SetInt(std::string_view key, int value)
{
    Set(key, value);
}

void SetFloat(std::string_view key, float value)
{
    Set(key, value);
}

void SetText(std::string_view key, std::string_view value)
{
    Set(key, std::string(value));
}

void Remove(std::string_view key)
{
    if (const auto found = s_values.find(key); found != s_values.end()) {
        s_values.erase(found);
        Write();
    }
}

void RemoveAllBut(std::span<const std::string_view> kept)
{
    if (std::erase_if(s_values, [&](const auto& value) { return std::ranges::find(kept, value.first) == kept.end(); }))
        Write();
}

} // namespace engine::preferences
