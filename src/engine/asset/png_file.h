#pragma once

#include <filesystem>
#include <vector>

#include <glm/vec2.hpp>

namespace engine {

// A picture while content is packed: four bytes a pixel, red first, row 0 at the top. Its alpha is straight.
struct Pixels {
    glm::ivec2 size{0, 0};
    std::vector<uint32_t> colors;

    explicit Pixels(glm::ivec2 pixels = {0, 0}) : size(pixels), colors(size_t(pixels.x) * size_t(pixels.y)) {}
    uint32_t* Row(int y) { return colors.data() + size_t(y) * size_t(size.x); }
};

// Without a size when the file can't be read.
Pixels ReadPng(const std::filesystem::path& file);
bool WritePng(const std::filesystem::path& file, const Pixels& pixels);

} // namespace engine
