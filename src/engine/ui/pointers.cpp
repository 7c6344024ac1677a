#include "engine/ui/pointers.h"

#include "engine/app/frame.h"
#include "engine/app/guard.h"
#include "engine/ui/canvas.h"

namespace engine {

namespace {

struct PointerHook {
    Hook kind;
    void (Component::*call)(const PointerEvent&);
    const char* name;
};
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

// A handler may remove others of the same object, or the object itself.
void Tell(Object* object, const PointerHook& hook, const PointerEvent& event)
{
    if (!object)
        return;
    std::vector<Ref<Component>> handlers;
    for (const auto& component : object->Components()) {
        if (component->IsRunning() && component->GetClass().Has(hook.kind))
            handlers.emplace_back(*component);
    }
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
        else
            ReleaseAll();
    }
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
    Object* hit = TopmostAt(input.position);
    switch (input.kind) {
    case input::PointerInput::Down: Down(pointer, hit); break;
    case input::PointerInput::Move: Move(pointer, hit); break;
    case input::PointerInput::Up: Up(pointer); break;
    }
}

void Pointers::Down(Pointer& pointer, Object* hit)
{
    if (pointer.isDown) // its up was lost on the way
        Release(pointer);
    pointer.event.delta = {0, 0};
    pointer.event.pressPosition = pointer.event.position;
    Enter(pointer, hit);

    // What loses the focus speaks first, and may change what lies under the pointer.
    Object* selected = HandlerAbove(hit, HookSelect);
    if (selected != m_selected.Get()) {
        Select(selected);
        hit = TopmostAt(pointer.event.position);
    }

    Object* pressed = HandlerAbove(hit, HookDown);
    pointer.clicked = HandlerAbove(hit, HookClick);
    pointer.dragged = HandlerAbove(hit, HookDrag);
    pointer.event.pressed = pressed ? pressed : HandlerAbove(hit, HookUp);
    pointer.isDown = true;
    pointer.isDragging = false;
    Tell(pressed, DOWN, pointer.event);
}

void Pointers::Move(Pointer& pointer, Object* hit)
{
    Enter(pointer, hit);
    if (!pointer.isDown || pointer.event.delta == glm::vec2(0) || !pointer.dragged)
        return;
    if (!pointer.isDragging) {
        pointer.isDragging = true;
        if (pointer.dragged == pointer.clicked)
            pointer.clicked = nullptr;
        Tell(pointer.dragged.Get(), BEGIN_DRAG, pointer.event);
    }
    Tell(pointer.dragged.Get(), DRAG, pointer.event);
}

void Pointers::Up(Pointer& pointer)
{
    if (!pointer.isDown)
        return;
    const Ref<Object> clicked = pointer.clicked;
    Release(pointer);
    // The tree may have changed since the hit: an up that opened or blocked something comes first.
    if (clicked && clicked == HandlerAbove(TopmostAt(pointer.event.position), HookClick))
        Tell(clicked.Get(), CLICK, pointer.event);
    Enter(pointer, nullptr);
}

// Ends the press: up to the pressed object, end of drag to the dragged one.
void Pointers::Release(Pointer& pointer)
{
    if (!std::exchange(pointer.isDown, false))
        return;
    const Ref<Object> pressed = std::exchange(pointer.event.pressed, nullptr);
    pointer.clicked = nullptr;
    Tell(pressed.Get(), UP, pointer.event);
    const Ref<Object> dragged = std::exchange(pointer.dragged, nullptr);
    if (std::exchange(pointer.isDragging, false))
        Tell(dragged.Get(), END_DRAG, pointer.event);
}

void Pointers::ReleaseAll()
{
    for (size_t i = 0; i < m_pointers.size(); ++i)
        Release(*m_pointers[i]);
}

void Pointers::TakeOver(int id)
{
    Pointer& pointer = PointerOf(id);
    pointer.clicked = nullptr;
    const Ref<Object> pressed = std::exchange(pointer.event.pressed, nullptr);
    Tell(pressed.Get(), UP, pointer.event);
}

void Pointers::LetGo(const Object& top)
{
    const auto isBelow = [&](const Ref<Object>& one) { return one && (one == &top || one->IsBelow(top)); };
    for (size_t i = 0; i < m_pointers.size(); ++i) {
        Pointer& pointer = *m_pointers[i];
        if (isBelow(pointer.clicked))
            pointer.clicked = nullptr;
        if (isBelow(pointer.event.pressed) || (pointer.isDragging && isBelow(pointer.dragged)))
            Release(pointer);
    }
}

void Pointers::LetGo(Component& handler)
{
    if (!handler.IsRunning() || !handler.GetClass().Has(HookUp | HookEndDrag | HookClick))
        return;
    const Object& object = handler.GetObject();
    for (size_t i = 0; i < m_pointers.size(); ++i) {
        Pointer& pointer = *m_pointers[i];
        if (pointer.clicked == &object)
            pointer.clicked = nullptr;
        if (pointer.event.pressed == &object)
            handler.Guard("OnPointerUp", [&] { handler.OnPointerUp(pointer.event); });
        if (pointer.isDragging && pointer.dragged == &object)
            handler.Guard("OnEndDrag", [&] { handler.OnEndDrag(pointer.event); });
    }
}

void Pointers::Enter(Pointer& pointer, Object* hit)
{
    Object* entered = HandlerAbove(hit, HookEnter | HookExit);
    if (pointer.entered == entered)
        return;
    const Ref<Object> left = std::exchange(pointer.entered, entered);
    Tell(left.Get(), EXIT, pointer.event);
    Tell(entered, ENTER, pointer.event);
}

void Pointers::Select(Object* object)
{
    if (m_selected == object)
        return;
    m_selected = object;
    selectionChanged();
    if (m_selected)
        Tell(m_selected.Get(), SELECT, {-1, {}, {}});
}

int Pointers::DownCount() const
{
    return int(std::ranges::count_if(m_pointers, [](const auto& pointer) { return pointer->isDown; }));
}

// It listens from the first frame on, whether or not anyone asks for it.
[[maybe_unused]] static const Pointers& s_listening = Pointers::Get();

} // namespace engine
