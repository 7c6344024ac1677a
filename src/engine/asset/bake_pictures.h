#pragma once

#include <array>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include <glm/vec2.hpp>

// Turns the drawn pictures (SVG) into textures when content is packed. The game itself never reads an SVG.
namespace engine {

struct BakedPicture {
    std::string name;              // file name without extension, unique over all folders
    std::string key;               // of its content and scale
    int texture = 0;               // index in BakedPictures::textures
    glm::ivec2 position{0, 0};     // of its top left corner in the texture, in pixels, row 0 at the top
    glm::ivec2 pixels{0, 0};       // its size in the texture
    glm::vec2 size{0, 0};          // its size at 1x, in units
    glm::vec2 pivot{0.5f, 0.5f};   // of the size, from the lower left corner
    std::array<float, 4> border{}; // left, bottom, right, top at 1x: what a sliced image keeps in shape
};

struct BakedTexture {
    std::string name; // folder and number; a large picture's own name
    // PNG in the cache, with a straight alpha; a new content has a new file name. PackPng makes of it what the game loads.
    // Pictures stay apart at half the texture's size, not at a quarter.
    std::filesystem::path file;
    glm::ivec2 size{0, 0};
};

struct BakedPictures {
    std::vector<BakedTexture> textures;
    std::vector<BakedPicture> pictures; // in the order of their names
    std::vector<std::string> faults;    // "file:line: reason"; a picture with a fault is missing from the lists

    const BakedPicture* Find(std::string_view name) const;
    // What Sprite::Load reads.
    std::string Describe(const BakedPicture& picture) const;
};

// Every folder below `folder` becomes one or more atlases; large pictures and those that repeat get a texture of their
// own. Only what changed since the last run with this cache is drawn again; the cache may be deleted at any time.
BakedPictures BakePictures(const std::filesystem::path& folder, const std::filesystem::path& cache, float scale = 2);

} // namespace engine
