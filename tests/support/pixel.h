#pragma once

#include <epoxy/gl.h>
#include <fmt/format.h>
#include <glm/vec2.hpp>

#include <array>
#include <string>

// "RRGGBB" of the frame that was drawn last, from its left bottom corner.
inline std::string PixelAt(glm::ivec2 place)
{
    std::array<uint8_t, 4> pixel{};
    glReadPixels(place.x, place.y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
    return fmt::format("{:02X}{:02X}{:02X}", pixel[0], pixel[1], pixel[2]);
}
