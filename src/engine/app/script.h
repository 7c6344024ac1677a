#pragma once

#include "engine/app/input.h"

#include <filesystem>
#include <functional>
#include <istream>
#include <map>
#include <string>
#include <vector>

namespace engine {

// Plays the app by a text of commands, a line each, on the stepped clock:
//
//   wait SECONDS                    tap PATH                         press PATH SECONDS
//   drag PATH DX DY SECONDS         type TEXT                        key NAME
//   hold PATH DX DY                 until "release", so far from its middle
//   steer X Y [run]                 the keys that walk are held like this, until it is said anew
//   close                           presses the window's cross
//   with thumb|mouse                what taps, presses, drags and holds from now on, and what the game takes the player to have; at
//                                   first it is the mouse
//   size W H                        picture FILE                     tree FILE
//   film NAME                       ten pictures a second from now on, and what is heard; see Film. Until "film" alone
//   seed NUMBER                     of all chance from now on; as the first line, all goes the same way each time
//   rate FRAMES                     a second, from now on: how a slow machine plays
//   slow MILLISECONDS               from now on the log tells which frames took the processor longer, drawing included, and
//                                   what came up in them
//   weigh                           writes into the log what memory the app holds, and what it held at most
//   expect PATH visible|hidden|gone expect PATH text "…"             # a comment
//   heard SOUND                     since the last "heard"
//   monkey SEED ACTIONS             see Monkey
//   run FILE WORDS…                 another script, from beside this one; $1 in it stands for the first of the words
//   open TEMPLATE                   a place, an arena, anything, in place of all that was there
//   see X Y HEIGHT                  so much of the world, round that point; in a game the camera goes back to the player
//   show bodies triggers paths      over the world, or some of them, or nothing; see Overlay
//   put TEMPLATE X Y                another thing, into the world
//   switch PATH on|off              call PATH OPERATION ARGUMENT
//   strip FILE TEMPLATE:CLIP …      how somebody moves, as rows of pictures; after "open", see DrawStrip
//
// The game has more of its own; src/develop/drive.h tells where.
//
// PATH is an object's name, or several joined by "/", each below the one before; "ui_slot:3" is the third of them. A tap
// goes to the screen at the object's middle, so it hits whatever lies on top. DX and DY are units of the interface, x right,
// y up.
//
// tests/drive has some; login.txt there leads into the main menu. A small size plays faster.
class Script {
public:
    // `pictures` is where its files go.
    explicit Script(std::filesystem::path pictures) : m_pictures(std::move(pictures)) {}

    // Until its end, or until the app quits. Empty, or what went wrong and where; then failed.png and failed.txt show that
    // moment.
    std::string Run(const std::filesystem::path& file, const std::vector<std::string>& words = {});
    // One command. What it can't do it throws.
    void Do(const std::string& command);

    // More commands, listed beside their code. Each reads what follows its word, and throws what it can't do.
    //
    //   const engine::Script::Words s_words{{"walk", Walk}, {"hear", Hear}};
    using Word = std::function<void(std::istream& rest)>;
    struct Words {
        Words(std::initializer_list<std::pair<const std::string, Word>> words) { Taught().insert(words); }
    };
    // How long a frame takes, by "rate".
    static float FrameTime() { return 1 / s_rate; }
    // The pointer's id, by "with".
    static int Pointer() { return s_pointer; }
    // One frame. What nobody looks at needn't be drawn.
    static void Step(bool isSeen = true);

private:
    static inline float s_rate = 60; // frames a second
    static inline int s_pointer = input::MOUSE;
    static std::map<std::string, Word>& Taught();
    // What the player does, and what else happens to the world or is asked of it. False for other words.
    bool DoAsHands(const std::string& word, std::istringstream& in);
    bool DoAsDirector(const std::string& word, std::istringstream& in);
    void Open(const std::string& place);
    void Wait(float seconds);
    void Press(const std::string& path, float seconds);
    void Drag(const std::string& path, glm::vec2 units, float seconds);
    void Expect(const std::string& path, const std::string& what, const std::string& text);

    std::filesystem::path m_pictures;
    std::filesystem::path m_folder; // of the script that runs
    glm::vec2 m_held{0, 0};         // where something is held
};

} // namespace engine
