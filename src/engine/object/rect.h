#pragma once

#include "engine/object/component.h"

#include <glm/vec2.hpp>

#include <array>
#include <string_view>
#include <vector>

namespace engine {

// Four distances from the edges of a rectangle.
struct Sides {
    static constexpr const char* WRITTEN = "one number, or four: left, bottom, right, top";

    glm::vec2 least{0, 0}; // left, bottom
    glm::vec2 most{0, 0};  // right, top
};

// What an object wants along one axis: the widest of what its components want.
struct Wanted {
    float least = 0;
    float preferred = 0;
    float flexible = 0;     // its share of what its group has left over
    bool fits = false;      // it takes its preferred size by itself
    bool takesPlace = true; // in its group

    void Cover(const Wanted& other)
    {
        least = std::max(least, other.least);
        preferred = std::max(preferred, other.preferred);
        flexible = std::max(flexible, other.flexible);
    }
};

// The place and size of an object of the interface, told relative to its parent's rectangle. A rectangle is tied to two
// points of its parent (its anchors, 0 to 1) that are one and the same for a fixed size, and lie apart where it stretches
// along. Everything is right again on the next line of code, for all that lies below too.
class Rect : public Component {
public:
    // The real size, whatever the anchors are.
    glm::vec2 Size() const { return m_size; }
    float Width() const { return m_size.x; }
    float Height() const { return m_size.y; }
    void SetSize(glm::vec2 size);
    void SetWidth(float width) { SetSize({width, m_size.y}); }
    void SetHeight(float height) { SetSize({m_size.x, height}); }

    // From the anchors to the pivot.
    glm::vec2 AnchoredPosition() const { return m_position; }
    void SetAnchoredPosition(glm::vec2 position);

    glm::vec2 Pivot() const { return m_pivot; }
    void SetPivot(glm::vec2 pivot);
    glm::vec2 AnchorMin() const { return m_anchorMin; }
    glm::vec2 AnchorMax() const { return m_anchorMax; }
    // Keeps the anchored position and what the size is beyond the anchors.
    void SetAnchors(glm::vec2 min, glm::vec2 max);
    // Covers its parent, but for margins.
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);
    // What it lies in while no rectangle is above it: from 0 0 to here.
    void SetRoom(glm::vec2 size);

    // In its own coordinates, whose origin is the pivot.
    glm::vec2 Min() const { return -m_pivot * m_size; }
    glm::vec2 Max() const { return Min() + m_size; }
    bool Contains(glm::vec2 worldPoint) const;
    // In the world: left bottom, left top, right top, right bottom.
    std::array<glm::vec2, 4> Corners() const;

    // Called on real changes of the size only; a later one replaces it.
    void OnSizeChange(Callback<void()> callback)
    {
        m_sizeChanged = std::move(callback);
        m_toldSize = m_size;
    }

    // Something here wants another size or place: this frame's layout covers it, or RebuildLayout() before that.
    void NeedLayout();
    const Wanted& Wants(int axis) const { return m_wanted[size_t(axis)]; }
    // The last child, if it is all that changed since the last layout: a list that grows row by row isn't walked each time.
    Rect* OnlyLastChanged() const;
    // Keeps its size, whatever becomes of its parent.
    void Loosen();
    // Ties it to the left (axis 0) or the top (axis 1) of its parent, as groups do with their children.
    void SetAlong(int axis, float inset, float size);

    // As templates tell it, in the attributes of an object:
    //   at      a point of the parent that this rectangle touches with the same point of its own: "center", "top",
    //           "bottom-left" ...; or "fill", or an edge or line to stretch along: "fill-top", "fill-x", "fill-right" ...
    //   pos     from there; size, pivot
    //   margin  where it stretches: one number, or left, bottom, right, top
    struct Start {
        glm::vec2 anchorMin{0.5f, 0.5f};
        glm::vec2 anchorMax{0.5f, 0.5f};
        glm::vec2 pivot{0.5f, 0.5f};
        glm::vec2 position{0, 0};
        glm::vec2 extra{100, 100};
    };
    void Begin(const Start& start);

private:
    friend class Object;
    friend class Layout;

    // Works out size and position anew, because the parent or something of its own changed.
    void Place();
    void PlaceIn(const Rect* parent);
    // The object was moved by its transform: the anchored position follows.
    void FollowPosition();
    // Where the pivot stands, in the parent's coordinates, while the anchored position is 0.
    glm::vec2 ReferenceIn(const Rect* parent) const;
    glm::vec2 SizeOf(const Rect* parent) const { return parent ? parent->m_size : m_room; }
    void PlaceChildren();
    Rect* ParentRect() const;
    // Whoever lays this out hears that there is something to do.
    void TellParent();
    // It is the top of its tree, and can be seen again.
    void ListIfTop();
    void LeaveParent();
    void NoteChild(Rect* child);
    void MarkForLayout();
    void MovedByHand();
    void TellSize();

    // The tops of trees that the next layout covers.
    static inline std::vector<Ref<Rect>> s_toLayOut;
    // While a layout runs: who hears at its end that its size changed. None at other times.
    static inline std::vector<Ref<Rect>>* s_resized = nullptr;

    glm::vec2 m_anchorMin{0.5f, 0.5f};
    glm::vec2 m_anchorMax{0.5f, 0.5f};
    glm::vec2 m_pivot{0.5f, 0.5f};
    glm::vec2 m_position{0, 0};
    glm::vec2 m_extra{100, 100}; // the size beyond the anchors
    glm::vec2 m_size{100, 100};
    glm::vec2 m_toldSize{100, 100};
    glm::vec2 m_room{0, 0};
    Callback<void()> m_sizeChanged;
    int m_changing = 0;
    bool m_placing = false;
    // What needs layout has only ancestors that do, up to the first that is switched off.
    bool m_needsLayout = true;
    bool m_childMoved = false; // by hand; its group puts it back at the next rebuild
    // Which children need layout: none, one that is known, or any. A long list that gets one more row isn't walked for it.
    enum class Which : uint8_t { None, One, Any } m_which = Which::Any;
    Rect* m_one = nullptr;
    std::array<Wanted, 2> m_wanted;
};

} // namespace engine
