#include "engine/app/preferences.h"

#include "engine/app/log.h"
#include "engine/app/replace_file.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace engine::preferences {

namespace {

using Json = nlohmann::json;

std::filesystem::path s_file;
std::map<std::string, Json, std::less<>> s_values;

void Write()
{
    if (s_file.empty())
        return;
    // A text that is no UTF-8 loses its broken characters, and nothing else is lost with it.
    if (!ReplaceFile(s_file, Json(s_values).dump(1, ' ', false, Json::error_handler_t::replace)))
        log::Error("the preferences can't be written to {}", s_file.string());
}

void Set(std::string_view key, Json value)
{
    Json& known = s_values[std::string(key)];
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
    s_file = folder.empty() ? folder : folder / "preferences.json";
    if (folder.empty())
        return;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (!std::filesystem::exists(s_file, error))
        return;
    const Json read = Json::parse(std::ifstream(s_file), nullptr, false);
    if (read.is_object()) {
        s_values = read.get<decltype(s_values)>();
    } else {
        log::Warning("the preferences in {} can't be read; they begin anew", s_file.string());
        SetAside(s_file);
    }
}

bool Has(std::string_view key)
{
    return s_values.contains(key);
}

int GetInt(std::string_view key, int fallback)
{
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
