#pragma once

#include "engine/draw/font.h"

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text laid out in lines: where each letter stands, and in what colour. Its owner keeps it; drawn again as it was, it
// costs next to nothing. Words wrap at spaces and between Chinese characters. <color=#RRGGBB>…</color> colours, also
// nested; any other "<" shows as typed. Everything is in units, from the left top corner, y up.
class TextLayout {
public:
    struct Style {
        float size = 24;
        float lineSpacing = 1;
        float width = std::numeric_limits<float>::infinity(); // where lines wrap
        bool tags = true;                                     // what players type has none, and letters of its own
        bool operator==(const Style&) const = default;
    };

    TextLayout() = default;
    TextLayout(Font& font, std::string_view text, const Style& style);
    bool IsOf(const Font* font) const { return m_font == font; }

    // Of the widest line, and of all lines.
    glm::vec2 Size() const { return m_size; }
    // Characters that show, without tags.
    int Characters() const { return m_characters; }

    // Where a caret before this character stands: its left bottom end. And the character nearest to a point.
    glm::vec2 CaretAt(int character) const;
    int CharacterAt(glm::vec2 point) const;

    struct Look {
        Color color;
        Color outline = Color::Clear;
        float outlineWidth = 0;
        glm::vec2 align{0, 1};                            // of each line and of all lines in the box, 0 to 1
        int characters = std::numeric_limits<int>::max(); // how many are shown
        bool operator==(const Look&) const = default;
        int OutlinePixels(float scale) const;
    };
    // `place` leads to pixels; the letters are drawn at the size that they have there. While that changes they are borrowed
    // from a few sizes, since a letter is costly to draw.
    void Draw(Batch& batch, const Matrix& place, const Box& box, const Look& look) const;
    // Draws the letters that this will need at so many pixels a unit, but not more new ones than are left. Answers whether
    // all are there.
    bool DrawAhead(float scale, const Look& look, int& left) const;

private:
    struct Letter {
        uint32_t glyph;
        int character;
        float x; // in its line
        glm::vec2 offset;
        float advance;
        std::optional<Color> color; // of a tag
        bool isSpace;
        bool breaksBefore; // a line may begin with it
    };
    struct Line {
        size_t begin; // of its letters
        size_t end;
        float width = 0;
        int firstCharacter = 0;
    };

    // What its drawn letters depend on. While it only moves or fades they stay.
    struct Drawing {
        Matrix place; // to pixels from where it stands, or none while it grows
        Box box;
        Look look;
        int edition = 0; // of the font
        int pixels = 0;  // size of the letters' pictures
        float unit = 0;  // what one of their pixels measures
        bool rests = true;
        bool operator==(const Drawing&) const = default;
    };

    // Another texture begins in the middle of a text when one is full.
    struct Drawn {
        Texture* letters;
        std::vector<Batch::Vertex> corners{};
    };

    void DrawLetters(const Drawing& drawing, int outline, std::optional<Color> only) const;
    // Up to this byte of the text, in this colour of a tag.
    using Colors = std::vector<std::pair<size_t, std::optional<Color>>>;
    void AddParagraph(std::string_view text, size_t begin, const Colors& colors, const Style& style);
    void WrapEvenly(size_t begin, int firstCharacter, const Style& style);
    void Wrap(size_t begin, int firstCharacter, float width);
    void AddLine(size_t begin, size_t end, int firstCharacter);
    size_t LineOf(int character) const;

    Ref<Font> m_font;
    float m_fontSize = 0;
    float m_lineHeight = 0;
    glm::vec2 m_size{0, 0};
    int m_characters = 0;
    std::vector<Letter> m_letters;
    std::vector<Line> m_lines;
    mutable float m_lastScale = 0;
    mutable Drawing m_lastDrawing;
    mutable std::vector<Drawn> m_drawn;
};

// Of UTF-8: whether this byte begins a character or goes on with one.
constexpr bool BeginsCharacter(char byte)
{
    return (byte & 0xC0) != 0x80;
}
// The text without its colour tags.
std::string WithoutTags(std::string_view text);
// What a reader sees of it: neither bytes nor tags.
int CountCharacters(std::string_view text);

} // namespace engine
