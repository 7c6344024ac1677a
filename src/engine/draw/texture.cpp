#include "engine/draw/texture.h"

#include "engine/app/time.h"
#include "engine/asset/assets.h"
#include "engine/asset/packed_picture.h"
#include "engine/draw/device.h"

#include <epoxy/gl.h>
#include <glm/common.hpp>

#include <sstream>

namespace engine {

namespace {

// Those of bundles.
std::vector<Texture*>& Loaded()
{
    static auto& loaded = *new std::vector<Texture*>; // some textures end after everything else
    return loaded;
}

// Pictures are drawn for twice the size of a window like this one.
bool IsHalfEnough()
{
    constexpr int PIXELS = 1'200'000;
    const glm::ivec2 size = Device::Size();
    return size.x * size.y <= PIXELS;
}

} // namespace

std::unique_ptr<Texture> Texture::Load(std::string_view name, std::string text)
{
    glm::ivec2 size{0, 0};
    std::istringstream(text) >> size.x >> size.y;
    if (std::min(size.x, size.y) <= 0 || std::max(size.x, size.y) > LARGEST_PICTURE)
        return nullptr;
    auto texture = std::make_unique<Texture>(size, Form::Color);
    texture->m_asset = name;
    Loaded().push_back(texture.get());
    return texture;
}

Texture::Texture(glm::ivec2 size, Form form) : m_size(size), m_form(form) {}

Texture::~Texture()
{
    std::erase(Loaded(), this);
    Release();
}

void Texture::FreeUnseen(double seconds, size_t room)
{
    size_t taken = 0;
    for (const Texture* texture : Loaded())
        taken += texture->BytesToFree();
    if (taken <= room)
        return;
    std::ranges::sort(Loaded(), {}, &Texture::m_lastSeen);
    for (Texture* texture : Loaded()) {
        if (taken <= room || texture->m_lastSeen + seconds >= time::Now())
            return;
        if (const size_t bytes = texture->BytesToFree(); bytes > 0) {
            taken -= bytes;
            texture->Release();
        }
    }
}

size_t Texture::BytesToFree() const
{
    return m_name && !m_asset.empty() ? size_t(m_size.x) * size_t(m_size.y) * (m_isHalf ? 1 : 4) : 0;
}

void Texture::SetPixels(std::vector<uint8_t> pixels)
{
    pixels.resize(size_t(m_size.x) * size_t(m_size.y) * PixelBytes());
    m_patches.clear();
    m_patches.push_back({{0, 0}, m_size, std::move(pixels)});
    m_uploaded = 0;
    TakeOver();
}

void Texture::SetPixels(glm::ivec2 position, glm::ivec2 size, std::vector<uint8_t> pixels)
{
    pixels.resize(size_t(size.x) * size_t(size.y) * PixelBytes());
    if (!m_name || !m_asset.empty() || Device::losesContext)
        HoldPixels();
    m_patches.push_back({position, size, std::move(pixels)});
    TakeOver();
}

// It isn't the bundle's picture any more.
void Texture::TakeOver()
{
    if (!std::exchange(m_asset, {}).empty())
        Release();
}

// For who paints on it or looks into it. What nobody painted is clear.
void Texture::HoldPixels() const
{
    if (!m_patches.empty())
        return;
    const size_t bytes = size_t(m_size.x) * size_t(m_size.y) * PixelBytes();
    std::vector<uint8_t> pixels;
    pixels.reserve(bytes);
    if (!m_asset.empty())
        UnpackPicture(ReadPacked(false), [&](int, std::span<const uint8_t> rows) {
            pixels.insert(pixels.end(), rows.begin(), rows.end());
        });
    pixels.resize(bytes);
    m_patches.push_back({{0, 0}, m_size, std::move(pixels)});
}

// Not every picture has a half.
std::string Texture::ReadPacked(bool half) const
{
    auto packed = half ? Assets::Read("Half", m_asset) : std::nullopt;
    if (!packed)
        packed = Assets::Read("Pixels", m_asset);
    return packed.value_or("");
}

uint8_t Texture::AlphaAt(glm::vec2 uv) const
{
    if (m_patches.empty() && m_asset.empty())
        return 255;
    HoldPixels();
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
    m_lastSeen = time::Now();
    const bool isHere = m_name && m_context == Device::Context();
    if (!m_asset.empty()) {
        if (!isHere || m_isHalf != IsHalfEnough())
            UploadAsset();
    } else if (!isHere || m_uploaded < m_patches.size()) {
        if (!isHere) {
            HoldPixels();
            Make(m_size, m_form == Form::Color && std::max(m_size.x, m_size.y) > 1 ? 2 : 1);
        }
        UploadPatches();
    }
    return m_name;
}

void Texture::Make(glm::ivec2 size, int steps)
{
    Release();
    m_context = Device::Context();
    m_uploaded = 0;
    glGenTextures(1, &m_name);
    glBindTexture(GL_TEXTURE_2D, m_name);
    const bool colored = m_form == Form::Color;
    glTexStorage2D(GL_TEXTURE_2D, steps, colored ? GL_RGBA8 : GL_R8, size.x, size.y);
    if (!colored) {
        for (const GLenum channel :
             {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, steps > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    SetWrap();
}

void Texture::Release()
{
    if (m_name && m_context == Device::Context())
        glDeleteTextures(1, &m_name);
    m_name = 0;
}

void Texture::Send(glm::ivec2 position, glm::ivec2 size, const uint8_t* pixels) const
{
    glTexSubImage2D(GL_TEXTURE_2D, 0, position.x, position.y, size.x, size.y, m_form == Form::Color ? GL_RGBA : GL_RED,
                    GL_UNSIGNED_BYTE, pixels);
}

void Texture::UploadAsset()
{
    m_isHalf = IsHalfEnough();
    const std::string packed = ReadPacked(m_isHalf);
    const glm::ivec2 size = SizeOfPacked(packed);
    // Pictures are baked at twice their size. One smaller step keeps them calm in small windows; with two, neighbours in an
    // atlas would mix.
    const bool isWhole = size == m_size;
    Make(glm::max(size, 1), isWhole && std::max(size.x, size.y) > 1 ? 2 : 1);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    UnpackPicture(packed, [&](int first, std::span<const uint8_t> rows) {
        Send({0, first}, {size.x, int(rows.size() / PixelBytes()) / size.x}, rows.data());
    });
    if (isWhole)
        glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::UploadPatches()
{
    glBindTexture(GL_TEXTURE_2D, m_name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (; m_uploaded < m_patches.size(); ++m_uploaded) {
        const Patch& patch = m_patches[m_uploaded];
        Send(patch.position, patch.size, patch.pixels.data());
    }
    if (m_form == Form::Color)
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
