#pragma once

#include "engine/draw/text_layout.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

#include <functional>
#include <string>

namespace engine {

// A text in its rectangle, with <color=#RRGGBB>colour tags</color>.
class Text : public Graphic {
public:
    Text() { DrawAheadLater(); }

    const std::string& GetText() const;
    // Shows it as a whole.
    void SetText(std::string_view text);
    // A text of the game's table. It follows the language until another text is set.
    void SetTextId(int id);

    // The game's table of texts. Setting it again, after a change of language, renews every text that has an id.
    static void SetTable(std::function<std::string(int id)> table);

    // For texts that are typed: only the first characters show. Tags are none, and all letters keep their places.
    void ShowCharacters(int count) { m_shown = count; }
    int ShownCharacters() const { return std::min(m_shown, CountCharacters(GetText())); }

    // On one line; and, wrapped, as wide as it is now.
    float PreferredWidth() const;
    float PreferredHeight() const;
    // Wraps it where a line would be longer than that, and takes no more room than the longest one needs.
    void WrapAt(float longest);
    // Its letters, as they stand.
    const TextLayout& Laid() const;

    Color Outline() const { return m_outline; }
    void SetOutline(Color color) { m_outline = color; }
    void SetAlign(Align align) { m_align = align; }

    // Draws some letters of texts that are new, hidden ones too: a page that opens with hundreds of new letters would
    // stop the game for a moment. The frame does this when it has shown its picture.
    static void DrawLettersAhead();

    void Measure(int axis, Wanted& wanted) override;
    void Draw(Batch& batch, const Matrix& place, Color color) override;

private:
    friend void Register(ClassOf<Text>&);

    void Renew();
    const TextLayout& LaidOnOneLine() const;
    TextLayout LayOut(float width) const;
    TextLayout::Look Look(Color color) const;

    void DrawAheadLater();

    static inline std::vector<Ref<Text>> s_toDrawAhead;
    bool m_isToDrawAhead = false;

    mutable std::string m_text;
    TextId m_id{};
    Align m_align = Align::TopLeft;
    bool m_wraps = true;
    bool m_hasTags = true; // what a player typed has none
    float m_fontSize = 24;
    float m_lineSpacing = 1;
    Color m_outline = Color::Clear;
    float m_outlineWidth = 1.5f;
    int m_shown = std::numeric_limits<int>::max();

    mutable bool m_hasText = false; // the id was looked up
    mutable std::optional<TextLayout> m_line;
    mutable std::optional<TextLayout> m_wrapped; // only where it doesn't fit on one line
    mutable float m_wrappedWidth = 0;
};

} // namespace engine
