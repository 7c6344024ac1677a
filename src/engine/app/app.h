#pragma once

#include "engine/app/time.h"
#include "engine/object/callback.h"

#include <glm/vec2.hpp>

#include <filesystem>
#include <string>

namespace engine {

// The program around the frame: it opens the window, brings in what hands and the system do, and keeps the pace of 60
// frames a second on every display.
class App {
public:
    struct Settings {
        std::string title = "Game";
        glm::ivec2 size{1334, 750};
        std::filesystem::path data; // the app's own folder; made when it isn't there
    };

    explicit App(const Settings& settings);
    ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;

    // Until someone quits.
    void Run();
    // One frame of this length, whatever the clock says.
    static void Step(float seconds = time::STEP);
    // Writes the frame that was drawn last.
    static void SavePicture(const std::filesystem::path& file);

    static void Quit() { s_quitting = true; }
    static bool IsQuitting() { return s_quitting; }

    // Told when the system ends the app, which quits then: nobody was asked.
    static Event<>& Closing();
    // Told when the window's cross is pressed. Whoever hears it decides whether the app quits.
    static Event<>& Crossed();
    // Out of the background, if it is there: something has to be asked.
    static void ComeBack();
    // Told before the last frame ends, and when the app goes to the background and comes back.
    static Event<>& Quitting();
    static Event<bool>& Paused();

private:
    static void HandleEvents();

    static inline bool s_quitting = false;
};

// What the system around the app offers.
namespace outside {

const std::filesystem::path& DataFolder();
// Makes the folder if it isn't there, for its owner alone, and keeps the preferences in it. The app does this.
void OpenDataFolder(const std::filesystem::path& folder);
// "en", "zh_CN", "zh_TW" ...
std::string Language();
std::string Clipboard();
void SetClipboard(const std::string& text);
// A phone's keyboard, while something is typed.
void ShowKeyboard(bool show);
// Only https and http addresses.
bool OpenLink(const std::string& address);

} // namespace outside

} // namespace engine
