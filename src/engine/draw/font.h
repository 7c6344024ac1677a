#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/texture.h"

#include <glm/vec2.hpp>

#include <array>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

// Letters, drawn into a texture as they are needed, at the very size at which they appear. Sizes and widths are told in
// units and don't depend on the screen.
//
// A packed font has only the letters of the game's own texts. What players type, and whatever else it lacks, comes from one
// file that has everything.
class Font : public Tracked {
public:
    static std::unique_ptr<Font> Open(const std::filesystem::path& everything);
    static std::unique_ptr<Font> Load(std::string_view name, std::string bytes);
    ~Font() override;

    // The app's one font; none until it was set.
    static Font* Default();
    static void SetDefault(Font* font);

    struct Letter {
        uint32_t glyph;   // of the font, in all of its files
        uint32_t begin;   // the byte of the text that it stands for
        glm::vec2 offset; // in parts of the font's size, like the next
        float advance;
    };
    // Turns text without line breaks into letters. The widths are those of size 1.
    std::vector<Letter> Shape(std::string_view text, bool isTyped = false);

    float Ascent() const { return m_ascent; }     // of size 1
    float LineHeight() const { return m_height; } // of size 1

    // The picture of a letter for a size in pixels, with an outline of that many pixels around it.
    struct Picture {
        glm::vec2 min{0, 0}; // from the pen, in pixels
        glm::vec2 size{0, 0};
        Box uv;
    };
    const Picture& PictureOf(uint32_t glyph, int pixels, int outline);
    // Draws one that may be needed soon, and counts it. False when there are none left to be drawn now.
    bool DrawAhead(uint32_t glyph, int pixels, int outline, int& left);
    // Where the picture that was asked for last stands. Another edition begins when it is full: then all pictures are new,
    // and those of the edition before can still be drawn until the frame ends.
    Texture& Letters() { return *m_textures[size_t(m_edition) % 2]; }
    int Edition() const { return m_edition; }
    size_t PictureCount() const { return m_pictures.size(); }

private:
    struct Library;
    struct Face;
    struct Key {
        uint32_t glyph;
        uint16_t pixels;
        uint16_t outline;
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        size_t operator()(const Key& key) const
        {
            return (size_t(key.glyph) << 32 | size_t(key.pixels) << 16 | key.outline) * 0x9E3779B97F4A7C15;
        }
    };

    explicit Font(std::unique_ptr<Library> library);
    void Shape(std::string_view text, uint32_t begin, size_t face, std::vector<Letter>& letters);
    Picture Draw(const Key& key);
    glm::ivec2 Place(glm::ivec2 size);
    void BeginEdition();

    std::unique_ptr<Library> m_library;
    std::array<std::unique_ptr<Texture>, 2> m_textures;
    int m_edition = 0;
    std::unordered_map<Key, Picture, KeyHash> m_pictures;
    glm::ivec2 m_next{1, 1}; // where the next letter goes, row by row
    int m_rowHeight = 0;
    float m_ascent = 1;
    float m_height = 1;
};

} // namespace engine
