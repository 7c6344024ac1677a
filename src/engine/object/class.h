#pragma once

#include "engine/object/object.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

namespace engine {

class Field;
class RunningList;

// Which hooks a class overrides. Found out at compile time, so that nobody is visited for nothing.
enum Hook : uint32_t {
    HookStart = 1 << 0,
    HookFrame = 1 << 1,
    HookLate = 1 << 2,
    HookDown = 1 << 3,
    HookUp = 1 << 4,
    HookClick = 1 << 5,
    HookEnter = 1 << 6,
    HookExit = 1 << 7,
    HookSelect = 1 << 8,
    HookBeginDrag = 1 << 9,
    HookDrag = 1 << 10,
    HookEndDrag = 1 << 11,
    HookInterface = 1 << 12, // an InterfacePart: asked by layout and drawing of the interface
    HookRect = 1 << 13,      // its object has a rectangle, or gets one with it
    HookPhysicsStep = 1 << 14,
    HookTriggerEnter = 1 << 15,
    HookTriggerStay = 1 << 16,
    HookTriggerExit = 1 << 17,
};

// An operation that templates, clips, timelines and delayed calls may call by name, with at most one argument.
struct Operation {
    std::string name;
    std::function<void(Component&, std::string_view argument)> call;
};

// A component class as content sees it: its name, its fields, its operations.
class Class {
public:
    Class(std::string name, uint32_t hooks, RunningList* list, std::unique_ptr<Component> (*make)());
    ~Class();

    const std::string& Name() const { return m_name; }
    uint32_t Index() const { return m_index; } // among all classes
    bool Has(uint32_t anyOfHooks) const { return m_hooks & anyOfHooks; }
    // Where its kind is listed while it runs, if it is (see Listed).
    RunningList* List() const { return m_list; }
    std::unique_ptr<Component> Make() const { return m_make(); }
    const Field* FindField(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const;
    const std::vector<std::unique_ptr<Field>>& Fields() const { return m_fields; }

    // None for a name that no class has.
    static const Class* Find(std::string_view name);
    template <class T>
    static const Class& Of()
    {
        return Entry<T>();
    }

    // "CUITipsGroup" of the class CUITipsGroup, without its namespace.
    template <class T>
    static std::string NameOf()
    {
        return Unqualified(__PRETTY_FUNCTION__);
    }

private:
    template <class T>
    friend class ClassOf;
    template <class, class...>
    friend struct Registered;

    template <class T>
    static Class& Entry()
    {
        static Class& known = Known(typeid(T), NameOf<T>(), HooksOf<T>(), ListOf<T>(), &MakeNew<T>);
        return known;
    }
    // A hook that T inherits from Component untouched still has Component's type.
    template <class T>
    static constexpr uint32_t HooksOf()
    {
        using Plain = void (Component::*)();
        using Pointer = void (Component::*)(const PointerEvent&);
        using Touch = void (Component::*)(Collider&);
        return (std::is_same_v<decltype(&T::OnStart), Plain> ? 0u : HookStart) |
               (std::is_same_v<decltype(&T::OnFrame), Plain> ? 0u : HookFrame) |
               (std::is_same_v<decltype(&T::OnLate), Plain> ? 0u : HookLate) |
               (std::is_same_v<decltype(&T::OnPhysicsStep), Plain> ? 0u : HookPhysicsStep) |
               (std::is_same_v<decltype(&T::OnTriggerEnter), Touch> ? 0u : HookTriggerEnter) |
               (std::is_same_v<decltype(&T::OnTriggerStay), Touch> ? 0u : HookTriggerStay) |
               (std::is_same_v<decltype(&T::OnTriggerExit), Touch> ? 0u : HookTriggerExit) |
               (std::is_same_v<decltype(&T::OnPointerDown), Pointer> ? 0u : HookDown) |
               (std::is_same_v<decltype(&T::OnPointerUp), Pointer> ? 0u : HookUp) |
               (std::is_same_v<decltype(&T::OnPointerClick), Pointer> ? 0u : HookClick) |
               (std::is_same_v<decltype(&T::OnPointerEnter), Pointer> ? 0u : HookEnter) |
               (std::is_same_v<decltype(&T::OnPointerExit), Pointer> ? 0u : HookExit) |
               (std::is_same_v<decltype(&T::OnSelect), Pointer> ? 0u : HookSelect) |
               (std::is_same_v<decltype(&T::OnBeginDrag), Pointer> ? 0u : HookBeginDrag) |
               (std::is_same_v<decltype(&T::OnDrag), Pointer> ? 0u : HookDrag) |
               (std::is_same_v<decltype(&T::OnEndDrag), Pointer> ? 0u : HookEndDrag) |
               (requires { typename T::IsInterfacePart; } ? HookInterface : 0u) |
               (requires { typename T::NeedsRect; } ? HookRect : 0u);
    }
    template <class T>
    static RunningList* ListOf()
    {
        if constexpr (requires { T::ListOfKind(); })
            return &T::ListOfKind();
        else
            return nullptr;
    }
    template <class T>
    static std::unique_ptr<Component> MakeNew()
    {
        if constexpr (std::is_abstract_v<T>)
            return nullptr;
        else
            return std::make_unique<T>();
    }
    static Class& Known(std::type_index type, std::string name, uint32_t hooks, RunningList* list,
                        std::unique_ptr<Component> (*make)());
    static std::string Unqualified(std::string_view prettyFunction);

    std::string m_name;
    const uint32_t m_index;
    uint32_t m_hooks;
    RunningList* m_list;
    std::unique_ptr<Component> (*m_make)();
    std::vector<std::unique_ptr<Field>> m_fields;
    std::vector<Operation> m_operations;
};

template <class T>
const Class& Object::ClassFor()
{
    return Class::Of<T>();
}

} // namespace engine
