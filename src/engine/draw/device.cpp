/*
 * Keeps one SDL window and its OpenGL ES 3.0 context in variables of this file, which the device's
 * functions share. Open() has to succeed before anything is drawn; a frame then goes through
 * Clear(), the drawing and Present(). Off screen, a new size swaps the window under the same
 * context, so what was made in the context stays usable.
 */
#include "engine/draw/device.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <png.h>

#include <stdexcept>
#include <vector>

namespace engine {

namespace {

SDL_Window* s_window = nullptr;
SDL_GLContext s_context = nullptr;
int s_contexts = 0; // opened so far

SDL_Window* MakeWindow(const char* title, glm::ivec2 size)
{
    return SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

bool IsOffScreen()
{
    return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

// What is drawn off screen keeps the size with which its window was made. So another window takes over the context, and
// tells its size as a screen would.
void ReplaceWindow(glm::ivec2 size)
{
    SDL_Window* window = MakeWindow(SDL_GetWindowTitle(s_window), size);
    if (!window || SDL_GL_MakeCurrent(window, s_context) != 0)
        throw std::runtime_error(SDL_GetError());
    // The old window can go only now: its title was read above, and the context has moved to the
    // new one.
    SDL_DestroyWindow(std::exchange(s_window, window));
    SDL_Event event{};
    event.window = {.type = SDL_WINDOWEVENT,
                    .windowID = SDL_GetWindowID(window),
                    .event = SDL_WINDOWEVENT_SIZE_CHANGED,
                    .data1 = size.x,
                    .data2 = size.y};
    SDL_PushEvent(&event);
}

} // namespace

void Device::Open(const std::string& title, glm::ivec2 size)
{
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"); // the device decides when the screen sleeps
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(SDL_GetError());
    // These must be set before the window is made, for SDL chooses the window's pixel format by
    // them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    s_window = MakeWindow(title.c_str(), size);
    // Without a window there is no context either, so one test covers both failures.
    s_context = s_window ? SDL_GL_CreateContext(s_window) : nullptr;
    if (!s_context)
        throw std::runtime_error(SDL_GetError());
    ++s_contexts;
    SDL_GL_SetSwapInterval(1);
}

void Device::Close()
{
    // Each handle is tested and set to null as it goes, so this also works after Open() has failed
    // halfway. The context goes before its window.
    if (s_context)
        SDL_GL_DeleteContext(std::exchange(s_context, nullptr));
    if (s_window)
        SDL_DestroyWindow(std::exchange(s_window, nullptr));
    SDL_Quit();
}

bool Device::IsOpen()
{
    return s_context;
}

int Device::Context()
{
    return s_context ? s_contexts : 0;
}

SDL_Window* Device::Window()
{
    return s_window;
}

glm::ivec2 Device::Size()
{
    glm::ivec2 size{0, 0};
    if (s_window)
        SDL_GL_GetDrawableSize(s_window, &size.x, &size.y);
    return size;
}

void Device::SetSize(glm::ivec2 pixels)
{
    if (IsOffScreen())
        ReplaceWindow(pixels);
    else
        SDL_SetWindowSize(s_window, pixels.x, pixels.y);
}

void Device::ToggleFullScreen()
{
    // SDL_WINDOW_FULLSCREEN_DESKTOP contains this bit, so the test also finds the mode that is set
    // below.
    const bool isFull = SDL_GetWindowFlags(s_window) & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(s_window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Device::SetPainting(bool paints)
{
    // Discarding drops triangles after the vertex stage, and makes glClear() do nothing as well.
    if (paints)
        glDisable(GL_RASTERIZER_DISCARD);
    else
        glEnable(GL_RASTERIZER_DISCARD);
}

void Device::Clear()
{
    const glm::ivec2 size = Size();
    // Set anew with each frame, so the viewport follows a window that changed its size.
    glViewport(0, 0, size.x, size.y);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Device::Present()
{
    if (IsOffScreen())
        glFinish(); // no display slows the pace there, and frames that wait to be drawn would fill the memory
    SDL_GL_SwapWindow(s_window);
}

bool Device::HasSixtyHertz()
{
    SDL_DisplayMode mode{};
    return SDL_GL_GetSwapInterval() == 1 &&
           SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(s_window), &mode) == 0 &&
           std::abs(mode.refresh_rate - 60) <= 1;
}

bool Device::SavePicture(const std::filesystem::path& file)
{
    const glm::ivec2 size = Size();
    std::vector<uint8_t> pixels(size_t(size.x) * size_t(size.y) * 4);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // The drawing may leave any alpha behind, and the file shall be opaque.
    for (size_t i = 3; i < pixels.size(); i += 4)
        pixels[i] = 255;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(size.x);
    image.height = png_uint_32(size.y);
    image.format = PNG_FORMAT_RGBA;
    // OpenGL gives the bottom row first, PNG wants the top one. The negative stride tells libpng
    // that the buffer begins with the bottom row; at a width of 640 it is -2560.
    return png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), -size.x * 4, nullptr);
}

} // namespace engine
