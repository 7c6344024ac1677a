#pragma once

#include "engine/object/tracked.h"

#include <glm/vec2.hpp>

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A picture in the graphics memory. It goes there when it is drawn, so that everything else works without a screen. One of a
// bundle is read again whenever that is needed, and so leaves when others need its room. Of what was painted no copy stays
// here, unless the device can lose its own.
class Texture : public Tracked {
public:
    enum class Form { Color, Coverage }; // four bytes a pixel; or one that says how much of a white pixel is there

    // Its text is "width height". The pixels lie beside it, see AddPicture; in a small window those of half the size do.
    static std::unique_ptr<Texture> Load(std::string_view name, std::string text);
    Texture(glm::ivec2 size, Form form);
    ~Texture() override;

    glm::ivec2 Size() const { return m_size; }
    // All pixels, or those of a rectangle; row 0 is at the bottom, and colours are multiplied by their alpha. Missing ones
    // are clear.
    void SetPixels(std::vector<uint8_t> pixels);
    void SetPixels(glm::ivec2 position, glm::ivec2 size, std::vector<uint8_t> pixels);

    // Whether it goes on beyond its edges. For pictures that fill their texture alone.
    void SetRepeats(bool repeats);

    // Whether one picture has it for itself. Such pictures are large.
    bool HoldsOnePicture() const { return m_holdsOnePicture; }

    // For the batch: uploads what changed and gives the name that the graphics library knows.
    uint32_t Use();
    // How much of the picture is there at these coordinates, 0 to 255. Only while the graphics memory hasn't taken it.
    uint8_t AlphaAt(glm::vec2 uv) const;
    // What it holds here, of what is or will be in the graphics memory.
    size_t HeldBytes() const;
    bool IsInGraphicsMemory() const { return m_name != 0; }

    // Those of bundles that weren't drawn for so long leave the graphics memory as soon as together they take more than so many
    // bytes of it, whoever was seen longest ago first.
    static void FreeUnseen(double seconds, size_t room);

    // What plain colours are drawn with. A batch always has room for it.
    static Texture& White();

private:
    friend class Sprite;
    struct Patch {
        glm::ivec2 position;
        glm::ivec2 size;
        std::vector<uint8_t> pixels;
    };

    size_t PixelBytes() const { return m_form == Form::Color ? 4 : 1; }
    std::string ReadPacked(bool half) const;
    void HoldPixels() const;
    void TakeOver();
    void Make(glm::ivec2 size, int steps);
    void Send(glm::ivec2 position, glm::ivec2 size, const uint8_t* pixels) const;
    void SetWrap() const;
    void Release();
    size_t BytesToFree() const; // of the graphics memory; none of what couldn't be read again
    void UploadAsset();
    void UploadPatches();

    glm::ivec2 m_size;
    Form m_form;
    bool m_repeats = false;
    bool m_holdsOnePicture = false;
    uint32_t m_name = 0;
    int m_context = 0;                    // of the device, where the name means something
    double m_lastSeen = 0;                // by the engine's clock
    bool m_isHalf = false;                // in the graphics memory
    std::string m_asset;                  // of its bundle, until it is painted on
    mutable std::vector<Patch> m_patches; // in the order in which they were painted
    size_t m_uploaded = 0;                // how many of them the graphics memory has
};

// A part of a texture with a size, a pivot, and the borders that stay in shape when it is stretched.
class Sprite : public Tracked {
public:
    // "texture x y width height  width height  pivot pivot  left bottom right top": the place in pixels from the top of the
    // picture, then the size and borders at 1x.
    static std::unique_ptr<Sprite> Load(std::string_view name, std::string text);
    Sprite(Ref<Texture> texture, glm::vec2 size);

    Texture* GetTexture() const { return m_texture.Get(); }
    glm::vec2 Size() const { return m_size; }
    glm::vec2 Pivot() const { return m_pivot; }
    const std::array<float, 4>& Border() const { return m_border; } // left, bottom, right, top
    bool HasBorder() const { return m_border != std::array<float, 4>{}; }

    // Texture coordinates of its corners, 0 to 1 from the left bottom.
    glm::vec2 UvMin() const { return m_uvMin; }
    glm::vec2 UvMax() const { return m_uvMax; }

private:
    Ref<Texture> m_texture;
    glm::vec2 m_size;
    glm::vec2 m_pivot{0.5f, 0.5f};
    std::array<float, 4> m_border{};
    glm::vec2 m_uvMin{0, 0};
    glm::vec2 m_uvMax{1, 1};
};

} // namespace engine
