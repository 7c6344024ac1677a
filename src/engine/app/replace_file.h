#pragma once

#include <filesystem>
#include <string_view>

namespace engine {

// Replaces the file in one step; it is on the disk when this returns, and readable by its owner only. When it fails, the
// old one stays as it was, or the new one is in place and may be lost with the power.
bool ReplaceFile(const std::filesystem::path& path, std::string_view bytes);

} // namespace engine
