#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A short text that nobody could replace: who loses it loses an account, or the saves. It lies there twice, each time with
// a checksum, and one whole copy is enough.

// None when there is none, or when neither copy is whole. What is damaged is set aside for whoever can still read it.
std::optional<std::string> ReadKept(const std::filesystem::path& path);

// False when it isn't on the disk twice now.
bool WriteKept(const std::filesystem::path& path, std::string_view text);

} // namespace engine
