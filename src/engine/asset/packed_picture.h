#pragma once

#include "engine/asset/archive.h"
#include "engine/asset/png_file.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

// A picture as bundles hold it: its colours multiplied by their alpha and row 0 at the bottom, as the graphics memory wants
// it, and packed so that even a large one is there again within some two milliseconds.
std::string PackPicture(const Pixels& picture);
// The same of a PNG, or of one of half its size. It is kept beside it.
std::string PackPng(const std::filesystem::path& png, bool half = false);

// Puts a picture into a bundle: "Texture/NAME" with its size, and "Pixels/NAME" and "Half/NAME" with what it shows.
void AddPicture(ArchiveEntries& entries, const std::string& name, const std::filesystem::path& png);

constexpr int LARGEST_PICTURE = 8192; // side that a device can show

// Without unpacking it; {0, 0} when this is no picture.
glm::ivec2 SizeOfPacked(std::string_view packed);
// Some rows at a time, from the bottom up, so that it needs little memory: fresh memory costs more than the unpacking.
using VisitRows = std::function<void(int first, std::span<const uint8_t> rows)>;
void UnpackPicture(std::string_view packed, const VisitRows& visit);

} // namespace engine
