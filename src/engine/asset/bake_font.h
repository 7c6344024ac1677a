#pragma once

#include <filesystem>
#include <optional>

namespace engine {

// Cuts a font down to the letters of a file of texts when content is packed. `face` is the place of the language in the
// font's file. None when it can't be made.
std::optional<std::filesystem::path> BakeFont(const std::filesystem::path& texts, int face,
                                              const std::filesystem::path& cache);

} // namespace engine
