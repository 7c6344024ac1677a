/*
 * Draws numbers from two Mersenne twisters that each thread owns, seeded at random until
 * SeedRandom restarts those of the calling thread.
 */
#include "engine/app/random.h"

#include <random>

namespace engine {

namespace {

thread_local std::mt19937 s_chance(std::random_device{}());
thread_local std::mt19937 s_looks(std::random_device{}());

int32_t Draw(std::mt19937& row, int32_t low, int32_t high)
{
    // The distribution includes both its ends, hence high - 1: 0 and 6 give 0 to 5. An empty range
    // draws nothing from the row.
    return high <= low ? low : std::uniform_int_distribution<int32_t>(low, high - 1)(row);
}

float Draw(std::mt19937& row, float low, float high)
{
    return low + (high - low) * std::generate_canonical<float, 24>(row);
}

} // namespace

void SeedRandom(uint32_t seed)
{
    s_chance.seed(seed);
    s_looks.seed(seed);
}

int32_t Random(int32_t low, int32_t high)
{
    return Draw(s_chance, low, high);
}

float Random(float low, float high)
{
    return Draw(s_chance, low, high);
}

int32_t RandomLook(int32_t low, int32_t high)
{
    return Draw(s_looks, low, high);
}

float RandomLook(float low, float high)
{
    return Draw(s_looks, low, high);
}

} // namespace engine
