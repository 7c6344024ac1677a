#include "core/ui/layout.h"
#include "engine/draw/camera_control.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "plots/commands/world.h"
#include "script/plot.h"
#include "support/game_test.h"
#include "support/memory_save.h"

namespace {

// 520 comes before 510 here: after that its door would begin 515 first.
constexpr int32_t PLOTS[] = {501,  505,  520,  510,  515,  701,  1001,  1002,  1003,  1004,  1005, 1100, 1101,
                             1105, 2500, 2501, 2505, 2510, 2515, 2601,  2605,  2610,  2615,  2701, 3000, 3505,
                             3510, 3515, 3700, 3705, 5001, 5005, 5010,  6000,  6005,  6010,  6801, 6805, 6810,
                             6815, 9001, 9901, 9905, 9910, 9920, 20201, 20301, 20305, 20401, 22201};

constexpr int32_t LAST = 9920; // after it comes the end of the game

class StoryTest : public GameTest {
protected:
    StoryTest()
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal::CreateClientGlobal()->GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Survival);
        SkipFirstMorning();
    }
    // What the player sees, and whether they can move.
    static std::string Screen()
    {
        const auto says = [](bool is, const char* text) { return is ? text : ""; };
        const CLayoutBase* layout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout);
        const engine::Object* player = Played::Director()->GetPlayerWorldRoot();
        return fmt::format("{}{}", says(layout->IsVisable(), "screen "), says(player->IsActive(), "player "));
    }

    MemorySave m_save;
};

TEST_F(StoryTest, EveryPlotPlaysToItsEndAndGivesBackWhatItTook)
{
    const std::string before = Screen();
    for (const int32_t plot : PLOTS) {
        bool ended = false;
        ASSERT_TRUE(CPlotCommandMgr::Play(plot, {*CGameWorld::Active(), [&] { ended = true; }})) << plot;
        for (int i = 0; i < 600 && !ended; ++i) {
            engine::RunFrame(0.1f);
            CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog); // the player has heard enough
        }
        EXPECT_TRUE(ended) << plot;
        EXPECT_EQ(Screen(), plot == LAST ? "player " : before) << plot;
    }
}

TEST_F(StoryTest, WhoeverIsInterruptedHasAllBack)
{
    const std::string before = Screen();
    for (const int32_t plot : PLOTS) {
        CPlotCommandMgr::Play(plot);
        for (int i = 0; i < 30; ++i)
            engine::RunFrame(0.1f);
        CPlotCommandMgr::BreakOffCurPlot();
        EXPECT_EQ(Screen(), before) << plot;
    }
}

} // namespace
