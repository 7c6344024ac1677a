#pragma once

#include "engine/ui/control.h"
#include "engine/ui/image.h"

namespace engine {

// A number between two others, drawn from left to right. Its fill and its handle are children that it stretches and moves
// by their anchors; of a picture, a ring for instance, it shows a part. The two limits may be the same.
class Slider : public Control {
public:
    Event<float> changed;

    float Value() const { return m_value; }
    // Kept between the limits. Only a real change is told.
    void SetValue(float value);
    void SetLimits(float min, float max);
    float Min() const { return m_min; }
    // 0 to 1 between the limits; 0 where they are the same.
    float Part() const { return m_max > m_min ? (m_value - m_min) / (m_max - m_min) : 0; }

    void OnCreated() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    friend void Register(ClassOf<Slider>&);

    float Allowed(float value) const;
    void Follow(const PointerEvent& event);
    void ShowValue();

    float m_value = 0;
    float m_min = 0;
    float m_max = 1;
    bool m_whole = false; // whole numbers only
    bool m_fixed = false; // shows a value and takes no pointers
    Ref<Object> m_fill;
    Ref<Object> m_handle;
    Ref<Image> m_picture;
};

} // namespace engine
