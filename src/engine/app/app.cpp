#include "engine/app/app.h"

#include "engine/app/frame.h"
#include "engine/app/frame_watch.h"
#include "engine/app/hands.h"
#include "engine/app/input.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "engine/app/time.h"
#include "engine/draw/device.h"
#include "engine/draw/screen.h"
#include "engine/object/world.h"

#include <SDL.h>

#include <chrono>
#include <csignal>
#include <thread>

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;
using input::MOUSE;

std::filesystem::path s_data;
constexpr SDL_FingerID NOBODY = -1;
std::vector<SDL_FingerID> s_fingers; // the pointer of a finger is its place here, after the mouse

int PointerOf(SDL_FingerID finger, bool isNew)
{
    auto place = std::find(s_fingers.begin(), s_fingers.end(), finger);
    if (place == s_fingers.end() && isNew)
        place = std::find(s_fingers.begin(), s_fingers.end(), NOBODY);
    if (place == s_fingers.end())
        place = s_fingers.insert(s_fingers.end(), NOBODY);
    *place = finger;
    return int(place - s_fingers.begin()) + MOUSE + 1;
}

// x and y are parts of the window, from its left top corner.
glm::vec2 ToPixel(float x, float y)
{
    return glm::vec2(x, 1 - y) * glm::vec2(Device::Size());
}

glm::vec2 MouseToPixel(int x, int y)
{
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(Device::Window(), &width, &height);
    return ToPixel(float(x) / float(width), float(y) / float(height));
}

void PushMouse(input::PointerInput::Kind kind, int x, int y)
{
    input::Push(input::PointerInput{kind, MOUSE, MouseToPixel(x, y)});
}

void PushWheel(float notches)
{
    int x = 0;
    int y = 0;
    SDL_GetMouseState(&x, &y);
    input::Push(input::WheelInput{MouseToPixel(x, y), notches});
}

void PushFinger(const SDL_TouchFingerEvent& event)
{
    const int id = PointerOf(event.fingerId, event.type == SDL_FINGERDOWN);
    const auto kind = event.type == SDL_FINGERDOWN ? input::PointerInput::Down
                      : event.type == SDL_FINGERUP ? input::PointerInput::Up
                                                   : input::PointerInput::Move;
    input::Push(input::PointerInput{kind, id, ToPixel(event.x, event.y)});
    if (kind == input::PointerInput::Up)
        s_fingers[size_t(id - MOUSE - 1)] = NOBODY;
}

void PushKey(const SDL_Keysym& key)
{
    if (key.sym == SDLK_F11)
        return Device::ToggleFullScreen();
    if (key.mod & KMOD_CTRL) {
        if (key.sym == SDLK_v)
            input::Push(input::KeyInput{input::Key::Paste});
        else if (key.sym == SDLK_c)
            input::Push(input::KeyInput{input::Key::Copy});
        return;
    }
    const SDL_Keycode code = key.sym == SDLK_AC_BACK ? SDLK_ESCAPE : key.sym == SDLK_KP_ENTER ? SDLK_RETURN : key.sym;
    for (const auto& [name, known] : Words(input::Key())) {
        if (SDL_GetKeyFromName(name.data()) == code)
            input::Push(input::KeyInput{known});
    }
}

// The arrows, and the keys that lie like W A S D, whatever is written on them. Shift runs.
void PushSteering()
{
    const Uint8* isHeld = SDL_GetKeyboardState(nullptr);
    const auto along = [&](SDL_Scancode arrow, SDL_Scancode letter) { return isHeld[arrow] || isHeld[letter]; };
    input::Push(input::SteerInput{{along(SDL_SCANCODE_RIGHT, SDL_SCANCODE_D) - along(SDL_SCANCODE_LEFT, SDL_SCANCODE_A),
                                   along(SDL_SCANCODE_UP, SDL_SCANCODE_W) - along(SDL_SCANCODE_DOWN, SDL_SCANCODE_S)},
                                  along(SDL_SCANCODE_LSHIFT, SDL_SCANCODE_RSHIFT)});
}

volatile std::sig_atomic_t s_isToEnd = 0;

// Who is told to end finishes the frame, and what is saved then: a second signal changes nothing. Nor does it when nobody reads
// what the game writes any more.
void HearSignals()
{
    s_isToEnd = 0;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
        if (std::signal(signal, [](int) { s_isToEnd = 1; }) == SIG_IGN)
            std::signal(signal, SIG_IGN); // started to outlive it
    }
    std::signal(SIGPIPE, [](int) {}); // programs that the game starts still end by it
}

bool IsPhone()
{
    const std::string_view platform = SDL_GetPlatform();
    return platform == "Android" || platform == "iOS";
}

} // namespace

App::App(const Settings& settings)
{
    s_quitting = false;
    HearSignals(); // SDL leaves alone what is heard already
    outside::OpenDataFolder(settings.data);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"); // the player may be asked first
    Device::Open(settings.title, settings.size);
    input::BeginByTouch(IsPhone());
    SDL_StopTextInput(); // else an input method takes the letters that play
    Screen::SetSize(Device::Size());
}

App::~App()
{
    World::Get().Clear();
    Device::Close();
}

Event<>& App::Closing()
{
    static Event<> event;
    return event;
}

Event<>& App::Crossed()
{
    static Event<> event;
    return event;
}

void App::ComeBack()
{
    if (IsPaused()) // else it would make a large window small
        SDL_RestoreWindow(Device::Window());
}

Event<>& App::Quitting()
{
    static Event<> event;
    return event;
}

Event<bool>& App::Paused()
{
    static Event<bool> event;
    return event;
}

void App::HandleEvents()
{
    if (std::exchange(s_isToEnd, 0)) {
        Closing()();
        Quit();
    }
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            Closing()();
            Quit();
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                PushMouse(event.type == SDL_MOUSEBUTTONDOWN ? input::PointerInput::Down : input::PointerInput::Up,
                          event.button.x, event.button.y);
            break;
        case SDL_MOUSEMOTION: PushMouse(input::PointerInput::Move, event.motion.x, event.motion.y); break;
        case SDL_MOUSEWHEEL: PushWheel(event.wheel.preciseY); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: PushFinger(event.tfinger); break;
        case SDL_KEYDOWN:
            if (!event.key.repeat || SDL_IsTextInputActive()) // one that is held comes again only for who types
                PushKey(event.key.keysym);
            [[fallthrough]];
        case SDL_KEYUP: PushSteering(); break;
        case SDL_TEXTINPUT: input::Push(input::TextInput{event.text.text}); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
                Screen::SetSize(Device::Size());
            else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                input::Push(input::FocusLost());
            else if (event.window.event == SDL_WINDOWEVENT_CLOSE)
                Crossed().IsEmpty() ? Quit() : Crossed()();
            else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED ||
                     event.window.event == SDL_WINDOWEVENT_RESTORED) {
                input::Push(input::FocusLost());
                Frame().input(); // what is pressed hears its up before everything stands still
                SetPaused(event.window.event == SDL_WINDOWEVENT_MINIMIZED);
                Paused()(IsPaused());
            }
            break;
        default: break;
        }
    }
}

void App::Step(float seconds)
{
    HandleEvents();
    {
        const FrameWatch watch;
        RunFrame(seconds);
    }
    Device::Present();
    if (s_quitting)
        Quitting()();
}

void App::Run()
{
    const auto step = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<float>(time::STEP));
    Clock::time_point last = Clock::now();
    Clock::time_point due = last + step;
    while (!s_quitting) {
        std::this_thread::sleep_until(due);
        const Clock::time_point now = Clock::now();
        HandleEvents();
        RunFrame(std::chrono::duration<float>(now - last).count());
        Device::Present();
        last = now;
        // A display of 60 Hz keeps the pace by itself. On others the clock does, and what a sleep was late doesn't add up.
        due = Device::HasSixtyHertz() ? now + step - std::chrono::milliseconds(1) : std::max(due + step, now);
    }
    Quitting()();
}

void App::SavePicture(const std::filesystem::path& file)
{
    Frame().draw(); // what was presented is gone
    if (!Device::SavePicture(file))
        log::Error("the picture {} can't be written", file.string());
}

void outside::OpenDataFolder(const std::filesystem::path& folder)
{
    s_data = folder;
    std::filesystem::create_directories(s_data);
    std::error_code ignored; // a disk that can't be written can still be read
    std::filesystem::permissions(s_data, std::filesystem::perms::owner_all, ignored);
    preferences::Open(s_data);
}

const std::filesystem::path& outside::DataFolder()
{
    return s_data;
}

std::string outside::Language()
{
    std::string language = "en";
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
        if (locales[0].language)
            language = locales[0].language;
        if (locales[0].country)
            language += std::string("_") + locales[0].country;
        SDL_free(locales);
    }
    return language;
}

std::string outside::Clipboard()
{
    char* text = SDL_GetClipboardText();
    const std::string copied = text ? text : "";
    SDL_free(text);
    return copied;
}

void outside::SetClipboard(const std::string& text)
{
    SDL_SetClipboardText(text.c_str());
}

void outside::ShowKeyboard(bool show)
{
    if (!Device::IsOpen())
        return;
    if (show)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

bool outside::OpenLink(const std::string& address)
{
    const bool allowed = address.starts_with("https://") || address.starts_with("http://");
    return allowed && SDL_OpenURL(address.c_str()) == 0;
}

} // namespace engine
