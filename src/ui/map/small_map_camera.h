#pragma once

#include "engine/ui/scroll_view.h"

// The view of a place from above. One drags it, and zooms it with two fingers or the wheel: what lies under them stays there.
// It never shows more than the map.
class CUISmallmapCamera : public engine::ScrollView {
public:
    // The map's size, seen as a whole.
    void Begin(glm::vec2 v2Size);

    float GetScale() const { return Content()->LocalScale().x; }
    // What one sees of the map, in its units.
    engine::Box GetView() const;
    engine::Event<> scaled;

    void OnWheel(glm::vec2 pixel, float notches) override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;
    void OnLate() override;

private:
    static constexpr float ZOOM_SPEED = 10; // how fast the zoom comes to where it is wanted, per second
    static constexpr float WHEEL = 0.15f;   // by so much a notch

    struct sFinger {
        int id;
        glm::vec2 v2Pos;
    };

    void Follow(const engine::PointerEvent& event);
    void Zoom(float fScale, glm::vec2 v2Center);
    void ShowScale(float fScale);

    std::vector<sFinger> m_listFinger; // on the map
    bool m_bIsPinching = false;        // there were two: the last one drags nothing
    glm::vec2 m_v2View{0, 0};
    float m_fScaleMin = 1;
    float m_fScaleWanted = 1;
    glm::vec2 m_v2Center{0, 0}; // what stays in its place, in the world of the canvas
};
