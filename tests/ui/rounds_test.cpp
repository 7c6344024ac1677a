#include "support/played_test.h"

#include <malloc.h>

namespace {

using Rounds = PlayedTest;

size_t Components()
{
    size_t count = 0;
    for (engine::Object& root : engine::World::Get().Roots())
        count += root.GetAllBelow<engine::Component>().size();
    return count;
}

// A world that was played and left, again and again, takes no more than the first few did.
TEST_F(Rounds, LeaveNothingBehind)
{
    constexpr int STEEPWOOD = 4, FIRST = 6, STRETCHES = 4, MORE = 6;
    constexpr float ECHO = 15; // seconds until the last sound is over
    const auto playOnce = [this] {
        Launch();
        CGameWorld::Active()->GoToScene(STEEPWOOD, 0);
        Frames(20);
        Leave();
        Frames(2);
    };
    Leave();
    for (int i = 0; i < FIRST; ++i)
        playOnce();
    Seconds(ECHO);
    const size_t components = Components();
    double least =
        std::numeric_limits<double>::max(); // others work beside it: only what grows each time was left behind
    for (int stretch = 0; stretch < STRETCHES; ++stretch) {
        const size_t heap = mallinfo2().uordblks;
        for (int i = 0; i < MORE; ++i)
            playOnce();
        Seconds(ECHO);
        least = std::min(least, (double(mallinfo2().uordblks) - double(heap)) / MORE);
    }
    EXPECT_EQ(Components(), components);
    EXPECT_LT(least, 2000) << "bytes a round, besides what the log says of it";
}

} // namespace
