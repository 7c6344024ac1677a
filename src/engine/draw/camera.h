#pragma once

#include "engine/object/component.h"
#include "engine/object/matrix.h"

#include <vector>

namespace engine {

// Looks at the world from above and draws it over the whole screen. It stands where its object is.
class Camera : public Component {
public:
    // Half the height that it sees, in world units.
    float Size() const { return m_size; }
    void SetSize(float size) { m_size = size; }
    // How far it sees; with 0 it draws no world.
    float Far() const { return m_far; }
    void SetFar(float far) { m_far = far; }

    float PixelsPerUnit() const;
    // From the world to pixels.
    Matrix View() const;
    glm::vec2 ToWorld(glm::vec2 pixel) const;
    glm::vec2 ToScreen(glm::vec2 point) const;

    // The cameras that run, in the order in which they draw.
    static std::vector<Camera*> InOrder();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend void Register(ClassOf<Camera>&);

    float m_size = 3.75f;
    float m_far = 1000;
    int m_order = 0;

    static inline std::vector<Camera*> s_running;
};

} // namespace engine
