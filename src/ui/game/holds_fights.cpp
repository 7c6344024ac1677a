#include "core/event/listen.h"
#include "engine/object/register.h"
#include "engine/object/running.h"
#include "ui/game/makes_room.h"

// Whoever reads a window sees nobody come: until it closes, nobody strikes. Talks and the player's death see to that themselves,
// also for the windows that they open.
class CHoldsFights : public engine::Listed<CHoldsFights> {
public:
    void OnEnabled() override
    {
        const bool bIsBeingMade = !GetObject().Parent();
        m_bHolds = !bIsBeingMade && !CMakesRoom::IsNeeded();
        if (m_bHolds)
            Fire<eMSG::Game_Fight_Pause>();
    }
    // One window may lie over another.
    void OnDisabled() override
    {
        if (!std::exchange(m_bHolds, false))
            return;
        for (const CHoldsFights& other : Running()) {
            if (other.m_bHolds)
                return;
        }
        Fire<eMSG::Game_Fight_Resume>();
    }

private:
    bool m_bHolds = false;
};
static const engine::Registered<CHoldsFights> s_registered;
