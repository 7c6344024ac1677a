#pragma once

#include "engine/asset/png_file.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

// A picture as bundles hold it: its colours multiplied by their alpha and row 0 at the bottom, as the graphics memory wants
// it, and packed so that even a large one is there again within some two milliseconds.
std::string PackPicture(const Pixels& picture);
// The same of a PNG. It is kept beside it.
std::string PackPng(const std::filesystem::path& png);

// Without unpacking it; {0, 0} when this is no picture.
glm::ivec2 SizeOfPacked(std::string_view packed);
// Some rows at a time, from the bottom up, so that it needs little memory: fresh memory costs more than the unpacking.
using VisitRows = std::function<void(int first, std::span<const uint8_t> rows)>;
void UnpackPicture(std::string_view packed, const VisitRows& visit);

} // namespace engine
