#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

namespace engine {

// Whoever runs this has to be seen under a tree: what stands high over him grows thin there.
class Revealed : public Listed<Revealed> {
public:
    // From now on, or no longer. It comes and goes softly.
    void Show(bool show);
    void OnLate() override;

    // How much of a picture is seen that covers the box. `place` leads from there to the world.
    static float AlphaOf(const Matrix& place, const Box& box);

private:
    bool m_isShown = true;
    float m_share = 0; // of what grows thin
    glm::vec2 m_place{0, 0};
};

} // namespace engine
