#pragma once

#include <glm/vec2.hpp>

#include <filesystem>
#include <string>

struct SDL_Window;

namespace engine {

// The window and its drawing context; with the off-screen video driver a picture that nobody sees. One at a time.
class Device {
public:
    // Throws when there is no way to draw here.
    static void Open(const std::string& title, glm::ivec2 size);
    static void Close();
    static bool IsOpen();
    // Another number for each context, 0 without one. What the graphics library made in one context is gone in the next.
    static int Context();
    // Whether that happens while the app runs, as on a phone. Then whoever made something there keeps what it needs to make
    // it again.
#ifdef __ANDROID__
    static inline bool losesContext = true;
#else
    static inline bool losesContext = false;
#endif

    static SDL_Window* Window();
    // Drawable pixels.
    static glm::ivec2 Size();
    static void SetSize(glm::ivec2 pixels);
    static void ToggleFullScreen();

    // Off, frames go through all that drawing takes, but colour no pixels: for who measures without a graphics card.
    static void SetPainting(bool paints);
    static void Clear();
    static void Present();
    // Whether Present() waits for a display that shows some 60 frames a second.
    static bool HasSixtyHertz();
    // The frame as it stands, before Present().
    static bool SavePicture(const std::filesystem::path& file);
};

} // namespace engine
