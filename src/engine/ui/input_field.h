#pragma once

#include "engine/ui/pointers.h"

#include <string>

namespace engine {

class Text;

// A line of text to type. It has the focus from a tap until Return, until something else is tapped, or until it is hidden;
// then the edit has ended, before whatever was tapped hears its click. The tap selects all of it, and what is typed next
// stands in its place; in a field of several lines it puts the caret to the tapped letter.
class InputField : public Component {
public:
    Event<std::string> changed; // with every letter
    Event<std::string> ended;

    const std::string& Content() const { return m_content; }
    // Told only to those who ask: no event.
    void SetContent(std::string_view content);
    int Characters() const;
    // Whether letters are for a field now, not for who has a key of his own.
    static bool IsTyping();

    void OnCreated() override { Show(); }
    void OnDisabled() override { End(); }
    void OnFrame() override;
    void OnSelect(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;

private:
    friend void Register(ClassOf<InputField>&);

    void Press(input::Key key);
    void Type(std::string_view text);
    void Erase(int from, int to);
    void End();
    void Show();
    int LetterAt(glm::vec2 pixel) const;
    size_t ByteOf(int character) const;

    std::string m_content;
    int m_limit = 0;       // characters; 0: none
    bool m_hidden = false; // shows dots
    bool m_lines = false;  // its text wraps, from the left top corner
    Ref<Text> m_text;
    Ref<Object> m_placeholder; // seen while nothing is typed
    Ref<Object> m_caret;
    Ref<Object> m_highlight;   // lies behind what is selected
    int m_caretAt = 0;         // the character that it stands before
    bool m_isSelected = false; // all of it
    bool m_hasFocus = false;
    Token m_keys;
    Token m_letters;
    Token m_selection;
};

} // namespace engine
