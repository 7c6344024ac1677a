#include "engine/draw/texture.h"

#include "engine/asset/assets.h"
#include "engine/draw/device.h"

#include <epoxy/gl.h>
#include <png.h>

#include <sstream>

namespace engine {

std::unique_ptr<Texture> Texture::Load(std::string_view, std::string png)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, png.data(), png.size()))
        return nullptr;
    image.format = PNG_FORMAT_RGBA;
    std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
    const png_int_32 bottomUp = -png_int_32(PNG_IMAGE_ROW_STRIDE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), bottomUp, nullptr))
        return nullptr;
    // Colours go in multiplied by their alpha, or what is invisible beside an edge would show as a dark seam.
    for (size_t i = 0; i < pixels.size(); i += 4) {
        for (size_t channel = i; channel < i + 3; ++channel)
            pixels[channel] = uint8_t(pixels[channel] * pixels[i + 3] / 255);
    }
    auto texture = std::make_unique<Texture>(glm::ivec2(image.width, image.height), Form::Color);
    texture->SetPixels(std::move(pixels));
    return texture;
}

Texture::Texture(glm::ivec2 size, Form form) : m_size(size), m_form(form)
{
    m_pixels.resize(size_t(size.x) * size_t(size.y) * PixelBytes());
}

Texture::~Texture()
{
    Release();
}

void Texture::SetPixels(std::vector<uint8_t> pixels)
{
    pixels.resize(m_pixels.size());
    m_pixels = std::move(pixels);
    m_changedBegin = 0;
    m_changedEnd = m_size.y;
}

void Texture::SetPixels(glm::ivec2 position, glm::ivec2 size, const uint8_t* pixels)
{
    const size_t row = size_t(size.x) * PixelBytes();
    for (int y = 0; y < size.y; ++y) {
        const size_t to = (size_t(position.y + y) * size_t(m_size.x) + size_t(position.x)) * PixelBytes();
        std::copy_n(pixels + size_t(y) * row, row, m_pixels.begin() + std::ptrdiff_t(to));
    }
    const bool isFirst = m_changedBegin == m_changedEnd;
    m_changedBegin = isFirst ? position.y : std::min(m_changedBegin, position.y);
    m_changedEnd = isFirst ? position.y + size.y : std::max(m_changedEnd, position.y + size.y);
}

void Texture::SetRepeats(bool repeats)
{
    if (repeats == m_repeats)
        return;
    m_repeats = repeats;
    Release();
}

uint32_t Texture::Use()
{
    if (!m_name || m_context != Device::Context())
        Make();
    if (m_changedBegin != m_changedEnd)
        Upload();
    return m_name;
}

void Texture::Make()
{
    m_context = Device::Context();
    m_changedBegin = 0;
    m_changedEnd = m_size.y;
    glGenTextures(1, &m_name);
    glBindTexture(GL_TEXTURE_2D, m_name);
    const bool colored = m_form == Form::Color;
    glTexImage2D(GL_TEXTURE_2D, 0, colored ? GL_RGBA8 : GL_R8, m_size.x, m_size.y, 0, colored ? GL_RGBA : GL_RED,
                 GL_UNSIGNED_BYTE, nullptr);
    if (!colored) {
        for (const GLenum channel :
             {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
    // Pictures are baked at twice their size. One smaller step keeps them calm in small windows; with two, neighbours in an
    // atlas would mix.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, colored ? 1 : 0);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, colored ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    const GLint wrap = m_repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

void Texture::Release()
{
    if (m_name && m_context == Device::Context())
        glDeleteTextures(1, &m_name);
    m_name = 0;
}

void Texture::Upload()
{
    const bool colored = m_form == Form::Color;
    const size_t row = size_t(m_size.x) * PixelBytes();
    glBindTexture(GL_TEXTURE_2D, m_name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_changedBegin, m_size.x, m_changedEnd - m_changedBegin,
                    colored ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, m_pixels.data() + size_t(m_changedBegin) * row);
    if (colored)
        glGenerateMipmap(GL_TEXTURE_2D);
    m_changedBegin = m_changedEnd = 0;
}

Texture& Texture::White()
{
    static Texture& white = []() -> Texture& {
        static Texture made({1, 1}, Form::Color);
        made.SetPixels({255, 255, 255, 255});
        return made;
    }();
    return white;
}

std::unique_ptr<Sprite> Sprite::Load(std::string_view, std::string text)
{
    std::istringstream in(text);
    std::string texture;
    glm::vec2 position, pixels, size, pivot;
    std::array<float, 4> border{};
    in >> texture >> position.x >> position.y >> pixels.x >> pixels.y >> size.x >> size.y >> pivot.x >> pivot.y;
    in >> border[0] >> border[1] >> border[2] >> border[3];
    const Ref<Texture> found = in ? FindAsset<Texture>(texture) : nullptr;
    if (!found)
        return nullptr;
    auto sprite = std::make_unique<Sprite>(found, size);
    sprite->m_pivot = pivot;
    sprite->m_border = border;
    const glm::vec2 whole(found->Size());
    sprite->m_uvMin = glm::vec2(position.x, whole.y - position.y - pixels.y) / whole;
    sprite->m_uvMax = glm::vec2(position.x + pixels.x, whole.y - position.y) / whole;
    return sprite;
}

Sprite::Sprite(Ref<Texture> texture, glm::vec2 size) : m_texture(texture), m_size(size) {}

} // namespace engine
