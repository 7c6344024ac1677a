#pragma once

#include "engine/object/object.h"

#include <vector>

namespace engine {

namespace input {
enum class Key;
struct PointerInput;
struct WheelInput;
} // namespace input

// What a component hears of a pointer. Positions are drawable pixels; see Canvas for the way into the interface.
struct PointerEvent {
    int id;
    glm::vec2 position;
    glm::vec2 pressPosition;
    glm::vec2 delta{0, 0}; // since the last event of this pointer
    Ref<Object> pressed;   // who got the down
};

struct PointerHook;

// Brings pointers to the components that they touch.
//
// The topmost object under the pointer takes an event; it climbs to the first ancestor with a running handler for it, and
// all handlers of that object get it. Up goes to the pressed object wherever the pointer is, and before exit and click.
// A press just beside a small button goes to that, if nothing else there can be clicked: thumbs are wide.
// A click is a press and a release on one object, without a drag of that object in between. Who clicks twice means one
// thing: if the first click has put something else in its place, a button of the next window or an answer, the second
// doesn't hit that, nor a button that says "once". Keys that stand for clicks go the same way.
class Pointers {
public:
    static constexpr float DOUBLE_CLICK = 0.3f; // seconds between its halves at most

    static Pointers& Get();

    // The object that holds the focus, an input field for instance. Told before the event that took the focus away.
    Object* Selected() const { return m_selected.Get(); }
    void Select(Object* object);
    Event<> selectionChanged;

    // Keys and typed text, for the one who holds the focus.
    Event<input::Key> keyPressed;
    Event<std::string> textTyped;

    // What a click on the middle of that object would do, by a key.
    void ClickByKey(const Object& object, input::Key key);

    // A scroll view takes a pointer over: the pressed object gets its up at once, and no click follows.
    void TakeOver(int id);

    // An object that is pressed, dragged or entered hears the end of it at once when it is hidden or destroyed, by itself
    // or with one above it, and a single component when it is switched off or removed. Called for those that are about to
    // stop.
    void LetGo(const Object& top);
    void LetGo(Component& handler);

    // Fingers that are on the screen.
    int DownCount() const;

    void Reset()
    {
        m_pointers.clear();
        m_lastClick = {};
    }

private:
    // Something that has a beginning and an end, for one object. Who heard the beginning hears the end, once.
    struct Hold {
        Ref<Object> object;
        std::vector<Ref<Component>> handlers;
    };
    struct Pointer {
        PointerEvent event;
        Hold entered;
        Hold pressed;
        Hold dragged;
        Ref<Object> clicked;  // who gets the click, if nothing comes between
        Ref<Object> dragging; // who gets the drag, once there is a movement
        bool isDown = false;
    };
    struct LastClick {
        double time = -1;
        std::optional<input::Key> key; // none: by a pointer, there
        glm::vec2 position{0, 0};
        Ref<const Object> object;
    };

    Pointers();
    void HandleInput();
    void TurnWheel(const input::WheelInput& input);
    void Handle(const input::PointerInput& input);
    bool IsSecondOfTwo(std::optional<input::Key> key, glm::vec2 position) const;
    void Down(Pointer& pointer);
    void Move(Pointer& pointer);
    void Up(Pointer& pointer);
    void Release(Pointer& pointer);
    void ReleaseAll();
    bool Enter(Pointer& pointer, Object* hit);
    void EnterTopmost(Pointer& pointer);
    static void Begin(Pointer& pointer, Hold& hold, Object* object, const PointerHook& begin, uint32_t hooks);
    static void End(Pointer& pointer, Hold& hold, const PointerHook& end);
    Pointer& PointerOf(int id);

    std::vector<std::unique_ptr<Pointer>> m_pointers;
    Ref<Object> m_selected;
    LastClick m_lastClick;
    struct Listener : Tracked {
    } m_listener;
};

} // namespace engine
