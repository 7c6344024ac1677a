#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

namespace engine {

// Looks at the world from above and draws it over the whole screen. It stands where its object is.
class Camera : public Listed<Camera> {
public:
    // Half the height that it sees, in world units.
    float Size() const { return m_size * m_sight; }
    void SetSize(float size) { m_size = size; }
    // What part of its size it sees, whoever sets that: 1, but for bad eyes.
    float Sight() const { return m_sight; }
    void SetSight(float sight) { m_sight = sight; }
    // Then its size is meant for a screen of 16 to 9, and on every other it sees as wide as there.
    void SetKeepsWidth(bool keeps) { m_keepsWidth = keeps; }
    // How far it looks beside its object, in world units, while something shakes it.
    glm::vec2 Shift() const { return m_shift; }
    void SetShift(glm::vec2 shift) { m_shift = shift; }
    // How far it sees; with 0 it draws no world.
    float Far() const { return m_far; }
    void SetFar(float far) { m_far = far; }

    float PixelsPerUnit() const;
    // From the world to pixels.
    Matrix View() const;
    glm::vec2 ToWorld(glm::vec2 pixel) const;
    glm::vec2 ToScreen(glm::vec2 point) const;

    // The one whose picture of the world lies on top; pointers go through it alone. None while there is no camera.
    static Camera* OnTop();

    // Those that run draw in this order.
    bool IsBefore(const Camera& other) const { return m_order < other.m_order; }

private:
    friend void Register(ClassOf<Camera>&);

    float m_size = 3.75f;
    float m_sight = 1;
    bool m_keepsWidth = false;
    glm::vec2 m_shift{0, 0};
    float m_far = 1000;
    int m_order = 0;
};

} // namespace engine
