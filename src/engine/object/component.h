#pragma once

#include "engine/object/callback.h"

#include <string_view>

namespace engine {

class Class;
class Collider;
class Object;
class Routine;
struct PointerEvent;
template <class T>
class ClassOf;
template <class T>
class FieldsOf;

// The number of a text in the game's table. As a field of a component, packing checks that it is there.
enum class TextId : int {};

// What an object can do. Override the hooks that you need, publicly: a hook that a class doesn't override costs nothing.
//
// An object's whole tree stands before any hook of it runs. `Created` comes once, when the object is first active with
// all its ancestors, `Enabled` each time that it becomes so; both run inside the call that made or activated it. `Start`
// comes once, before the first `Frame`. `Destroyed` comes to everyone that had `Created`. In its constructor a component
// has no object and no fields yet.
//
// `PhysicsStep` comes every time::STEP of engine time, before the bodies move. After they have moved, both sides of a
// touch hear of it, if one of them is a trigger; see Collider.
class Component : public Tracked {
public:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStart() {}
    virtual void OnFrame() {}
    virtual void OnLate() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    virtual void OnPhysicsStep() {}
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}

    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
    virtual void OnSelect(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}

    Object& GetObject() const { return *m_object; }
    const Class& GetClass() const { return *m_class; }

    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and its object is active with all its ancestors.
    bool IsRunning() const { return m_running && !IsGone(); }
    // It had its Start, or needs none.
    bool HasStarted() const { return m_started; }

    // Runs its first step at once. It ends with its end, with StopRoutines(), and when the object is switched off.
    void StartRoutine(Routine routine);
    void StopRoutines();

    // Calls a registered operation later, also while the object is inactive.
    void CallLater(std::string_view operation, float seconds);
    void CallRepeating(std::string_view operation, float firstSeconds, float everySeconds);
    void CancelCalls(std::string_view operation);
    void CancelCalls();
    bool IsCallPending(std::string_view operation) const;

    // Calls one of its hooks; the log tells whose it was that threw.
    template <class Function>
    void Guard(std::string_view hook, Function&& function) const
    {
        engine::Guard([&] { return Describe(hook); }, function);
    }

private:
    friend class Object;
    friend class World;
    friend class Template;
    template <class Kind, class Base>
    friend class Listed;

    std::string Describe(std::string_view hook) const;
    void Leave();
    void EndHooks();

    Object* m_object = nullptr;
    const Class* m_class = nullptr;
    uint32_t m_classIndex = 0;
    uint32_t m_frameIndex = 0; // in the lists that it is on while it runs
    uint32_t m_lateIndex = 0;
    uint32_t m_physicsIndex = 0;
    uint32_t m_listIndex = 0;
    bool m_enabled = true;
    bool m_running = false;
    bool m_created = false;
    bool m_started = false;
    bool m_hasRoutines = false;
};

} // namespace engine
