#include "character/character_states.h"
#include "character/player_root.h"
#include "core/event/listen.h"
#include "engine/object/register.h"
#include "engine/object/running.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "ui/game/makes_room.h"

// Whoever reads a window sees nobody come: until it closes, nobody strikes, and it gets no later. What one has begun, a
// bandage or the way home, takes its time and its risk all the same: the fight is held when that is done. Talks and the
// player's death see to the fights themselves, also for the windows that they open.
class CHoldsFights : public engine::Listed<CHoldsFights> {
public:
    // Whoever lets go of the fights, a talk that lay over it: it takes them again.
    void OnCreated() override { On<eMSG::Game_Fight_Resume>(*this, &CHoldsFights::LetGo); }
    void OnEnabled() override { m_bMayHold = !CMakesRoom::IsNeeded(); }
    void OnFrame() override
    {
        if (!m_bMayHold || m_bHolds || IsPlayerBusy())
            return;
        Hold(true);
        Fire<eMSG::Game_Fight_Pause>();
    }
    // One window may lie over another.
    void OnDisabled() override
    {
        if (!m_bHolds)
            return;
        Hold(false);
        for (const CHoldsFights& other : Running()) {
            if (other.m_bHolds)
                return;
        }
        Fire<eMSG::Game_Fight_Resume>();
    }

private:
    void LetGo() { Hold(false); }
    void Hold(bool bHolds)
    {
        auto* pClock = Played::DirectorPart<CClockPart>();
        if (std::exchange(m_bHolds, bHolds) != bHolds && pClock)
            bHolds ? pClock->PauseClock() : pClock->ResumeClock();
    }
    static bool IsPlayerBusy()
    {
        const auto* pStates = Played::CharacterPart<CCharacterStates>();
        const CPlayerRoot* pRoot = CPlayerRoot::Get();
        return (pStates && pStates->GetCurState() == eCharacterState::Operate) || (pRoot && pRoot->IsUsingMateriel());
    }

    bool m_bMayHold = false;
    bool m_bHolds = false;
};
static const engine::Registered<CHoldsFights> s_registered;
