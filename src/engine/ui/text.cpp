/*
 * Keeps the words of a text, set directly or looked up by id when first needed, and lays them out
 * on demand. Any change of words goes through Renew, which drops the stored layouts and queues the
 * text in a list shared by all texts; DrawLettersAhead works that list off in small portions. The
 * one-line layout always comes first, and a wrapped one is made only where the line is wider than
 * the rectangle.
 */
#include "engine/ui/text.h"

#include "engine/object/register.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"

namespace engine {

namespace {

std::function<std::string(int)> s_table;

} // namespace

void Text::SetTable(std::function<std::string(int id)> table)
{
    s_table = std::move(table);
    for (const Object& root : World::Get().Roots()) {
        for (Text* text : root.GetAllBelow<Text>()) {
            // Setting the same id again forgets the looked-up words, so the next GetText asks the
            // new table.
            if (text->m_id != TextId())
                text->SetTextId(int(text->m_id));
        }
    }
}

const std::string& Text::GetText() const
{
    // Without a table the flag stays false, so the lookup is tried again at the next call.
    if (m_id != TextId() && !m_hasText && s_table) {
        m_text = s_table(int(m_id));
        m_hasText = true;
    }
    return m_text;
}

void Text::SetText(std::string_view text)
{
    // The id goes even when the words are equal, or a later change of language would replace them.
    // The layouts can then stay, as the letters are the same.
    m_id = {};
    m_shown = std::numeric_limits<int>::max();
    if (text == m_text)
        return;
    m_text = text;
    Renew();
}

void Text::SetTextId(int id)
{
    m_id = TextId(id);
    m_shown = std::numeric_limits<int>::max();
    m_hasText = false;
    Renew();
}

void Text::Renew()
{
    m_line.reset();
    m_wrapped.reset();
    DrawAheadLater();
    NeedLayout();
}

const TextLayout& Text::LaidOnOneLine() const
{
    static const TextLayout nothing;
    if (!Font::Default())
        return nothing;
    // A layout belongs to the font it was made with, so a new default font makes it stale.
    if (!m_line || !m_line->IsOf(Font::Default())) // another language may have letters of its own
        m_line = LayOut(std::numeric_limits<float>::infinity());
    return *m_line;
}

TextLayout Text::LayOut(float width) const
{
    return TextLayout(*Font::Default(), GetText(), {m_fontSize, m_lineSpacing, width, m_hasTags});
}

const TextLayout& Text::Laid() const
{
    const TextLayout& line = LaidOnOneLine();
    const float width = GetObject().GetRect() ? GetObject().GetRect()->Width() : 0;
    // Without m_line the line is the empty layout returned for a missing font, and LayOut needs a
    // font.
    if (!m_wraps || !m_line || line.Size().x <= width)
        return line;
    if (!m_wrapped || m_wrappedWidth != width || !m_wrapped->IsOf(Font::Default())) {
        m_wrapped = LayOut(width);
        m_wrappedWidth = width;
    }
    return *m_wrapped;
}

void Text::WrapAt(float longest)
{
    // The object must have a rectangle. Its width is set first because Laid wraps at it; the
    // widest resulting line, rounded up, becomes the preferred width: 180.3 gives 181.
    GetObject().GetRect()->SetWidth(longest);
    GetObject().GetOrAdd<LayoutElement>().SetPreferredSize({std::ceil(Laid().Size().x), -1});
}

float Text::PreferredWidth() const
{
    return LaidOnOneLine().Size().x;
}

float Text::PreferredHeight() const
{
    return Laid().Size().y;
}

void Text::Measure(int axis, Wanted& wanted)
{
    // The height depends on the rectangle's present width, so the width has to be settled before
    // axis 1 is measured.
    wanted.Cover({0, axis == 0 ? PreferredWidth() : PreferredHeight()});
}

TextLayout::Look Text::Look(Color color) const
{
    return {color, m_outline, m_outlineWidth, PointOf(m_align), m_shown};
}

void Text::Draw(Batch& batch, const Matrix& place, Color color)
{
    Laid().Draw(batch, place, OwnBox(), Look(color));
}

void Text::DrawAheadLater()
{
    // The flag keeps a text from being queued twice; DrawLettersAhead clears it when the text
    // leaves the list.
    if (std::exchange(m_isToDrawAhead, true))
        return;
    // Clearing out dead entries just before the list would grow keeps this rare and the list
    // short.
    if (s_toDrawAhead.size() == s_toDrawAhead.capacity()) // while nothing is drawn nobody else does it
        std::erase_if(s_toDrawAhead, [](const Ref<Text>& text) { return !text; });
    s_toDrawAhead.emplace_back(*this);
}

void Text::DrawLettersAhead()
{
    int left = 16; // some 1 ms
    // Each entry costs at least one, even a dead one, so a long list is spread over several calls.
    while (left-- > 0 && !s_toDrawAhead.empty()) {
        Text* text = s_toDrawAhead.back().Get(); // the newest are likely to be seen first
        if (const Canvas* canvas = text ? Canvas::RootOf(text->GetObject()) : nullptr) {
            // The root turns an area into a length: scaled by 2 both ways the area is 4 and the
            // scale 2. The sign is dropped, as a negative area has no root.
            const float scale = canvas->ScaleFactor() * std::sqrt(std::abs(text->GetObject().WorldMatrix().Area()));
            // An unfinished text stays at the back of the list and keeps its flag, so a later call
            // goes on with it.
            if (!text->LaidOnOneLine().DrawAhead(scale, text->Look(text->GetColor()), left))
                return;
        }
        if (text)
            text->m_isToDrawAhead = false;
        s_toDrawAhead.pop_back();
    }
}

void Register(ClassOf<Text>& c)
{
    c.Inherits<Graphic>();
    c.Field("text", &Text::m_text);
    c.Field("id", &Text::m_id);
    c.Field("size", &Text::m_fontSize);
    c.Field("align", &Text::m_align);
    c.Field("wrap", &Text::m_wraps);
    c.Field("tags", &Text::m_hasTags);
    c.Field("lineSpacing", &Text::m_lineSpacing);
    c.Field("outline", &Text::m_outline);
    c.Field("outlineWidth", &Text::m_outlineWidth);
}
static const Registered<Text> s_text;

} // namespace engine
