#include "engine/draw/texture.h"

#include "engine/asset/assets.h"
#include "engine/draw/device.h"

#include <epoxy/gl.h>
#include <glm/common.hpp>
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

Texture::Texture(glm::ivec2 size, Form form) : m_size(size), m_form(form) {}

Texture::~Texture()
{
    Release();
}

void Texture::SetPixels(std::vector<uint8_t> pixels)
{
    pixels.resize(size_t(m_size.x) * size_t(m_size.y) * PixelBytes());
    m_patches.clear();
    m_patches.push_back({{0, 0}, m_size, std::move(pixels)});
    m_uploaded = 0;
}

void Texture::SetPixels(glm::ivec2 position, glm::ivec2 size, std::vector<uint8_t> pixels)
{
    pixels.resize(size_t(size.x) * size_t(size.y) * PixelBytes());
    if (!m_name && m_patches.empty())
        SetPixels({}); // what isn't painted is clear
    m_patches.push_back({position, size, std::move(pixels)});
}

uint8_t Texture::AlphaAt(glm::vec2 uv) const
{
    if (m_patches.empty())
        return 255;
    const glm::ivec2 at = glm::clamp(glm::ivec2(uv * glm::vec2(m_size)), glm::ivec2(0), m_size - 1);
    return m_patches[0].pixels[(size_t(at.y) * size_t(m_size.x) + size_t(at.x) + 1) * PixelBytes() - 1];
}

size_t Texture::HeldBytes() const
{
    size_t bytes = 0;
    for (const Patch& patch : m_patches)
        bytes += patch.pixels.size();
    return bytes;
}

void Texture::SetRepeats(bool repeats)
{
    if (repeats == m_repeats)
        return;
    m_repeats = repeats;
    if (m_name && m_context == Device::Context()) {
        glBindTexture(GL_TEXTURE_2D, m_name);
        SetWrap();
    }
}

void Texture::SetWrap() const
{
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, direction, m_repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

uint32_t Texture::Use()
{
    if (!m_name || m_context != Device::Context())
        Make();
    if (m_uploaded < m_patches.size())
        Upload();
    return m_name;
}

void Texture::Make()
{
    m_context = Device::Context();
    m_uploaded = 0;
    if (m_patches.empty())
        SetPixels({});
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
    SetWrap();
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
    glBindTexture(GL_TEXTURE_2D, m_name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (; m_uploaded < m_patches.size(); ++m_uploaded) {
        const auto& [position, size, pixels] = m_patches[m_uploaded];
        glTexSubImage2D(GL_TEXTURE_2D, 0, position.x, position.y, size.x, size.y, colored ? GL_RGBA : GL_RED,
                        GL_UNSIGNED_BYTE, pixels.data());
    }
    if (colored)
        glGenerateMipmap(GL_TEXTURE_2D);
    if (!Device::losesContext) {
        m_patches = {};
        m_uploaded = 0;
    }
}

Texture& Texture::White()
{
    static Texture white({1, 1}, Form::Color);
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
    found->m_holdsOnePicture = pixels == whole;
    return sprite;
}

Sprite::Sprite(Ref<Texture> texture, glm::vec2 size) : m_texture(texture), m_size(size) {}

} // namespace engine
