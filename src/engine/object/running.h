#pragma once

#include "engine/object/component.h"

#include <vector>

namespace engine {

// Components that run, each from the moment in which it begins to until the one in which it stops, whatever stops it.
// During a walk they may come and go, and be walked again: who left isn't visited any more, who came is from the next
// walk on.
class RunningList {
public:
    using IsBefore = bool (*)(const Component& a, const Component& b);

    // `place` is where a component keeps its index in this list. Without an order they stand as they began to run.
    explicit RunningList(uint32_t Component::*place, IsBefore isBefore = nullptr) : m_place(place), m_isBefore(isBefore)
    {}

    void Add(Component& component);
    void Remove(Component& component);
    void NeedOrder() { m_isTidy = false; }

    template <class Kind>
    class Walk {
    public:
        explicit Walk(RunningList& list) : m_list(list), m_count(list.BeginWalk()) {}
        ~Walk() { --m_list.m_walks; }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;

        struct Iterator {
            const Walk& walk;
            size_t at;
            Kind& operator*() const { return static_cast<Kind&>(*walk.m_list.m_components[at]); }
            Iterator& operator++()
            {
                at = walk.NextFrom(at + 1);
                return *this;
            }
            bool operator!=(std::nullptr_t) const { return at < walk.m_count; }
        };
        Iterator begin() const { return {*this, NextFrom(0)}; }
        std::nullptr_t end() const { return nullptr; }

    private:
        size_t NextFrom(size_t at) const
        {
            while (at < m_count && !m_list.m_components[at])
                ++at;
            return at;
        }

        RunningList& m_list;
        const size_t m_count;
    };

private:
    size_t BeginWalk();
    void Tidy();

    std::vector<Component*> m_components; // none where one left; closed up before the next walk
    uint32_t Component::*m_place;
    IsBefore m_isBefore;
    bool m_isTidy = true;
    int m_walks = 0;
};

// Base of the components that a system visits or asks by itself: cameras, renderers, canvases, bodies, animators.
//
//   class Camera : public Listed<Camera> { ... };
//   for (Camera& camera : Camera::Running()) ...
//
// They come in the order in which they were made, which for those of a template is depth first; switching one off and on
// doesn't change its place. A kind with an order of its own has an IsBefore(), and calls NeedOrder() when that changes.
template <class Kind, class Base = Component>
class Listed : public Base {
public:
    static RunningList::Walk<Kind> Running() { return RunningList::Walk<Kind>(ListOfKind()); }

    static RunningList& ListOfKind()
    {
        static RunningList list(&Component::m_listIndex, [](const Component& a, const Component& b) {
            const Kind& one = static_cast<const Kind&>(a);
            const Kind& other = static_cast<const Kind&>(b);
            return one.IsBefore(other) || (!other.IsBefore(one) && one.m_birth < other.m_birth);
        });
        return list;
    }

protected:
    bool IsBefore(const Kind&) const { return false; }
    static void NeedOrder() { ListOfKind().NeedOrder(); }

private:
    static inline uint64_t s_births = 0;
    uint64_t m_birth = ++s_births;
};

} // namespace engine
