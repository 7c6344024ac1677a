#include "engine/draw/text_layout.h"

#include <glm/common.hpp>
#include <unicode/ubrk.h>

#include <bit>

namespace engine {

namespace {

constexpr std::string_view TAG_END = "</color>";

// The colour and the length of a tag that begins here, if one does.
std::optional<std::pair<Color, size_t>> ReadTag(std::string_view text)
{
    constexpr std::string_view begin = "<color=";
    const size_t end = text.find('>');
    Color color;
    if (!text.starts_with(begin) || end == std::string_view::npos ||
        !ReadValue(text.substr(begin.size(), end - begin.size()), color))
        return std::nullopt;
    return std::pair(color, end + 1);
}

// Calls the function with each piece of text between tags and the colour that holds there.
template <class Function>
void ForEachPiece(std::string_view text, Function function)
{
    std::vector<Color> colors;
    size_t begin = 0;
    const auto tell = [&](size_t end) {
        if (end > begin)
            function(text.substr(begin, end - begin), colors.empty() ? std::nullopt : std::optional(colors.back()));
    };
    for (size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at)) {
        if (const auto tag = ReadTag(text.substr(at))) {
            tell(at);
            colors.push_back(tag->first);
            begin = at += tag->second;
        } else if (text.substr(at).starts_with(TAG_END) && !colors.empty()) {
            tell(at);
            colors.pop_back();
            begin = at += TAG_END.size();
        } else {
            ++at;
        }
    }
    tell(text.size());
}

uint32_t CodeAt(std::string_view text, size_t at)
{
    const auto byte = [&](size_t i) { return at + i < text.size() ? uint32_t(uint8_t(text[at + i])) : 0; };
    const uint32_t lead = byte(0);
    if (lead < 0xC0)
        return lead;
    if (lead < 0xE0)
        return (lead & 0x1F) << 6 | (byte(1) & 0x3F);
    if (lead < 0xF0)
        return (lead & 0x0F) << 12 | (byte(1) & 0x3F) << 6 | (byte(2) & 0x3F);
    return (lead & 0x07) << 18 | (byte(1) & 0x3F) << 12 | (byte(2) & 0x3F) << 6 | (byte(3) & 0x3F);
}

bool IsChinese(uint32_t code)
{
    return code >= 0x2E80 && !(code >= 0xFE00 && code < 0xFF00);
}

// Between these two a line may end.
bool MayBreak(uint32_t before, uint32_t code)
{
    static constexpr std::u32string_view closing = U"、。〉》」』】〕！），．：；？］｝”’…—·,.!?:;)]}%";
    static constexpr std::u32string_view opening = U"〈《「『【〔（［｛“‘([{";
    if (before == ' ')
        return true;
    return (IsChinese(before) || IsChinese(code)) && closing.find(char32_t(code)) == closing.npos &&
           opening.find(char32_t(before)) == opening.npos;
}

// Where its words begin, Chinese ones too, which nothing parts. A dictionary knows them.
class Words {
public:
    explicit Words(std::string_view text)
    {
        UErrorCode error = U_ZERO_ERROR;
        m_text = utext_openUTF8(m_text, text.data(), int64_t(text.size()), &error);
        static UBreakIterator* s_words = ubrk_open(UBRK_WORD, "zh", nullptr, 0, &error); // costly to open
        ubrk_setUText(s_words, m_text, &error);
        m_words = U_SUCCESS(error) ? s_words : nullptr;
    }
    ~Words() { utext_close(m_text); }
    Words(const Words&) = delete;
    Words& operator=(const Words&) = delete;

    bool BeginsAt(size_t place) const { return !m_words || ubrk_isBoundary(m_words, int32_t(place)); }

private:
    UText* m_text = nullptr;
    UBreakIterator* m_words = nullptr;
};

bool IsPause(uint32_t code)
{
    return std::u32string_view(U"，。！？；：").find(char32_t(code)) != std::u32string_view::npos;
}

} // namespace

TextLayout::TextLayout(Font& font, std::string_view text, const Style& style)
    : m_font(font), m_fontSize(style.size), m_lineHeight(font.LineHeight() * style.size * style.lineSpacing)
{
    std::string plain;
    Colors colors;
    const auto add = [&](std::string_view piece, std::optional<Color> color) {
        plain += piece;
        colors.emplace_back(plain.size(), color);
    };
    if (style.tags)
        ForEachPiece(text, add);
    else
        add(text, std::nullopt);

    // Fonts have no letters for tabs and the like.
    std::replace_if(
        plain.begin(), plain.end(), [](char c) { return c >= 0 && c < ' ' && c != '\n'; }, ' ');

    for (size_t begin = 0; begin <= plain.size();) {
        const size_t end = std::min(plain.find('\n', begin), plain.size());
        AddParagraph(std::string_view(plain).substr(begin, end - begin), begin, colors, style);
        begin = end + 1;
        m_characters += end < plain.size(); // the line break counts as one
    }
    for (const Line& line : m_lines)
        m_size.x = std::max(m_size.x, line.width);
    m_size.y = float(m_lines.size()) * m_lineHeight;
}

void TextLayout::AddParagraph(std::string_view text, size_t begin, const Colors& colors, const Style& style)
{
    const size_t firstLetter = m_letters.size();
    const int firstCharacter = m_characters;
    size_t counted = 0;
    uint32_t before = ' ';
    bool pauses = false;
    std::vector<size_t> afterPauses; // letters with which a line begins well
    struct Break {
        size_t letter, place;
    };
    std::vector<Break> withinWords; // and badly: at first all that no space precedes
    for (const Font::Letter& shaped : m_font->Shape(text, !style.tags)) {
        for (; counted < shaped.begin; ++counted)
            m_characters += BeginsCharacter(text[counted]);
        const uint32_t code = CodeAt(text, shaped.begin);
        const auto color = std::find_if(colors.begin(), colors.end(),
                                        [&](const auto& one) { return one.first > begin + shaped.begin; });
        m_letters.push_back({shaped.glyph, m_characters, 0, shaped.offset * style.size, shaped.advance * style.size,
                             color->second, code == ' ', MayBreak(before, code)});
        const bool breaks = m_letters.back().breaksBefore;
        if (breaks && before != ' ' && code != ' ')
            withinWords.push_back({m_letters.size() - 1, shaped.begin});
        if (pauses && breaks)
            afterPauses.push_back(m_letters.size() - 1);
        pauses = IsPause(code) || (pauses && !breaks); // a closing quote belongs to it
        before = code;
    }
    for (; counted < text.size(); ++counted)
        m_characters += BeginsCharacter(text[counted]);
    const size_t firstLine = m_lines.size();
    WrapEvenly(firstLetter, firstCharacter, style);
    const auto mayCutWord = [&](const Line& line) {
        return std::ranges::binary_search(withinWords, line.begin, {}, &Break::letter);
    };
    if (const size_t lines = m_lines.size() - firstLine;
        style.tags && std::any_of(m_lines.begin() + long(firstLine), m_lines.end(), mayCutWord)) {
        const Words words(text);
        std::erase_if(withinWords, [&](const Break& one) { return words.BeginsAt(one.place); });
        const auto wrap = [&](bool cutsWords) {
            for (const Break& one : withinWords)
                m_letters[one.letter].breaksBefore = cutsWords;
            m_lines.resize(firstLine);
            WrapEvenly(firstLetter, firstCharacter, style);
        };
        if (!withinWords.empty())
            wrap(false);
        if (m_lines.size() - firstLine > lines) // whole words aren't worth another line
            wrap(true);
    }
    if (!style.tags || m_lines.size() - firstLine != 2)
        return;

    // Two lines of Chinese part at the pause nearest to the middle, rather than within a word, if neither gets too long.
    constexpr float MOST = 0.75f; // of the text
    const Line first = m_lines[firstLine];
    const float all = first.width + m_lines.back().width;
    float longest = std::min(style.width, all * MOST);
    size_t second = 0;
    for (const size_t pause : afterPauses) {
        const float x = m_letters[pause].x + (pause < first.end ? 0 : first.width);
        if (const float longer = std::max(x, all - x); longer <= longest) {
            longest = longer;
            second = pause;
        }
    }
    if (second > 0) {
        m_lines.resize(firstLine);
        AddLine(firstLetter, second, firstCharacter);
        AddLine(second, m_letters.size(), m_letters[second].character);
    }
}

// A last line of a letter or two looks forgotten. The lines above give it some of theirs, unless that costs a line. Not while
// somebody types.
void TextLayout::WrapEvenly(size_t begin, int firstCharacter, const Style& style)
{
    constexpr float FORGOTTEN = 2.5f, GIVEN = 2, LEAST = 8; // letters
    const size_t firstLine = m_lines.size();
    Wrap(begin, firstCharacter, style.width);
    const size_t lines = m_lines.size() - firstLine;
    if (!style.tags || lines <= 1 || m_lines.back().width >= FORGOTTEN * style.size ||
        style.width <= LEAST * style.size)
        return;
    for (const float width : {style.width - GIVEN * style.size, style.width}) {
        m_lines.erase(m_lines.begin() + std::ptrdiff_t(firstLine), m_lines.end());
        Wrap(begin, firstCharacter, width);
        if (m_lines.size() - firstLine == lines)
            break;
    }
}

// Cuts the last letters into lines: where words begin, or anywhere in a word that is wider than a line.
void TextLayout::Wrap(size_t begin, int firstCharacter, float width)
{
    float x = 0;
    size_t lastBreak = begin;
    for (size_t i = begin; i < m_letters.size(); ++i) {
        if (m_letters[i].breaksBefore && !m_letters[i].isSpace)
            lastBreak = i;
        if (x + m_letters[i].advance > width + 0.01f && i > begin && !m_letters[i].isSpace) {
            const size_t end = lastBreak > begin ? lastBreak : i;
            AddLine(begin, end, firstCharacter);
            begin = lastBreak = end;
            firstCharacter = m_letters[end].character;
            x = 0;
            for (size_t moved = end; moved < i; ++moved)
                x += m_letters[moved].advance;
        }
        x += m_letters[i].advance;
    }
    AddLine(begin, m_letters.size(), firstCharacter);
}

// Spaces at its end don't count for its width.
void TextLayout::AddLine(size_t begin, size_t end, int firstCharacter)
{
    Line line{begin, end, 0, firstCharacter};
    float x = 0;
    for (size_t i = begin; i < end; ++i) {
        m_letters[i].x = x;
        x += m_letters[i].advance;
        if (!m_letters[i].isSpace)
            line.width = x;
    }
    m_lines.push_back(line);
}

size_t TextLayout::LineOf(int character) const
{
    size_t line = 0;
    while (line + 1 < m_lines.size() && m_lines[line + 1].firstCharacter <= character)
        ++line;
    return line;
}

glm::vec2 TextLayout::CaretAt(int character) const
{
    if (m_lines.empty())
        return {0, 0};
    const size_t number = LineOf(character);
    const Line& line = m_lines[number];
    float x = 0;
    for (size_t i = line.begin; i < line.end && m_letters[i].character < character; ++i)
        x = m_letters[i].x + m_letters[i].advance;
    return {x, -float(number + 1) * m_lineHeight};
}

int TextLayout::CharacterAt(glm::vec2 point) const
{
    if (m_lines.empty())
        return 0;
    const int number = std::clamp(int(-point.y / m_lineHeight), 0, int(m_lines.size()) - 1);
    const Line& line = m_lines[size_t(number)];
    for (size_t i = line.begin; i < line.end; ++i) {
        if (point.x < m_letters[i].x + m_letters[i].advance / 2)
            return m_letters[i].character;
    }
    return number + 1 < int(m_lines.size()) ? m_lines[size_t(number) + 1].firstCharacter - 1 : m_characters;
}

int TextLayout::Look::OutlinePixels(float scale) const
{
    return outline.a > 0 ? int(std::ceil(outlineWidth * scale)) : 0;
}

bool TextLayout::DrawAhead(float scale, const Look& look, int& left) const
{
    const int pixels = int(std::lround(m_fontSize * scale));
    if (!m_font || pixels <= 0)
        return true;
    return std::all_of(m_letters.begin(), m_letters.end(), [&](const Letter& letter) {
        return m_font->DrawAhead(letter.glyph, pixels, look.OutlinePixels(scale), left) &&
               m_font->DrawAhead(letter.glyph, pixels, 0, left);
    });
}

void TextLayout::Draw(Batch& batch, const Matrix& place, const Box& box, const Look& look) const
{
    const float scale = std::sqrt(std::abs(place.Area())); // pixels of a unit
    const int ownSize = int(std::lround(m_fontSize * scale));
    if (!m_font || m_letters.empty() || ownSize <= 0)
        return;
    const bool rests = m_lastScale == 0 || std::abs(scale - m_lastScale) < scale * 0.001f;
    m_lastScale = scale;
    const int pixels = rests ? ownSize : int(std::bit_ceil(unsigned(ownSize)));
    const float unit = rests ? 1 / scale : m_fontSize / float(pixels);
    Look opaque = look;
    opaque.color.a = 1;
    const Drawing drawing{
        rests ? Matrix{place.x, place.y, {0, 0}} : Matrix(), box, opaque, m_font->Edition(), pixels, unit, rests};
    if (drawing != m_lastDrawing) {
        m_drawn.clear();
        if (const int outline = look.OutlinePixels(1 / unit))
            DrawLetters(drawing, outline, look.outline);
        DrawLetters(drawing, 0, std::nullopt);
        m_lastDrawing = drawing;
    }
    const bool isUpright = place.x.y == 0; // then letters stand on whole pixels, or they blur
    const Matrix moved{{1, 0}, {0, 1}, isUpright ? glm::round(place.origin) : place.origin};
    for (const Drawn& drawn : m_drawn)
        batch.Quads(*drawn.letters, drawn.corners, rests ? moved : place, look.color.a);
}

void TextLayout::DrawLetters(const Drawing& drawing, int outline, std::optional<Color> only) const
{
    const auto& [place, box, look, edition, pixels, unit, rests] = drawing;
    Font& font = *m_font;
    const glm::vec2 room = box.max - box.min;
    const float top = box.max.y - (room.y - m_size.y) * (1 - look.align.y);
    float baseline = top - font.Ascent() * m_fontSize - (m_lineHeight - font.LineHeight() * m_fontSize) / 2;
    for (const Line& line : m_lines) {
        const float left = box.min.x + (room.x - line.width) * look.align.x;
        for (size_t i = line.begin; i < line.end && m_letters[i].character < look.characters; ++i) {
            const Letter& letter = m_letters[i];
            const Font::Picture& picture = font.PictureOf(letter.glyph, pixels, outline);
            if (picture.size.x <= 0)
                continue;
            Matrix pen{place.x * unit, place.y * unit,
                       place.Point(glm::vec2(left + letter.x, baseline) + letter.offset)};
            if (rests && place.x.y == 0)
                pen.origin = glm::round(pen.origin);
            const Color color = only ? *only : letter.color.value_or(look.color);
            const auto corners = Batch::Corners(pen, {picture.min, picture.min + picture.size}, picture.uv, color);
            if (m_drawn.empty() || m_drawn.back().letters != &font.Letters())
                m_drawn.push_back({&font.Letters()});
            m_drawn.back().corners.insert(m_drawn.back().corners.end(), corners.begin(), corners.end());
        }
        baseline -= m_lineHeight;
    }
}

std::string WithoutTags(std::string_view text)
{
    std::string plain;
    ForEachPiece(text, [&](std::string_view piece, std::optional<Color>) { plain += piece; });
    return plain;
}

int CountCharacters(std::string_view text)
{
    const std::string plain = WithoutTags(text);
    return int(std::count_if(plain.begin(), plain.end(), BeginsCharacter));
}

} // namespace engine
