#include "support/played_test.h"

namespace {

TEST_F(PlayedTest, TheWorldIsEnteredAndLeftAgainAndAgain)
{
    const auto playOnce = [this] {
        Leave();
        Frames(2);
        const std::string menu = engine::DumpWorld();
        Launch();
        Frames(2);
        return menu;
    };
    playOnce();
    const std::string menu = playOnce();
    for (int i = 0; i < 10; ++i)
        ASSERT_EQ(playOnce(), menu) << i;
}

} // namespace
