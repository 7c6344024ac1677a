/*
 * Plays the game by chance: each action pushes input or window events, or waits, and then lets up
 * to two frames pass. All chance comes from Below(), so the order of the draws is part of what a
 * seed means, and one draw more or less changes everything after it.
 */
#include "engine/app/monkey.h"

#include "engine/app/app.h"
#include "engine/app/input.h"
#include "engine/draw/device.h"
#include "engine/object/rect.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/input_field.h"

#include <SDL.h>

namespace engine {

namespace {

using input::PointerInput;

template <class T>
void AddPlaces(const Object& root, std::vector<glm::vec2>& places)
{
    for (const T* control : root.GetAllBelow<T>(Search::ActiveOnly)) {
        const Object& object = control->GetObject();
        if (object.GetRect() && Canvas::RootOf(object) && object.IsActiveInTree())
            places.push_back(Canvas::MiddleOf(object));
    }
}

void PushWindowEvent(SDL_WindowEventID kind)
{
    SDL_Event event{};
    event.window = {.type = SDL_WINDOWEVENT, .windowID = SDL_GetWindowID(Device::Window()), .event = Uint8(kind)};
    SDL_PushEvent(&event);
}

} // namespace

void Monkey::Play(int actions)
{
    for (; actions > 0 && !App::IsQuitting(); --actions)
        Act();
    // Fingers may still be down from Touch(). Lifting all of them, and one more frame to handle
    // it, leaves nothing held for whoever goes on.
    for (int finger = 0; finger < FINGERS; ++finger)
        input::Push(PointerInput{PointerInput::Up, finger, {0, 0}});
    App::Step();
}

void Monkey::Act()
{
    const int dice = Below(100);
    // Of a hundred: 45 taps, 25 single movements, 6 texts, 12 keys, 2 sizes, 2 times put away and
    // 8 waits of up to 89 frames.
    if (dice < 45)
        Tap();
    else if (dice < 70)
        Touch();
    else if (dice < 76)
        Type();
    else if (dice < 88)
        input::Push(input::KeyInput{input::Key(Below(int(input::Key::None)))});
    else if (dice < 90)
        Resize();
    else if (dice < 92)
        PutAway();
    else
        Wait(Below(90));
    Wait(Below(3)); // several things in one frame, too
}

void Monkey::Tap()
{
    const int finger = Below(FINGERS);
    const glm::vec2 place = OnSomething();
    input::Push(PointerInput{PointerInput::Down, finger, place});
    // With a wait of 0 the press and the release come in the same frame.
    Wait(Below(3));
    input::Push(PointerInput{PointerInput::Up, finger, place});
}

// One finger's next movement, whatever the others do: out of these come drags, long presses and tangles.
void Monkey::Touch()
{
    const auto kind = PointerInput::Kind(Below(3));
    // Braces evaluate from left to right, so the finger is drawn before the place on every
    // machine; the arguments of a call could come in another order.
    input::Push(PointerInput{kind, Below(FINGERS), Below(2) == 0 ? OnSomething() : Anywhere()});
}

void Monkey::Type()
{
    static const std::string texts[] = {
        "a",
        "你好，世界",
        "👩‍👩‍👧‍👦🏳️‍🌈",
        "<color=red>",
        "</color><b",
        "'; --",
        "%s{0}{}",
        "\xff\xc3",
        "\n\t",
        std::string(5000, 'W'),
    };
    input::Push(input::TextInput{texts[Below(int(std::size(texts)))]});
}

void Monkey::Resize()
{
    static constexpr glm::ivec2 sizes[] = {{240, 160}, {400, 225}, {667, 375}, {200, 400}, {1200, 300}};
    Device::SetSize(sizes[Below(int(std::size(sizes)))]);
}

void Monkey::PutAway()
{
    PushWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    if (Below(2) == 0)
        return;
    PushWindowEvent(SDL_WINDOWEVENT_MINIMIZED);
    Wait(Below(5));
    PushWindowEvent(SDL_WINDOWEVENT_RESTORED);
}

void Monkey::Wait(int frames)
{
    for (; frames > 0 && !App::IsQuitting(); --frames)
        App::Step();
}

glm::vec2 Monkey::Anywhere()
{
    const glm::ivec2 size = Device::Size();
    return {Below(size.x), Below(size.y)};
}

glm::vec2 Monkey::OnSomething()
{
    std::vector<glm::vec2> places;
    for (const Object& root : World::Get().Roots()) {
        AddPlaces<Control>(root, places);
        AddPlaces<InputField>(root, places);
    }
    // Below(0) would divide by zero, so when there is nothing to press it is any point.
    return places.empty() ? Anywhere() : places[size_t(Below(int(places.size())))];
}

} // namespace engine
