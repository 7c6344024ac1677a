/*
 * Turns UTF-8 text into placed glyphs with HarfBuzz, and draws glyphs with FreeType into a texture
 * when they are first asked for. Shape() gives numbers that tell both the file and the glyph;
 * PictureOf() looks such a number up in the cache, or has Draw() make the picture in a spot that
 * Place() finds. When the texture is full, BeginEdition() turns to the other of two textures and
 * empties the cache. The calls share the buffer, the faces and the cache.
 */
#include "engine/draw/font.h"

#include "engine/app/log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb.h>

namespace engine {

namespace {

constexpr const char* EVERYTHING = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int SIDE = 2048;  // of the texture that holds the letters
constexpr int UNITS = 4096; // in which letters are measured, for the font's size

// Glyph 5 of file 1 is 0x10005; the lower 16 bits give the 5 back.
constexpr int FACE_AT = 16; // a glyph's number has the place of its file above this bit

Font* s_default = nullptr;

// Each takes three bytes.
constexpr std::string_view CLOSING = "、。，．！？：；”’）】》〉」』〕］｝";
constexpr std::string_view OPENING = "“‘（【《〈「『〔［｛";

// A letter a character: text is shown and marked character by character. And a wide mark that closes takes half its room
// before another one, or there would be a hole between the two.
void ListFeatures(std::string_view text, std::vector<hb_feature_t>& features)
{
    const auto isOneOf = [&](std::string_view marks, size_t at) {
        const size_t found = marks.find(text.substr(at, 3));
        // A match has to begin at a whole mark. Otherwise the last bytes of one mark and the first
        // of the next could pass for a character.
        return found != marks.npos && found % 3 == 0;
    };
    // 0 to unsigned(-1) is the whole text. assign() also drops what the text before has left in
    // the list.
    features.assign({{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)}});
    // The marks above all begin with one of these three bytes, which never occur inside a UTF-8
    // character, so other text is skipped quickly. Six bytes must remain, for a mark and its
    // neighbour.
    for (size_t at = text.find_first_of("\xE2\xE3\xEF"); at != text.npos && at + 6 <= text.size();
         at = text.find_first_of("\xE2\xE3\xEF", at + 3)) {
        if (isOneOf(CLOSING, at) && (isOneOf(CLOSING, at + 3) || isOneOf(OPENING, at + 3)))
            features.push_back({HB_TAG('h', 'a', 'l', 't'), 1, unsigned(at), unsigned(at + 3)});
    }
}

} // namespace

// One font file, opened twice: FreeType draws from it, HarfBuzz shapes with it. Neither copies
// `bytes`, so these must live as long as both handles; the destructor releases the handles before
// the members go.
struct Font::Face {
    std::string bytes; // of a packed one
    FT_Face drawer = nullptr;
    hb_font_t* shaper = nullptr;

    Face() = default;
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;
    ~Face()
    {
        hb_font_destroy(shaper);
        FT_Done_Face(drawer);
    }
    // The font has what it needs of the blob.
    void ShapeWith(hb_blob_t* blob)
    {
        hb_face_t* face = hb_face_create(blob, 0);
        shaper = hb_font_create(face);
        // Widths then come in 4096ths of the font's size: an advance of 2048 is half of it.
        hb_font_set_scale(shaper, UNITS, UNITS);
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }
};

struct Font::Library {
    FT_Library library = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();
    std::vector<hb_feature_t> features;
    std::vector<std::unique_ptr<Face>> faces; // the last one has everything

    Library() { FT_Init_FreeType(&library); }
    ~Library()
    {
        // The faces must go first. FT_Done_FreeType() frees the faces that are still open, and
        // their destructors would then free them again.
        faces.clear();
        hb_buffer_destroy(buffer);
        FT_Done_FreeType(library);
    }

    bool Open(const std::filesystem::path& file)
    {
        auto face = std::make_unique<Face>();
        if (FT_New_Face(library, file.c_str(), 0, &face->drawer) != 0) {
            log::Error("the font {} can't be read", file.string());
            return false;
        }
        face->ShapeWith(hb_blob_create_from_file(file.c_str()));
        faces.push_back(std::move(face));
        return true;
    }
    bool Read(std::string bytes)
    {
        auto face = std::make_unique<Face>();
        // The bytes must lie in their final place before anything points at them, for a short
        // string may keep its characters within itself. The face is on the heap, so moving its
        // pointer into the list later doesn't move them.
        face->bytes = std::move(bytes);
        const std::string& all = face->bytes;
        const auto* begin = reinterpret_cast<const FT_Byte*>(all.data());
        if (FT_New_Memory_Face(library, begin, FT_Long(all.size()), 0, &face->drawer) != 0)
            return false;
        face->ShapeWith(hb_blob_create(all.data(), unsigned(all.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr));
        faces.push_back(std::move(face));
        return true;
    }
};

std::unique_ptr<Font> Font::Open(const std::filesystem::path& everything)
{
    auto library = std::make_unique<Library>();
    return library->Open(everything) ? std::unique_ptr<Font>(new Font(std::move(library))) : nullptr;
}

std::unique_ptr<Font> Font::Load(std::string_view, std::string bytes)
{
    auto library = std::make_unique<Library>();
    // The order counts: Shape() falls back from the first file to the next, and the constructor
    // takes the height of lines from the last.
    const bool isRead = library->Read(std::move(bytes)) && library->Open(EVERYTHING);
    return isRead ? std::unique_ptr<Font>(new Font(std::move(library))) : nullptr;
}

// Lines are as high in every language.
Font::Font(std::unique_ptr<Library> library) : m_library(std::move(library))
{
    const FT_Face face = m_library->faces.back()->drawer;
    m_ascent = float(face->ascender) / float(face->units_per_EM);
    m_height = float(face->height) / float(face->units_per_EM);
    // Makes edition 1 and its texture, so that Letters() has something to return from the start.
    BeginEdition();
}

Font::~Font()
{
    // The default isn't owned here, so a font that goes must not leave its address behind.
    if (s_default == this)
        s_default = nullptr;
}

Font* Font::Default()
{
    return s_default;
}

void Font::SetDefault(Font* font)
{
    s_default = font;
}

std::vector<Font::Letter> Font::Shape(std::string_view text, bool isTyped)
{
    std::vector<Letter> letters;
    // Typed text starts at the last file, and so doesn't mix letters of two files.
    Shape(text, 0, isTyped ? m_library->faces.size() - 1 : 0, letters);
    return letters;
}

// What this file lacks is taken from the next.
void Font::Shape(std::string_view text, uint32_t begin, size_t face, std::vector<Letter>& letters)
{
    hb_buffer_t* buffer = m_library->buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    // Guessing may choose right to left by the script. The clusters would then fall instead of
    // rise, and the lengths of missing runs below count on rising ones.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    ListFeatures(text, m_library->features);
    hb_shape(m_library->faces[face]->shaper, buffer, m_library->features.data(), unsigned(m_library->features.size()));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    const std::vector<hb_glyph_info_t> shaped(infos, infos + count); // the buffer is used again below
    const std::vector<hb_glyph_position_t> placed(places, places + count);
    const bool hasNext = face + 1 < m_library->faces.size();
    letters.reserve(letters.size() + count);
    for (unsigned i = 0; i < count; ++i) {
        // Glyph 0 stands for a character that the file lacks. Neighbours that are missing go to
        // the next file in one piece; in the last file glyph 0 is kept, as there is nowhere else
        // to look.
        if (hasNext && shaped[i].codepoint == 0) {
            const unsigned missing = i;
            while (i + 1 < count && shaped[i + 1].codepoint == 0)
                ++i;
            // If the clusters are 0, 1, 2, 5, 8 and the glyphs at 2 and 5 are missing, bytes 2 to
            // 8 are shaped again, with 2 added to `begin` so that the letters still point into the
            // whole text.
            const size_t end = i + 1 < count ? shaped[i + 1].cluster : text.size();
            const uint32_t from = shaped[missing].cluster;
            Shape(text.substr(from, end - from), begin + from, face + 1, letters);
            continue;
        }
        letters.push_back({shaped[i].codepoint | uint32_t(face) << FACE_AT, begin + shaped[i].cluster,
                           glm::vec2(placed[i].x_offset, placed[i].y_offset) / float(UNITS),
                           float(placed[i].x_advance) / UNITS});
    }
}

const Font::Picture& Font::PictureOf(uint32_t glyph, int pixels, int outline)
{
    const Key key{glyph, uint16_t(pixels), uint16_t(outline)};
    const auto found = m_pictures.find(key);
    if (found != m_pictures.end())
        return found->second;
    const Picture drawn = Draw(key); // it may have begun an edition
    // A picture that came out empty is kept too, so a glyph that can't be drawn isn't tried again
    // within the edition. The reference holds until the next edition clears the map.
    return m_pictures[key] = drawn;
}

bool Font::DrawAhead(uint32_t glyph, int pixels, int outline, int& left)
{
    // Past row 1536 the answer is true without drawing, as for a picture that is there already.
    // Only a real drawing takes one from `left`.
    const bool isNearlyFull = m_next.y > SIDE * 3 / 4; // the rest is for what is seen
    if (isNearlyFull || m_pictures.contains({glyph, uint16_t(pixels), uint16_t(outline)}))
        return true;
    if (left <= 0)
        return false;
    --left;
    PictureOf(glyph, pixels, outline);
    return true;
}

Font::Picture Font::Draw(const Key& key)
{
    FT_Face face = m_library->faces[key.glyph >> FACE_AT]->drawer;
    // A width of 0 means the same as the height.
    FT_Set_Pixel_Sizes(face, 0, key.pixels);
    FT_Glyph glyph = nullptr;
    if (FT_Load_Glyph(face, key.glyph & ((1u << FACE_AT) - 1), FT_LOAD_NO_HINTING) != 0 ||
        FT_Get_Glyph(face->glyph, &glyph) != 0)
        return {};
    if (key.outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(m_library->library, &stroker);
        // FreeType counts the radius in 64ths of a pixel: an outline of 2 is 128.
        FT_Stroker_Set(stroker, key.outline * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const glm::ivec2 size(drawn->bitmap.width, drawn->bitmap.rows);
        if (size.x > 0 && size.y > 0 && size.x < SIDE && size.y < SIDE) {
            std::vector<uint8_t> bottomUp(size_t(size.x) * size_t(size.y));
            // FreeType's first row is the top one, the texture's is the bottom one: of 20 rows,
            // row 19 is copied first. The pitch may be greater than the width, so rows are copied
            // singly.
            for (int y = 0; y < size.y; ++y)
                std::copy_n(drawn->bitmap.buffer + std::ptrdiff_t(size.y - 1 - y) * drawn->bitmap.pitch, size.x,
                            bottomUp.begin() + std::ptrdiff_t(y) * size.x);
            // Has to come before Letters(), for it may begin an edition, and Letters() is another
            // texture from then on.
            const glm::ivec2 place = Place(size);
            Letters().SetPixels(place, size, std::move(bottomUp));
            // `top` is the height of the upper edge above the baseline. With a top of 15 and 20
            // rows the picture begins at -5.
            picture.min = {drawn->left, drawn->top - size.y};
            picture.size = size;
            picture.uv = {glm::vec2(place) / float(SIDE), glm::vec2(place + size) / float(SIDE)};
        }
    }
    // Stroking and rendering each replace the glyph they were given, so this one is all that is
    // left to free.
    FT_Done_Glyph(glyph);
    return picture;
}

glm::ivec2 Font::Place(glm::ivec2 size)
{
    if (m_next.x + size.x + 1 > SIDE) {
        // The new row starts below the highest letter of the last, with a free pixel between: from
        // row 1 and a height of 30 to row 32.
        m_next = {1, m_next.y + m_rowHeight + 1};
        m_rowHeight = 0;
    }
    // Tested after the change of row, which may have moved y beyond the end.
    if (m_next.y + size.y + 1 > SIDE)
        BeginEdition();
    const glm::ivec2 place = m_next;
    m_next.x += size.x + 1;
    m_rowHeight = std::max(m_rowHeight, size.y);
    return place;
}

// Letters are drawn anew as they come up; a screen never fills a texture by itself.
void Font::BeginEdition()
{
    ++m_edition;
    // The two take turns: edition 3 draws into texture 1, while texture 0 still holds the letters
    // of edition 2.
    std::unique_ptr<Texture>& texture = m_textures[size_t(m_edition) % 2];
    if (texture)
        texture->SetPixels({});
    else
        texture = std::make_unique<Texture>(glm::ivec2(SIDE), Texture::Form::Coverage);
    m_pictures.clear();
    m_next = {1, 1};
    m_rowHeight = 0;
}

} // namespace engine
