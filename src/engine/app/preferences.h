#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>

// Small things that the app remembers from run to run: numbers and texts by key. Every change is on the disk when the call
// returns, in a file that only its owner can read.
namespace engine::preferences {

// Where they are kept. Until this is called, and with an empty path, they are forgotten at the end of the run.
void Open(const std::filesystem::path& folder);

bool Has(std::string_view key);
// The fallback also answers for a key whose value is of another kind.
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string_view fallback = {});

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
void Remove(std::string_view key);
void RemoveAllBut(std::span<const std::string_view> kept);

} // namespace engine::preferences
