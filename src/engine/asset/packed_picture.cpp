/*
 * Packs pictures with zstd for the archive and unpacks them strip by strip. On the way in, PackPng
 * reads a PNG, halves it if asked, and lets PackPicture multiply the colours by their alpha, turn
 * the rows bottom up and append the size. On the way out, UnpackPicture gets that size from
 * SizeOfPacked, which checks it against the zstd frame before memory is reserved.
 */
#include "engine/asset/packed_picture.h"

#include "engine/app/log.h"
#include "engine/asset/bake_cache.h"

#include <glm/common.hpp>
#include <zstd.h>

#include <array>
#include <cstring>
#include <fstream>

namespace engine {

namespace {

constexpr int LEVEL = 9;  // higher ones take ten times as long and save a tenth
constexpr int STRIP = 64; // rows that are unpacked at once

// In place of a colour with a straight alpha. What is invisible beside an edge would else show as a dark seam.
uint32_t Multiplied(uint32_t color)
{
    // Alpha is the top byte. A colour of 200 with an alpha of 128 becomes 200 * 128 / 255 = 100,
    // and what is invisible becomes 0.
    const uint32_t alpha = color >> 24;
    uint32_t multiplied = alpha << 24;
    for (int shift = 0; shift < 24; shift += 8)
        multiplied |= ((color >> shift & 0xFF) * alpha / 255) << shift;
    return multiplied;
}

// Four pixels become one, as a graphics card does it. Their colours count as much as one sees of them.
Pixels HalfOf(const Pixels& whole)
{
    // A side of 1 stays 1, and its pixel is then counted twice instead of reading beyond the
    // border.
    const glm::ivec2 last = whole.size - 1;
    Pixels half(glm::max(whole.size / 2, 1));
    for (int y = 0; y < half.size.y; ++y) {
        for (int x = 0; x < half.size.x; ++x) {
            // Colours are summed times their alpha: one opaque pixel of 200 beside three clear
            // ones gives 51000 / 255 = 200 with an alpha of 64, where a plain mean would darken it
            // to 50. This needs a straight alpha, so halving must come before Multiplied.
            std::array<uint32_t, 4> sum{}; // the last is alpha
            for (const glm::ivec2 corner : {glm::ivec2(0, 0), glm::ivec2(1, 0), glm::ivec2(0, 1), glm::ivec2(1, 1)}) {
                const glm::ivec2 at = glm::min(glm::ivec2(x, y) * 2 + corner, last);
                const uint32_t color = whole.colors[size_t(at.y) * size_t(whole.size.x) + size_t(at.x)];
                for (size_t i = 0; i < 3; ++i)
                    sum[i] += (color >> 8 * i & 0xFF) * (color >> 24);
                sum[3] += color >> 24;
            }
            uint32_t& color = half.Row(y)[x];
            color = (sum[3] + 2) / 4 << 24;
            // Four clear pixels have no weight to divide by and stay 0.
            for (size_t i = 0; i < 3 && sum[3] > 0; ++i)
                color |= (sum[i] + sum[3] / 2) / sum[3] << 8 * i;
        }
    }
    return half;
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
    // The size stands at the end as raw bytes, where SizeOfPacked looks for it.
    packed.append(reinterpret_cast<const char*>(&picture.size), sizeof(picture.size));
    return packed;
}

std::string PackPng(const std::filesystem::path& png, bool half)
{
    // Kept beside the PNG and not compared with it, so changed content must come under a new file
    // name.
    const auto kept = std::filesystem::path(png).replace_extension(half ? ".half" : ".packed");
    const auto pack = [&](const std::filesystem::path& file) {
        const Pixels picture = ReadPng(png);
        // An empty picture counts as failed, and flushing first makes a full disk show. The answer
        // is then an empty string.
        return picture.size.x > 0 &&
               (std::ofstream(file, std::ios::binary) << PackPicture(half ? HalfOf(picture) : picture)).flush().good();
    };
    return std::filesystem::exists(kept) || MakeFile(kept, pack) ? ReadFile(kept) : std::string();
}

void AddPicture(ArchiveEntries& entries, const std::string& name, const std::filesystem::path& png)
{
    std::string& pixels = entries["Pixels/" + name] = PackPng(png);
    const glm::ivec2 size = SizeOfPacked(pixels);
    entries["Texture/" + name] = fmt::format("{} {}", size.x, size.y);
    entries["Half/" + name] = PackPng(png, true);
}

// Answers 0, 0 for data that can't be a picture. The frame must announce exactly width * height *
// 4 bytes, 8192 for 64 x 32.
glm::ivec2 SizeOfPacked(std::string_view packed)
{
    glm::ivec2 size{0, 0};
    if (packed.size() <= sizeof(size))
        return {0, 0};
    std::memcpy(&size, packed.end() - sizeof(size), sizeof(size));
    const bool fits = std::min(size.x, size.y) > 0 && std::max(size.x, size.y) <= LARGEST_PICTURE &&
                      ZSTD_getFrameContentSize(packed.data(), packed.size() - sizeof(size)) ==
                          uint64_t(size.x) * uint64_t(size.y) * sizeof(uint32_t);
    return fits ? size : glm::ivec2(0);
}

void UnpackPicture(std::string_view packed, const VisitRows& visit)
{
    const glm::ivec2 size = SizeOfPacked(packed);
    const size_t row = size_t(size.x) * sizeof(uint32_t);
    // Used again for each strip, so visit must be done with the rows when it returns.
    std::vector<uint8_t> strip(row * STRIP);
    const std::unique_ptr<ZSTD_DStream, size_t (*)(ZSTD_DStream*)> stream(ZSTD_createDStream(), ZSTD_freeDStream);
    ZSTD_inBuffer in{packed.data(), packed.size() - std::min(packed.size(), sizeof(size)), 0};
    // A height of 100 gives strips of 64 and 36 rows, counted from the bottom of the picture. A
    // size of 0 gives none, so visit isn't called.
    for (int first = 0; first < size.y; first += STRIP) {
        ZSTD_outBuffer out{strip.data(), row * size_t(std::min(STRIP, size.y - first)), 0};
        while (out.pos < out.size) {
            const size_t before = out.pos;
            // No new bytes and no input left means that the data ends too early; without this test
            // the loop wouldn't end. Strips visited before stay as they are.
            if (ZSTD_isError(ZSTD_decompressStream(stream.get(), &out, &in)) ||
                (out.pos == before && in.pos == in.size))
                return log::Error("a picture is damaged");
        }
        visit(first, {strip.data(), out.size});
    }
}

} // namespace engine
