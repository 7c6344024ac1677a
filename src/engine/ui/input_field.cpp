#include "engine/ui/input_field.h"

#include "engine/app/app.h"
#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace engine {

namespace {

constexpr double BLINK = 1.0; // seconds from light to light

// Here a tag is as good a text as any other.
int Count(std::string_view text)
{
    return int(std::count_if(text.begin(), text.end(), BeginsCharacter));
}

} // namespace

int InputField::Characters() const
{
    return Count(m_content);
}

size_t InputField::ByteOf(int character) const
{
    size_t at = 0;
    for (; at < m_content.size(); ++at) {
        if (BeginsCharacter(m_content[at]) && character-- == 0)
            break;
    }
    return at;
}

void InputField::SetContent(std::string_view content)
{
    m_content = content;
    m_caretAt = Characters();
    m_isSelected = false;
    Show();
}

void InputField::OnSelect(const PointerEvent&)
{
    if (std::exchange(m_hasFocus, true))
        return;
    Pointers& pointers = Pointers::Get();
    m_keys = pointers.keyPressed.Add(*this, [this](input::Key key) { Press(key); });
    m_letters = pointers.textTyped.Add(*this, [this](std::string text) { Type(text); });
    m_selection = pointers.selectionChanged.Add(*this, [this] {
        if (Pointers::Get().Selected() != &GetObject())
            End();
    });
    outside::ShowKeyboard(true);
}

bool InputField::IsTyping()
{
    const Object* selected = Pointers::Get().Selected();
    return selected && selected->Get<InputField>();
}

void InputField::OnPointerDown(const PointerEvent& event)
{
    m_caretAt = m_lines ? LetterAt(event.position) : Characters();
    m_isSelected = !m_lines;
    Show();
}

int InputField::LetterAt(glm::vec2 pixel) const
{
    const Canvas* canvas = Canvas::RootOf(GetObject());
    if (!m_text || !canvas || !m_text->GetObject().GetRect())
        return m_caretAt;
    const Rect& rect = *m_text->GetObject().GetRect();
    const glm::vec2 point = m_text->GetObject().WorldMatrix().Inverse().Point(canvas->FromScreen(pixel));
    return std::min(m_text->Laid().CharacterAt({point.x - rect.Min().x, point.y - rect.Max().y}), Characters());
}

void InputField::OnFrame()
{
    if (m_caret)
        m_caret->SetActive(m_hasFocus && std::fmod(time::Now(), BLINK) < BLINK / 2);
}

void InputField::Press(input::Key key)
{
    const int end = Characters();
    if (m_isSelected && (key == input::Key::Backspace || key == input::Key::Delete))
        return Erase(0, end);
    switch (key) {
    case input::Key::Return:
    case input::Key::Escape: Pointers::Get().Select(nullptr); return;
    case input::Key::Backspace: Erase(m_caretAt - 1, m_caretAt); return;
    case input::Key::Delete: Erase(m_caretAt, m_caretAt + 1); return;
    case input::Key::Paste: Type(outside::Clipboard()); return;
    case input::Key::Left: m_caretAt = std::max(m_caretAt - 1, 0); break;
    case input::Key::Right: m_caretAt = std::min(m_caretAt + 1, end); break;
    case input::Key::Home: m_caretAt = 0; break;
    case input::Key::End: m_caretAt = end; break;
    default: return;
    }
    m_isSelected = false;
    Show();
}

void InputField::Type(std::string_view text)
{
    std::string allowed;
    int room = m_limit > 0 ? m_limit - (m_isSelected ? 0 : Characters()) : std::numeric_limits<int>::max();
    for (const char byte : text) {
        if (uint8_t(byte) < ' ')
            continue;
        if (BeginsCharacter(byte) && room-- <= 0)
            break;
        allowed += byte;
    }
    if (allowed.empty())
        return;
    if (m_isSelected)
        SetContent({});
    m_content.insert(ByteOf(m_caretAt), allowed);
    m_caretAt += Count(allowed);
    Show();
    changed(m_content);
}

void InputField::Erase(int from, int to)
{
    if (from < 0 || to > Characters())
        return;
    m_content.erase(ByteOf(from), ByteOf(to) - ByteOf(from));
    m_caretAt = from;
    m_isSelected = false;
    Show();
    changed(m_content);
}

void InputField::End()
{
    if (!std::exchange(m_hasFocus, false))
        return;
    for (Token* token : {&m_keys, &m_letters, &m_selection})
        token->End();
    outside::ShowKeyboard(false);
    if (m_caret)
        m_caret->SetActive(false);
    m_isSelected = false;
    Show();
    if (Pointers::Get().Selected() == &GetObject())
        Pointers::Get().Select(nullptr);
    if (!IsGone()) // else whoever hears it finds half its window gone
        ended(m_content);
}

void InputField::Show()
{
    if (m_placeholder)
        m_placeholder->SetActive(m_content.empty());
    if (!m_text)
        return;
    std::string shown = m_content;
    if (m_hidden) {
        shown.clear();
        for (int i = Characters(); i > 0; --i)
            shown += "•";
    }
    m_text->SetText(shown);
    if (m_highlight)
        m_highlight->GetRect()->SetWidth(m_isSelected ? m_text->PreferredWidth() : 0);
    if (Rect* caret = m_caret ? m_caret->GetRect() : nullptr) {
        const glm::vec2 place = m_text->Laid().CaretAt(m_caretAt);
        caret->SetAnchoredPosition({place.x, m_lines ? place.y : caret->AnchoredPosition().y});
    }
}

void Register(ClassOf<InputField>& c)
{
    c.Field("content", &InputField::m_content);
    c.Field("limit", &InputField::m_limit);
    c.Field("hidden", &InputField::m_hidden);
    c.Field("lines", &InputField::m_lines);
    c.Field("shown", &InputField::m_text);
    c.Field("placeholder", &InputField::m_placeholder);
    c.Field("caret", &InputField::m_caret);
    c.Field("highlight", &InputField::m_highlight);
    c.Event("changed", &InputField::changed);
    c.Event("ended", &InputField::ended);
}
static const Registered<InputField> s_inputField;

} // namespace engine
