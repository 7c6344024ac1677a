#pragma once

#include "engine/object/component.h"
#include "engine/object/matrix.h"
#include "engine/object/shared_name.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Rect;

// What a search may pass over. "Active only" leaves out what is switched off between the searched object and the found
// one; what stands above the searched object doesn't matter, since lists are filled while their window is still hidden.
enum class Search { All, ActiveOnly };

// Whether the game can live without what it looks for. What is needed and missing is recorded, and a test fails on it.
enum class Need { Required, Optional };

// A thing in the world or in the interface: a name, a place, components, and children that move with it.
class Object final : public Tracked {
public:
    // A new, active object, last among its parent's children or without a parent.
    static Object& Make(std::string_view name, Object* parent = nullptr);

    const std::string& Name() const { return m_name.Text(); }
    void SetName(std::string_view name) { m_name = SharedName(name); }
    // "UI_Main/Bt_Start/Lb_Text", for the log.
    std::string Path() const;

    // All three ways take the object out of searches, child lists, layout and hit tests at once, and make every Ref to it
    // false; its memory stays until the end of the frame. Its last hooks run at the end of the frame, or, with
    // DestroyNow(), inside the call.
    void Destroy();
    void DestroyAfter(float seconds);
    void DestroyNow();

    // The flag of this object alone. A window asks this one.
    bool IsActive() const { return m_active; }
    void SetActive(bool active);
    // Active with all its ancestors.
    bool IsActiveInTree() const { return m_activeInTree; }

    // --- Tree

    Object* Parent() const { return m_parent; }
    bool IsBelow(const Object& ancestor) const;
    // Changes nothing of how it looks from its new parent, or, keeping its world place, nothing of how it looks at all.
    void SetParent(Object* parent);
    void SetParentKeepWorldPlace(Object* parent);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);

    int ChildCount() const { return m_children.count; }
    Object* Child(int index) const;

    // Walks the children in order. They may be moved and destroyed meanwhile.
    class ChildRange {
    public:
        struct Iterator {
            const Object* parent;
            Object* at;
            Object* next;
            Object& operator*() const { return *at; }
            Iterator& operator++();
            bool operator!=(std::nullptr_t) const { return at != nullptr; }
        };
        explicit ChildRange(Object* first) : m_first(first) {}
        Iterator begin() const { return m_first ? Iterator{m_first->m_parent, m_first, m_first->m_next} : Iterator{}; }
        std::nullptr_t end() const { return nullptr; }

    private:
        Object* m_first;
    };
    ChildRange Children() const { return ChildRange(m_children.first); }

    // Depth first, this object and inactive ones included; the first one of that name.
    Object* Find(std::string_view name, Need need = Need::Required);
    // "Panel/Title": each name is looked for below the one before.
    Object* FindPath(std::string_view path, Need need = Need::Required);
    // Among the objects without a parent.
    static Object* FindRoot(std::string_view name);

    // --- Components. A search by type finds subclasses and interfaces too.

    template <class T>
    T& Add()
    {
        auto component = std::make_unique<T>();
        T& added = *component;
        Attach(std::move(component), ClassFor<T>());
        return added;
    }

    template <class T>
    T* Get() const
    {
        for (const auto& component : m_components) {
            if (T* found = As<T>(component.get()); found && !component->IsGone())
                return found;
        }
        return nullptr;
    }
    template <class T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    // On this object or below it.
    template <class T>
    T* GetBelow(Search search = Search::All) const
    {
        if (T* found = Get<T>())
            return found;
        for (Object& child : Children()) {
            if (search == Search::ActiveOnly && !child.IsActive())
                continue;
            if (T* found = child.GetBelow<T>(search))
                return found;
        }
        return nullptr;
    }
    // The same; when there is none, it is recorded like an object that is missing.
    template <class T>
    T* NeedBelow() const
    {
        T* found = GetBelow<T>();
        if (!found)
            RecordMissing(ClassFor<T>());
        return found;
    }
    // On this object or above it.
    template <class T>
    T* GetAbove() const
    {
        for (const Object* object = this; object; object = object->m_parent) {
            if (T* found = object->Get<T>())
                return found;
        }
        return nullptr;
    }
    // On this object and below it, in tree order.
    template <class T>
    std::vector<T*> GetAllBelow(Search search = Search::All) const
    {
        std::vector<T*> found;
        CollectBelow(search, found);
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_components; }
    static void Remove(Component& component);

    // Calls the registered operation of the first component that has one of this name.
    bool Call(std::string_view operation, std::string_view argument = {}, Need need = Need::Required);

    // --- Place. World units, degrees counter-clockwise; an angle is read back in 0 to 360.

    glm::vec2 LocalPosition() const { return m_position; }
    float LocalRotation() const { return m_rotation; }
    glm::vec2 LocalScale() const { return m_scale; }
    void SetLocalPosition(glm::vec2 position);
    void SetLocalRotation(float degrees);
    void SetLocalScale(glm::vec2 scale);
    void SetLocalPlace(glm::vec2 position, float degrees, glm::vec2 scale);

    glm::vec2 Position() const { return WorldMatrix().origin; }
    // Mirrored by what is above it, it turns the other way round; with its scale this is all that it looks like.
    float Rotation() const;
    glm::vec2 Scale() const;
    void SetPosition(glm::vec2 position);
    void SetRotation(float degrees);

    const Matrix& WorldMatrix() const;

    // Its rectangle, if it belongs to the interface.
    Rect* GetRect() const { return m_rect; }

    Object() = default;
    ~Object() override;

private:
    friend class World;
    friend class Template;
    friend class Component;
    friend class Rect;
    struct ChildList {
        Object* first = nullptr;
        Object* last = nullptr;
        int count = 0;
    };

    template <class T>
    static T* As(Component* component);
    template <class T>
    void CollectBelow(Search search, std::vector<T*>& found) const
    {
        for (const auto& component : m_components) {
            if (T* match = As<T>(component.get()); match && !component->IsGone())
                found.push_back(match);
        }
        for (Object& child : Children()) {
            if (search == Search::All || child.IsActive())
                child.CollectBelow(search, found);
        }
    }
    template <class T>
    static const Class& ClassFor();
    static Object* FindNamed(Object& object, const SharedName& name);

    void RecordMissing(const Class& type) const;
    void Attach(std::unique_ptr<Component> component, const Class& type);
    ChildList& Siblings() const;
    void Link(Object* parent, Object* before);
    void Unlink();
    bool IsChildOf(const Object* parent) const { return m_parent == parent && (parent || !IsGone()); }
    bool MoveTo(Object* parent);
    void RefreshActive();
    void MarkWorldDirty();
    bool IsMirrored() const { return WorldMatrix().Area() < 0; }
    void Leave();
    void EndHooks();

    SharedName m_name;
    Object* m_parent = nullptr;
    Object* m_previous = nullptr;
    Object* m_next = nullptr;
    ChildList m_children;
    std::vector<std::unique_ptr<Component>> m_components;
    Rect* m_rect = nullptr;

    glm::vec2 m_position{0, 0};
    glm::vec2 m_scale{1, 1};
    float m_rotation = 0;
    mutable bool m_worldDirty = true;
    bool m_active = true;
    bool m_activeInTree = false;
    mutable Matrix m_world;
};

inline Object::ChildRange::Iterator& Object::ChildRange::Iterator::operator++()
{
    if (next && !next->IsChildOf(parent)) // it went meanwhile
        next = at->IsChildOf(parent) ? at->m_next : nullptr;
    at = next;
    next = at ? at->m_next : nullptr;
    return *this;
}

namespace detail {

enum class Answer : uint8_t { NotAsked, No, Yes };
template <class T>
inline std::vector<Answer> s_isOne; // by the index of a class

} // namespace detail

// As dynamic_cast, which takes its time: it is asked once for each class.
template <class T>
T* Object::As(Component* component)
{
    std::vector<detail::Answer>& answers = detail::s_isOne<T>;
    if (component->m_classIndex >= answers.size())
        answers.resize(component->m_classIndex + 1);
    detail::Answer& isOne = answers[component->m_classIndex];
    if (isOne == detail::Answer::NotAsked)
        isOne = dynamic_cast<T*>(component) ? detail::Answer::Yes : detail::Answer::No;
    if (isOne == detail::Answer::No)
        return nullptr;
    if constexpr (requires { static_cast<T*>(component); })
        return static_cast<T*>(component);
    else
        return dynamic_cast<T*>(component); // an interface that is no component
}

} // namespace engine

#include "engine/object/class.h"
