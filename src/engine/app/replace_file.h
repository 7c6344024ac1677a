#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// All that a file holds; none when it can't be read.
std::optional<std::string> ReadBytes(const std::filesystem::path& path);

// What was written to a file is on the disk when this returns; what was renamed, when its folder was flushed.
bool Flush(const std::filesystem::path& path);

enum class OldFile { Goes, IsSetAside };

// Replaces the file in one step; it is on the disk when this returns, and readable by its owner only. When it fails, the
// old one stays as it was, or the new one is in place and may be lost with the power.
bool ReplaceFile(const std::filesystem::path& path, std::string_view bytes, OldFile old = OldFile::Goes);

// Renames a file that can't be used, so that nothing is written over it.
void SetAside(const std::filesystem::path& path);
// What it is called then: "NAME.damaged".
std::filesystem::path Aside(const std::filesystem::path& path);

} // namespace engine
