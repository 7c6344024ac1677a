#pragma once

#include "engine/object/component.h"

#include <glm/vec2.hpp>

// Marks an area for those who design a place. The game does nothing with it; ./drive draws all areas when it is asked to
// "show triggers".
class WayfenArea : public engine::Component {
private:
    friend void Register(engine::ClassOf<WayfenArea>&);

    bool bDrawGizmos = false;
    glm::vec2 v2LerpDist{0, 0};
};
