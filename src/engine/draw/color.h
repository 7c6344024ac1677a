/*
 * Holds a colour as four floats, with named constants, a product and a conversion from a packed
 * number.
 */
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Red, green, blue and alpha, 0 to 1.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    static constexpr const char* WRITTEN = "#RRGGBB or #RRGGBBAA";

    static const Color White;
    static const Color Black;
    static const Color Clear; // black, and not there

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // Channel by channel, alpha too, so White leaves the other colour as it is.
    Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    bool operator==(const Color&) const = default;
};

inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

constexpr Color Rgb(uint32_t rgb)
{
    // Red isn't masked, so `rgb` must not exceed 0xFFFFFF. 0xFF8000 gives 1, 128/255 and 0.
    return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}

// "#RRGGBB" or "#RRGGBBAA".
bool ReadValue(std::string_view text, Color& color);

} // namespace engine
