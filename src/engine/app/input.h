#pragma once

#include <glm/vec2.hpp>

#include <string>
#include <string_view>
#include <variant>
#include <vector>

// What hands do to the app: pointers, keys and typed text, from the desktop's window or from a script. They are queued as
// they come and handled in the frame's input step.
namespace engine::input {

// A finger or the mouse, which is 0. -1 is nobody's. Positions are drawable pixels, from the lower left corner.
constexpr int MOUSE = 0;
struct PointerInput {
    enum Kind { Down, Move, Up } kind;
    int id;
    glm::vec2 position;
};
// Each has its word in input.cpp, by which the keyboard finds it.
enum class Key {
    Escape,
    Return,
    Backspace,
    Delete,
    Left,
    Right,
    Home,
    End,
    Up,
    Down,
    Tab,
    Paste,
    Copy,
    F12,
    One,
    Two,
    Three,
    Four,
    Five,
    B,
    E,
    M,
    Q,
    R,
    T,
    None, // nobody presses it
};
struct KeyInput {
    Key key;
};
struct TextInput {
    std::string text;
};
struct FocusLost {};
// The keys that steer are held like this: -1, 0 or 1 to the right and up.
struct SteerInput {
    glm::vec2 way;
    bool hurries = false; // the key that runs is held, too
};
// The mouse's, turned away from oneself by so many notches.
struct WheelInput {
    glm::vec2 position;
    float notches;
};
using Input = std::variant<PointerInput, KeyInput, TextInput, FocusLost, SteerInput, WheelInput>;

void Push(Input input);
// All that is queued, oldest first. Called once a frame by the input step.
std::vector<Input> Take();

// Whether the key went down in this frame, and nothing has answered it yet.
bool WentDown(Key key);
// It was answered: whoever asks later in this frame doesn't hear of it.
void UseUp(Key key);
// Where the keys lead that are held now.
glm::vec2 Steering();
bool Hurrying();
// What the player's hands did last: touch the screen, or use mouse and keys. Whatever differs between the two asks here, in
// every frame in which it is seen.
bool ByTouch();
// How templates and scripts name them, and the system below: "escape", "return", "left" ...
std::vector<std::pair<std::string_view, Key>> Words(Key);
// False for a word that names no key.
bool ReadValue(std::string_view word, Key& key);

} // namespace engine::input
