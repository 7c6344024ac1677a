#include "engine/asset/png_file.h"

#include <png.h>

namespace engine {

Pixels ReadPng(const std::filesystem::path& file)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, file.c_str()))
        return Pixels();
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(glm::ivec2(image.width, image.height));
    return png_image_finish_read(&image, nullptr, pixels.colors.data(), 0, nullptr) ? pixels : Pixels();
}

bool WritePng(const std::filesystem::path& file, const Pixels& pixels)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(pixels.size.x);
    image.height = png_uint_32(pixels.size.y);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    return png_image_write_to_file(&image, file.c_str(), false, pixels.colors.data(), 0, nullptr);
}

} // namespace engine
