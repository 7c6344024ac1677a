#include "engine/object/register.h"
#include "plots/actors.h"

namespace {

// Whoever is played keeps her eyes on this as long as it is there, also while a scene makes her step back from it.
struct CLookedAt : engine::Component {
    void OnFrame() override { Turn(FigureOf(Player()), GetObject().Position()); }
};
const engine::Registered<CLookedAt> s_lookedAt;

} // namespace
