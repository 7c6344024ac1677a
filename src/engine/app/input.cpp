/*
 * Push() collects input until Take() hands it over, and on the way Take() derives the state that
 * others ask for: the keys that went down, the steering and whether touch was used last. The keys
 * hold until the next Take(), the steering until another input changes it. The state has no lock,
 * so all of this belongs on one thread.
 */
#include "engine/app/input.h"

#include "engine/app/hands.h"

namespace engine::input {

namespace {

std::vector<Input> s_queue;
std::vector<Key> s_down;
SteerInput s_steering{{0, 0}};
bool s_byTouch = false;

// A nudge of the mouse means nothing, and Escape is a phone's way back, too.
void NoteHands(const Input& input)
{
    // Of the pointer's inputs only a press decides, and by its id: finger 1 makes it touch, the
    // mouse's 0 ends that. Steering keys that are let go, which send (0, 0), leave it as it is.
    if (const PointerInput* pointer = std::get_if<PointerInput>(&input))
        s_byTouch = pointer->kind == PointerInput::Down ? pointer->id != MOUSE : s_byTouch;
    else if (const SteerInput* steer = std::get_if<SteerInput>(&input))
        s_byTouch = s_byTouch && steer->way == glm::vec2(0);
    else if (const KeyInput* key = std::get_if<KeyInput>(&input))
        s_byTouch = s_byTouch && key->key == Key::Escape;
    else if (std::holds_alternative<WheelInput>(input))
        s_byTouch = false;
}

} // namespace

void Push(Input input)
{
    s_queue.push_back(std::move(input));
}

std::vector<Input> Take()
{
    const bool byTouch = s_byTouch;
    s_down.clear();
    for (const Input& input : s_queue) {
        NoteHands(input);
        if (const KeyInput* key = std::get_if<KeyInput>(&input))
            s_down.push_back(key->key);
        else if (const SteerInput* steer = std::get_if<SteerInput>(&input))
            s_steering = *steer;
        else if (std::holds_alternative<FocusLost>(input))
            s_steering = {{0, 0}};
    }
    // The queue is emptied before anybody is told, so what a listener pushes waits for the next
    // call.
    std::vector<Input> taken = std::exchange(s_queue, {});
    if (byTouch != s_byTouch)
        HandsChanged()();
    return taken;
}

bool WentDown(Key key)
{
    return std::find(s_down.begin(), s_down.end(), key) != s_down.end();
}

void UseUp(Key key)
{
    // Takes out every press of it, also when it went down twice in one frame.
    std::erase(s_down, key);
}

bool ByTouch()
{
    return s_byTouch;
}

Event<>& HandsChanged()
{
    static Event<> changed;
    return changed;
}

void BeginByTouch(bool byTouch)
{
    // Tells only of a change: the same answer again is silent.
    if (std::exchange(s_byTouch, byTouch) != byTouch)
        HandsChanged()();
}

glm::vec2 Steering()
{
    return s_steering.way;
}

bool Hurrying()
{
    return s_steering.hurries;
}

std::vector<std::pair<std::string_view, Key>> Words(Key)
{
    static constexpr std::pair<std::string_view, Key> WORDS[] = {
        {"escape", Key::Escape}, {"return", Key::Return}, {"backspace", Key::Backspace},
        {"delete", Key::Delete}, {"left", Key::Left},     {"right", Key::Right},
        {"home", Key::Home},     {"end", Key::End},       {"up", Key::Up},
        {"down", Key::Down},     {"tab", Key::Tab},       {"paste", Key::Paste},
        {"copy", Key::Copy},     {"f12", Key::F12},       {"1", Key::One},
        {"2", Key::Two},         {"3", Key::Three},       {"4", Key::Four},
        {"5", Key::Five},        {"b", Key::B},           {"e", Key::E},
        {"m", Key::M},           {"q", Key::Q},           {"r", Key::R},
        {"t", Key::T},
    };
    static_assert(std::size(WORDS) == size_t(Key::None), "the keyboard finds a key by its word: one is missing here");
    return {std::begin(WORDS), std::end(WORDS)};
}

// An unknown word leaves the key as it was.
bool ReadValue(std::string_view word, Key& key)
{
    static const auto words = Words(key); // answers ask in every frame
    const auto found = std::ranges::find(words, word, [](const auto& one) { return one.first; });
    if (found == words.end())
        return false;
    key = found->second;
    return true;
}

} // namespace engine::input
