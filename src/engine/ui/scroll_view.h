#pragma once

#include "engine/object/rect.h"
#include "engine/ui/pointers.h"

namespace engine {

// Shows a part of a larger content, which follows the finger and glides on. It takes a pointer over once that has moved
// some units: a button that was pressed inside hears its up and no click. Content shorter than the view rests at its top
// left corner.
class ScrollView : public Component {
public:
    using NeedsRect = void; // see HookRect

    // 0 to 1 from the left bottom end of the content; 1 is the top.
    glm::vec2 Position() const;
    void SetPosition(glm::vec2 position);
    void ScrollToTop() { SetPosition({0, 1}); }
    // By so many units, and no further than there is something.
    void Scroll(glm::vec2 units);
    // Until that object is in the middle, or as near to it as the content lets it.
    void ScrollTo(const Object& target) { Scroll(WayTo(target)); }
    // The same within that time, and then it calls back; not if something else moves the content meanwhile. Nobody asks for it
    // yet.
    void ScrollTo(const Object& target, Callback<void()> reached, float seconds = 0.15f);
    void StopMoving()
    {
        m_speed = {0, 0};
        m_wayTime = 0;
    }
    Object* Content() const { return m_content.Get(); }
    void SetContent(Object* content) { m_content = content; }

    Event<> scrolled;

    // The wheel, turned away from oneself by so many notches, over this pixel.
    virtual void OnWheel(glm::vec2 pixel, float notches);
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnLate() override;

protected:
    friend void Register(ClassOf<ScrollView>&);

    // How a drag of this many units, and the gliding after it, move the content; others may turn or bound it differently.
    virtual void MoveByDrag(glm::vec2 units);
    virtual void Glide(float seconds);

    // How far the content sticks out of its bounds: what it has to go back.
    glm::vec2 Overhang() const;
    void MoveContent(glm::vec2 units);

private:
    glm::vec2 Room() const; // how far the content can move
    glm::vec2 WayTo(const Object& target) const;
    void GoOn(float seconds);

    Ref<Object> m_content;
    bool m_horizontal = false;
    bool m_vertical = true;
    bool m_elastic = true;
    glm::vec2 m_dragged{0, 0};    // since the press
    glm::vec2 m_draggedNow{0, 0}; // in this frame
    glm::vec2 m_speed{0, 0};      // units a second
    glm::vec2 m_way{0, 0};        // that is left to where it is to be
    float m_wayTime = 0;          // and the seconds for it
    Callback<void()> m_reached;
    int m_pointer = -1;
    bool m_hasTakenOver = false;
};

} // namespace engine
