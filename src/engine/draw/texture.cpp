#include "engine/draw/texture.h"

#include "engine/asset/assets.h"
#include "engine/asset/packed_picture.h"
#include "engine/draw/device.h"

#include <epoxy/gl.h>
#include <glm/common.hpp>

#include <sstream>

namespace engine {

std::unique_ptr<Texture> Texture::Load(std::string_view, std::string packed)
{
    const glm::ivec2 size = SizeOfPacked(packed);
    if (size.x == 0)
        return nullptr;
    auto texture = std::make_unique<Texture>(size, Form::Color);
    texture->m_packed = std::move(packed);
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
    m_packed.reset();
}

void Texture::SetPixels(glm::ivec2 position, glm::ivec2 size, std::vector<uint8_t> pixels)
{
    pixels.resize(size_t(size.x) * size_t(size.y) * PixelBytes());
    if (!m_name || Device::losesContext)
        HoldPixels();
    m_patches.push_back({position, size, std::move(pixels)});
    m_packed.reset();
}

// For who paints on it or looks into it. What nobody painted is clear.
void Texture::HoldPixels() const
{
    if (!m_patches.empty())
        return;
    const size_t bytes = size_t(m_size.x) * size_t(m_size.y) * PixelBytes();
    std::vector<uint8_t> pixels;
    pixels.reserve(bytes);
    if (m_packed)
        UnpackPicture(*m_packed, [&](int, std::span<const uint8_t> rows) {
            pixels.insert(pixels.end(), rows.begin(), rows.end());
        });
    pixels.resize(bytes);
    m_patches.push_back({{0, 0}, m_size, std::move(pixels)});
}

uint8_t Texture::AlphaAt(glm::vec2 uv) const
{
    if (m_patches.empty() && !m_packed)
        return 255;
    HoldPixels();
    const glm::ivec2 at = glm::clamp(glm::ivec2(uv * glm::vec2(m_size)), glm::ivec2(0), m_size - 1);
    return m_patches[0].pixels[(size_t(at.y) * size_t(m_size.x) + size_t(at.x) + 1) * PixelBytes() - 1];
}

size_t Texture::HeldBytes() const
{
    size_t bytes = m_packed ? m_packed->size() : 0;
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
    const bool isNew = !m_name || m_context != Device::Context();
    if (isNew)
        Make();
    if (isNew || m_uploaded < m_patches.size())
        Upload();
    return m_name;
}

void Texture::Make()
{
    m_context = Device::Context();
    m_uploaded = 0;
    if (!m_packed)
        HoldPixels();
    glGenTextures(1, &m_name);
    glBindTexture(GL_TEXTURE_2D, m_name);
    const bool colored = m_form == Form::Color;
    // Pictures are baked at twice their size. One smaller step keeps them calm in small windows; with two, neighbours in
    // an atlas would mix.
    const int steps = colored && std::max(m_size.x, m_size.y) > 1 ? 2 : 1;
    glTexStorage2D(GL_TEXTURE_2D, steps, colored ? GL_RGBA8 : GL_R8, m_size.x, m_size.y);
    if (!colored) {
        for (const GLenum channel :
             {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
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
    const auto send = [&](glm::ivec2 position, glm::ivec2 size, const uint8_t* pixels) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, position.x, position.y, size.x, size.y, colored ? GL_RGBA : GL_RED,
                        GL_UNSIGNED_BYTE, pixels);
    };
    glBindTexture(GL_TEXTURE_2D, m_name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (m_packed && m_patches.empty())
        UnpackPicture(*m_packed, [&](int first, std::span<const uint8_t> rows) {
            send({0, first}, {m_size.x, int(rows.size() / PixelBytes()) / m_size.x}, rows.data());
        });
    for (; m_uploaded < m_patches.size(); ++m_uploaded) {
        const Patch& patch = m_patches[m_uploaded];
        send(patch.position, patch.size, patch.pixels.data());
    }
    if (colored)
        glGenerateMipmap(GL_TEXTURE_2D);
    if (!Device::losesContext) {
        m_packed.reset();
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
