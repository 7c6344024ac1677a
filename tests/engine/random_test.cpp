/*
 * Draws from the seeded generator to check its ranges, and that RandomLook leaves the sequence
 * behind Random untouched.
 */
#include "engine/app/random.h"

#include <gtest/gtest.h>

#include <set>

namespace {

TEST(RandomTest, WholeNumbersStayBelowTheHighOneAndFractionsFillTheRange)
{
    engine::SeedRandom(1);
    std::set<int32_t> whole;
    std::set<int> tenths;
    for (int i = 0; i < 1000; ++i) {
        whole.insert(engine::Random(2, 5));
        // Cuts 0.73 down to 7, so a 10 in the set would mean that the upper end itself was drawn.
        tenths.insert(int(engine::Random(0.5f, 1.0f) * 10));
    }
    EXPECT_EQ(whole, (std::set<int32_t>{2, 3, 4}));
    EXPECT_EQ(tenths, (std::set<int>{5, 6, 7, 8, 9}));
    EXPECT_EQ(engine::Random(3, 3), 3);
}

TEST(RandomTest, WhatIsOnlySeenChangesNothingThatHappens)
{
    std::set<int32_t> drawn;
    // If RandomLook used up numbers of the same sequence, the round with three looks would draw
    // another number and the set would hold two.
    for (const int looks : {0, 3}) {
        engine::SeedRandom(1);
        for (int i = 0; i < looks; ++i)
            engine::RandomLook(0.0f, 1.0f);
        drawn.insert(engine::Random(0, 1'000'000));
    }
    EXPECT_EQ(drawn.size(), 1u);
}

} // namespace
