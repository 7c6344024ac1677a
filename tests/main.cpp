#include "engine/app/random.h"

#include <gtest/gtest.h>

namespace {

// Each test has the same chance every time, whichever ran before it.
struct SameChance : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { engine::SeedRandom(1); }
};

} // namespace

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new SameChance);
    return RUN_ALL_TESTS();
}
