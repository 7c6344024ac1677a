#pragma once

#include "engine/ui/part.h"

namespace engine {

// Lets its object rise into its place and fade in, whenever asked to.
class Entrance : public InterfacePart {
public:
    void Begin(float delay);

    void Enter(Showing& showing) const override;

private:
    double m_start = -10;
};

} // namespace engine
