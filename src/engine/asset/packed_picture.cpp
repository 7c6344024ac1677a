#include "engine/asset/packed_picture.h"

#include "engine/app/log.h"
#include "engine/asset/bake_cache.h"

#include <zstd.h>

#include <cstring>
#include <fstream>

namespace engine {

namespace {

constexpr int LEVEL = 9;      // higher ones take ten times as long and save a tenth
constexpr int STRIP = 64;     // rows that are unpacked at once
constexpr int LARGEST = 8192; // side that a device can show

// In place of a colour with a straight alpha. What is invisible beside an edge would else show as a dark seam.
uint32_t Multiplied(uint32_t color)
{
    const uint32_t alpha = color >> 24;
    uint32_t multiplied = alpha << 24;
    for (int shift = 0; shift < 24; shift += 8)
        multiplied |= ((color >> shift & 0xFF) * alpha / 255) << shift;
    return multiplied;
}

} // namespace

// The packed pixels, then the size.
std::string PackPicture(const Pixels& picture)
{
    const auto [width, height] = std::pair(size_t(picture.size.x), size_t(picture.size.y));
    std::vector<uint32_t> bottomUp(width * height);
    for (size_t y = 0; y < height; ++y) {
        const auto row = picture.colors.begin() + ptrdiff_t((height - 1 - y) * width);
        std::transform(row, row + ptrdiff_t(width), bottomUp.begin() + ptrdiff_t(y * width), Multiplied);
    }
    const size_t bytes = bottomUp.size() * sizeof(uint32_t);
    std::string packed(ZSTD_compressBound(bytes), '\0');
    packed.resize(ZSTD_compress(packed.data(), packed.size(), bottomUp.data(), bytes, LEVEL));
    packed.append(reinterpret_cast<const char*>(&picture.size), sizeof(picture.size));
    return packed;
}

std::string PackPng(const std::filesystem::path& png)
{
    const auto kept = std::filesystem::path(png).replace_extension(".packed");
    const auto pack = [&](const std::filesystem::path& file) {
        const Pixels picture = ReadPng(png);
        return picture.size.x > 0 && (std::ofstream(file, std::ios::binary) << PackPicture(picture)).flush().good();
    };
    return std::filesystem::exists(kept) || MakeFile(kept, pack) ? ReadFile(kept) : std::string();
}

glm::ivec2 SizeOfPacked(std::string_view packed)
{
    glm::ivec2 size{0, 0};
    if (packed.size() <= sizeof(size))
        return {0, 0};
    std::memcpy(&size, packed.end() - sizeof(size), sizeof(size));
    const bool fits = std::min(size.x, size.y) > 0 && std::max(size.x, size.y) <= LARGEST &&
                      ZSTD_getFrameContentSize(packed.data(), packed.size() - sizeof(size)) ==
                          uint64_t(size.x) * uint64_t(size.y) * sizeof(uint32_t);
    return fits ? size : glm::ivec2(0);
}

void UnpackPicture(std::string_view packed, const VisitRows& visit)
{
    const glm::ivec2 size = SizeOfPacked(packed);
    const size_t row = size_t(size.x) * sizeof(uint32_t);
    std::vector<uint8_t> strip(row * STRIP);
    const std::unique_ptr<ZSTD_DStream, size_t (*)(ZSTD_DStream*)> stream(ZSTD_createDStream(), ZSTD_freeDStream);
    ZSTD_inBuffer in{packed.data(), packed.size() - std::min(packed.size(), sizeof(size)), 0};
    for (int first = 0; first < size.y; first += STRIP) {
        ZSTD_outBuffer out{strip.data(), row * size_t(std::min(STRIP, size.y - first)), 0};
        while (out.pos < out.size) {
            const size_t before = out.pos;
            if (ZSTD_isError(ZSTD_decompressStream(stream.get(), &out, &in)) ||
                (out.pos == before && in.pos == in.size))
                return log::Error("a picture is damaged");
        }
        visit(first, {strip.data(), out.size});
    }
}

} // namespace engine
