#include "character/character_states.h"
#include "entity/director.h"
#include "entity/game_world.h"
#include "support/memory_save.h"
#include "support/window_test.h"

#include <glm/geometric.hpp>

namespace {

using State = eCharacterState;

// The first person at home, with the controls of the game's screen.
class ControlsTest : public WindowTest {
protected:
    ControlsTest()
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal::CreateClientGlobal();
        CClientGlobal::Instance()->GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Survival);
        Frames(2);
    }
    static CCharacter& Ines() { return *EntitySystem().GetDirector()->GetCurrentCharacter(); }
    static CCharacterStates& States() { return *Ines().GetPart<CCharacterStates>(); }
    static void Finger(engine::input::PointerInput::Kind kind, glm::vec2 pixel, int id = 0)
    {
        engine::input::Push(engine::input::PointerInput{kind, id, pixel});
    }
    static void Steer(glm::vec2 way) { engine::input::Push(engine::input::SteerInput{way}); }

    MemorySave m_save;
};

TEST_F(ControlsTest, KeysWalkAtTheSpeedOfTheCharacterAndStopWithTheKey)
{
    const glm::vec2 from = Ines().GetPlayerPos();
    Steer({1, 0});
    Frames(31);
    EXPECT_EQ(States().GetCurState(), State::Run);
    const glm::vec2 way = Ines().GetPlayerPos() - from;
    EXPECT_NEAR(way.x, 310 * 1.3f / 100 / 2, 0.1f);
    EXPECT_NEAR(Ines().GetPlayerDirection(), 0, 0.1f);
    Steer({0, 0});
    Frames(2);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

} // namespace
