#include "engine/app/random.h"

#include <random>

namespace engine {

namespace {

thread_local std::mt19937 s_generator(std::random_device{}());

} // namespace

void SeedRandom(uint32_t seed)
{
    s_generator.seed(seed);
}

int32_t Random(int32_t low, int32_t high)
{
    if (high <= low)
        return low;
    return std::uniform_int_distribution<int32_t>(low, high - 1)(s_generator);
}

float Random(float low, float high)
{
    return low + (high - low) * std::generate_canonical<float, 24>(s_generator);
}

} // namespace engine
