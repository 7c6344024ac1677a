#pragma once

#include <cstdint>
#include <functional>
#include <type_traits>

namespace engine {

namespace detail {
// Of every slot. It is odd while something lives there; slot 0 belongs to empty Refs and never lives.
inline const uint32_t* s_generations = nullptr;

inline bool IsAlive(uint32_t slot, uint32_t generation)
{
    return (generation & 1) && s_generations[slot] == generation;
}
} // namespace detail

// Base of everything that a Ref can point to: objects, components, assets, and the game's own long-lived things.
// Destroying it, or telling it to forget its Refs, makes every Ref to it false at once.
class Tracked {
public:
    Tracked();
    Tracked(const Tracked&) : Tracked() {}
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked();

    bool IsGone() const { return !detail::IsAlive(m_slot, m_generation); }

protected:
    // The memory may live on for a while; for everyone else this is gone.
    void DropRefs();

private:
    template <class T>
    friend class Ref;
    friend class AnyRef;
    friend class Token;

    uint32_t m_slot;
    uint32_t m_generation;
};

// A pointer that turns false when its target is gone. This is how game code holds objects, components and assets.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_target(target)
    {
        if (target) {
            const Tracked& tracked = *target;
            m_slot = tracked.m_slot;
            m_generation = tracked.m_generation;
        }
    }
    Ref(T& target) : Ref(&target) {}
    template <class Derived>
        requires(std::is_convertible_v<Derived*, T*> && !std::is_same_v<Derived, T>)
    Ref(const Ref<Derived>& other) : m_target(other.m_target), m_slot(other.m_slot), m_generation(other.m_generation) {}

    T* Get() const { return m_target && detail::IsAlive(m_slot, m_generation) ? m_target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    template <class>
    friend class Ref;
    friend class AnyRef;

    T* m_target = nullptr;
    uint32_t m_slot = 0;
    uint32_t m_generation = 0;
};

// Answers only "is it still there", for holders that don't care what it is.
class AnyRef {
public:
    AnyRef() = default;
    AnyRef(const Tracked& target) : m_slot(target.m_slot), m_generation(target.m_generation) {}
    explicit operator bool() const { return detail::IsAlive(m_slot, m_generation); }
    friend bool operator==(const AnyRef&, const AnyRef&) = default;

private:
    uint32_t m_slot = 0;
    uint32_t m_generation = 0;
};

} // namespace engine
