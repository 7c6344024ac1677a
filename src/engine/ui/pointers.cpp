#include "engine/ui/pointers.h"

#include "engine/app/frame.h"
#include "engine/app/guard.h"
#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/scroll_view.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

namespace engine {

struct PointerHook {
    Hook kind;
    void (Component::*call)(const PointerEvent&);
    const char* name;
};

namespace {

constexpr PointerHook DOWN{HookDown, &Component::OnPointerDown, "OnPointerDown"};
constexpr PointerHook UP{HookUp, &Component::OnPointerUp, "OnPointerUp"};
constexpr PointerHook CLICK{HookClick, &Component::OnPointerClick, "OnPointerClick"};
constexpr PointerHook ENTER{HookEnter, &Component::OnPointerEnter, "OnPointerEnter"};
constexpr PointerHook EXIT{HookExit, &Component::OnPointerExit, "OnPointerExit"};
constexpr PointerHook SELECT{HookSelect, &Component::OnSelect, "OnSelect"};
constexpr PointerHook BEGIN_DRAG{HookBeginDrag, &Component::OnBeginDrag, "OnBeginDrag"};
constexpr PointerHook DRAG{HookDrag, &Component::OnDrag, "OnDrag"};
constexpr PointerHook END_DRAG{HookEndDrag, &Component::OnEndDrag, "OnEndDrag"};

bool Handles(const Object& object, uint32_t anyOfHooks)
{
    return std::any_of(object.Components().begin(), object.Components().end(), [&](const auto& component) {
        return component->IsRunning() && component->GetClass().Has(anyOfHooks);
    });
}

Object* HandlerAbove(Object* object, uint32_t anyOfHooks)
{
    while (object && !Handles(*object, anyOfHooks))
        object = object->Parent();
    return object;
}

Object* TopmostAt(glm::vec2 pixel)
{
    const std::vector<Object*> hits = HitTest(pixel);
    return hits.empty() ? nullptr : hits.front();
}

constexpr float OUT_OF_REACH = std::numeric_limits<float>::infinity();

// How far a press is beside something that is smaller than a thumb, which hits it all the same.
float ThumbsMiss(const Object& object, glm::vec2 point)
{
    constexpr float THUMB = 97; // units: 9 mm on a phone; see "Room for a thumb" in content/README.md
    const auto corners = object.GetRect()->Corners();
    const glm::vec2 size = corners[2] - corners[0];
    const glm::vec2 miss = glm::abs(point - glm::clamp(point, corners[0], corners[2]));
    const bool isNear = glm::all(glm::lessThanEqual(miss, glm::max(THUMB - size, glm::vec2(0)) / 2.0f));
    return isNear && size != glm::vec2(0) ? glm::length(miss) : OUT_OF_REACH;
}

// Who presses beside a small button means it, unless what lies there can be clicked itself, or lies over the button.
Object* MeantAt(glm::vec2 pixel)
{
    Object* hit = TopmostAt(pixel);
    if (!input::ByTouch() || HandlerAbove(hit, HookClick | HookSelect))
        return hit;
    const glm::vec2 point = pixel / Canvas::ScaleFor(Screen::Size());
    Object* nearest = hit;
    float least = OUT_OF_REACH;
    for (const auto& [graphic, how] : ShownOnScreen()) {
        Object& object = graphic->GetObject();
        if (&object == hit) { // it covers all before it
            nearest = hit;
            least = OUT_OF_REACH;
            continue;
        }
        const bool isBeside = graphic->IsAt(point) || !object.GetRect()->Contains(point); // and not in a hole of it
        const bool canBeMeant = isBeside && how.takesHits && graphic->TakesHits() && how.clip.Contains(point) &&
                                HandlerAbove(&object, HookClick);
        const float miss = canBeMeant ? ThumbsMiss(object, point) : OUT_OF_REACH;
        if (miss < least) {
            nearest = &object;
            least = miss;
        }
    }
    return nearest;
}

std::vector<Ref<Component>> HandlersOn(const Object& object, uint32_t anyOfHooks)
{
    std::vector<Ref<Component>> handlers;
    for (const auto& component : object.Components()) {
        if (component->IsRunning() && component->GetClass().Has(anyOfHooks))
            handlers.emplace_back(*component);
    }
    return handlers;
}

// A handler may remove others of the same object, or the object itself.
void Tell(const std::vector<Ref<Component>>& handlers, const PointerHook& hook, const PointerEvent& event)
{
    for (const Ref<Component>& handler : handlers) {
        if (handler && handler->IsRunning())
            handler->Guard(hook.name, [&] { (handler.Get()->*hook.call)(event); });
    }
}

} // namespace

Pointers& Pointers::Get()
{
    static Pointers pointers;
    return pointers;
}

Pointers::Pointers()
{
    Frame().input.Add(m_listener, [this] { HandleInput(); });
}

void Pointers::HandleInput()
{
    for (const input::Input& input : input::Take()) {
        if (const auto* pointer = std::get_if<input::PointerInput>(&input))
            Handle(*pointer);
        else if (const auto* key = std::get_if<input::KeyInput>(&input))
            keyPressed(key->key);
        else if (const auto* text = std::get_if<input::TextInput>(&input))
            textTyped(text->text);
        else if (const auto* wheel = std::get_if<input::WheelInput>(&input))
            TurnWheel(*wheel);
        else if (std::holds_alternative<input::FocusLost>(input))
            ReleaseAll();
    }
}

void Pointers::TurnWheel(const input::WheelInput& input)
{
    const Object* top = TopmostAt(input.position);
    if (auto* view = top ? top->GetAbove<ScrollView>() : nullptr)
        view->OnWheel(input.position, input.notches);
}

Pointers::Pointer& Pointers::PointerOf(int id)
{
    for (const auto& pointer : m_pointers) {
        if (pointer->event.id == id)
            return *pointer;
    }
    m_pointers.push_back(std::make_unique<Pointer>());
    m_pointers.back()->event.id = id;
    return *m_pointers.back();
}

void Pointers::Handle(const input::PointerInput& input)
{
    Pointer& pointer = PointerOf(input.id);
    pointer.event.delta = input.position - pointer.event.position;
    pointer.event.position = input.position;
    switch (input.kind) {
    case input::PointerInput::Down: Down(pointer); break;
    case input::PointerInput::Move: Move(pointer); break;
    case input::PointerInput::Up: Up(pointer); break;
    }
}

// Each is on the list before it hears, so that it hears the end too if it lets go of itself.
void Pointers::Begin(Pointer& pointer, Hold& hold, Object* object, const PointerHook& begin, uint32_t hooks)
{
    hold = {object, {}};
    if (!object)
        return;
    for (const Ref<Component>& handler : HandlersOn(*object, hooks)) {
        if (hold.object != object) // someone ended it
            return;
        if (!handler || !handler->IsRunning())
            continue;
        hold.handlers.push_back(handler);
        Tell({handler}, begin, pointer.event);
    }
}

// One by one: who hears it may hide the object, and then the others hear it before they are hidden.
void Pointers::End(Pointer& pointer, Hold& hold, const PointerHook& end)
{
    hold.object = nullptr;
    while (!hold.handlers.empty()) {
        const Ref<Component> handler = hold.handlers.front();
        hold.handlers.erase(hold.handlers.begin());
        Tell({handler}, end, pointer.event);
    }
}

bool Pointers::IsSecondOfTwo(std::optional<input::Key> key, glm::vec2 position) const
{
    constexpr float NEAR = 20; // units of the interface
    const bool isNear = key || glm::distance(position, m_lastClick.position) < NEAR * Canvas::ScaleFor(Screen::Size());
    if (time::Now() - m_lastClick.time >= DOUBLE_CLICK || key != m_lastClick.key || !isNear)
        return false;
    const Object* object = HandlerAbove(MeantAt(position), HookClick);
    const auto* button = object ? object->Get<Button>() : nullptr;
    return m_lastClick.object != object || (button && button->IsOnce());
}

void Pointers::ClickByKey(const Object& object, input::Key key)
{
    const glm::vec2 middle = Canvas::MiddleOf(object);
    if (HandlerAbove(TopmostAt(middle), HookClick) != &object || IsSecondOfTwo(key, middle))
        return;
    m_lastClick = {time::Now(), key, middle, object};
    input::UseUp(key);
    Tell(HandlersOn(object, HookClick), CLICK, {-1, middle, middle});
}

void Pointers::Down(Pointer& pointer)
{
    if (pointer.isDown) // its up was lost on the way
        Release(pointer);
    if (IsSecondOfTwo({}, pointer.event.position))
        return;
    pointer.event.delta = {0, 0};
    pointer.event.pressPosition = pointer.event.position;
    EnterTopmost(pointer);
    Object* hit = MeantAt(pointer.event.position);

    // What loses the focus speaks first, and may change what lies under the pointer.
    Object* selected = HandlerAbove(hit, HookSelect);
    if (selected != m_selected.Get()) {
        Select(selected);
        EnterTopmost(pointer);
        hit = MeantAt(pointer.event.position);
    }

    Object* pressed = HandlerAbove(hit, HookDown);
    if (!pressed)
        pressed = HandlerAbove(hit, HookUp);
    pointer.clicked = HandlerAbove(hit, HookClick);
    pointer.dragging = HandlerAbove(hit, HookDrag);
    pointer.event.pressed = pressed;
    pointer.isDown = true;
    Begin(pointer, pointer.pressed, pressed, DOWN, HookDown | HookUp);
}

void Pointers::Move(Pointer& pointer)
{
    EnterTopmost(pointer);
    if (!pointer.isDown || pointer.event.delta == glm::vec2(0) || !pointer.dragging)
        return;
    if (!pointer.dragged.object) {
        if (pointer.dragging == pointer.clicked)
            pointer.clicked = nullptr;
        Begin(pointer, pointer.dragged, pointer.dragging.Get(), BEGIN_DRAG, HookBeginDrag | HookDrag | HookEndDrag);
    }
    Tell(pointer.dragged.handlers, DRAG, pointer.event);
}

void Pointers::Up(Pointer& pointer)
{
    if (!pointer.isDown)
        return;
    const Ref<Object> clicked = pointer.clicked;
    Release(pointer);
    // The tree may have changed since the hit: an up that opened or blocked something comes first.
    if (clicked && clicked == HandlerAbove(MeantAt(pointer.event.position), HookClick)) {
        m_lastClick = {time::Now(), {}, pointer.event.position, clicked};
        Tell(HandlersOn(*clicked, HookClick), CLICK, pointer.event);
    }
    Enter(pointer, nullptr);
}

// Ends the press: up to the pressed object, end of drag to the dragged one.
void Pointers::Release(Pointer& pointer)
{
    pointer.isDown = false;
    pointer.event.pressed = nullptr;
    pointer.clicked = nullptr;
    pointer.dragging = nullptr;
    End(pointer, pointer.pressed, UP);
    End(pointer, pointer.dragged, END_DRAG);
}

void Pointers::ReleaseAll()
{
    for (size_t i = 0; i < m_pointers.size(); ++i)
        Release(*m_pointers[i]);
}

void Pointers::TakeOver(int id)
{
    Pointer& pointer = PointerOf(id);
    pointer.event.pressed = nullptr;
    pointer.clicked = nullptr;
    End(pointer, pointer.pressed, UP);
}

void Pointers::LetGo(const Object& top)
{
    const auto isBelow = [&](const Object& one) { return &one == &top || one.IsBelow(top); };
    const auto isHeldBelow = [&](const Hold& hold) {
        return std::ranges::any_of(hold.handlers,
                                   [&](const auto& handler) { return handler && isBelow(handler->GetObject()); });
    };
    for (size_t i = 0; i < m_pointers.size(); ++i) {
        Pointer& pointer = *m_pointers[i];
        if (pointer.clicked && isBelow(*pointer.clicked))
            pointer.clicked = nullptr;
        if (isHeldBelow(pointer.pressed) || isHeldBelow(pointer.dragged))
            Release(pointer);
        if (isHeldBelow(pointer.entered))
            End(pointer, pointer.entered, EXIT);
    }
}

void Pointers::LetGo(Component& handler)
{
    if (!handler.IsRunning())
        return;
    for (size_t i = 0; i < m_pointers.size(); ++i) {
        Pointer& pointer = *m_pointers[i];
        if (pointer.clicked == &handler.GetObject() && handler.GetClass().Has(HookUp | HookEndDrag | HookClick))
            pointer.clicked = nullptr;
        const auto letGo = [&](Hold& hold, const PointerHook& end) {
            if (std::erase(hold.handlers, &handler) > 0)
                Tell({handler}, end, pointer.event);
        };
        letGo(pointer.pressed, UP);
        letGo(pointer.dragged, END_DRAG);
        letGo(pointer.entered, EXIT);
    }
}

// Whether that is new.
bool Pointers::Enter(Pointer& pointer, Object* hit)
{
    Object* entered = HandlerAbove(hit, HookEnter | HookExit);
    if (pointer.entered.object == entered)
        return false;
    End(pointer, pointer.entered, EXIT);
    Begin(pointer, pointer.entered, entered, ENTER, HookEnter | HookExit);
    return true;
}

// Who is left or entered may put something else under the pointer.
void Pointers::EnterTopmost(Pointer& pointer)
{
    for (int round = 0; round < 4 && Enter(pointer, TopmostAt(pointer.event.position)); ++round) {
    }
}

void Pointers::Select(Object* object)
{
    if (m_selected == object)
        return;
    m_selected = object;
    selectionChanged();
    if (object && m_selected == object) // nobody chose another one
        Tell(HandlersOn(*object, HookSelect), SELECT, {-1, {}, {}});
}

int Pointers::DownCount() const
{
    return int(std::ranges::count_if(m_pointers, [](const auto& pointer) { return pointer->isDown; }));
}

// It listens from the first frame on, whether or not anyone asks for it.
[[maybe_unused]] static const Pointers& s_listening = Pointers::Get();

} // namespace engine
