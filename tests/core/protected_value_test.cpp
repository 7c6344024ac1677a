#include "core/protected_value.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

TEST(ProtectedValue, CalculatesLikeANumber)
{
    const inte five = 5;
    const inte seven = 7;
    EXPECT_EQ(five + seven, 12);
    EXPECT_EQ(3 - seven, -4);
    EXPECT_EQ(seven / 2, 3);
    EXPECT_EQ(inte(-7) / inte(2), -3);
    EXPECT_EQ(five / 0, 0);
    EXPECT_EQ(inte(inte::MAX_VALUE) + 1, inte::MIN_VALUE);
    EXPECT_EQ(inte(inte::MIN_VALUE) / -1, inte::MIN_VALUE);
    EXPECT_TRUE(five < seven && five != seven && five == inte(5) && five >= 5);
    EXPECT_EQ(seven.ToString(), "7");

    EXPECT_FLOAT_EQ(floate(1.5f) * floate(2), 3);
    EXPECT_EQ(floate(1) / 0, 0);
    EXPECT_NEAR(seven * 0.5f, 3.5f, 1e-6f);

    inte sum = 3;
    sum += 4;
    sum -= five;
    EXPECT_EQ(sum, 2);
}

TEST(ProtectedValue, NeverStandsPlainlyInMemory)
{
    for (int i = 0; i < 2000; ++i) {
        const inte value = 5;
        int32_t raw;
        std::memcpy(&raw, &value, sizeof raw);
        EXPECT_GE(raw, 7);
        EXPECT_LE(raw, 1004);
    }
}

TEST(ProtectedValue, AFloatBeyondItsLimitsStays)
{
    floate value(1000000.0f);
    value.SetNum(5);
    EXPECT_EQ(value, 1000000);
    floate edge(999999.0f);
    edge.SetNum(5);
    EXPECT_EQ(edge, 5);
}

} // namespace
