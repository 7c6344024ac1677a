#pragma once

#include <cstdint>

namespace engine {

// The source of all chance. After the same seed the same numbers come; without one every run is different. Other threads
// have rows of numbers of their own.
void SeedRandom(uint32_t seed);

// A whole number from low, included, to high, excluded; low when there is nothing between.
int32_t Random(int32_t low, int32_t high);
// A fraction from low to high: Random(0.5f, 1.0f).
float Random(float low, float high);

// The same for what is only seen and heard. It has a row of its own: one spark or cry more changes nothing that happens.
int32_t RandomLook(int32_t low, int32_t high);
float RandomLook(float low, float high);

} // namespace engine
