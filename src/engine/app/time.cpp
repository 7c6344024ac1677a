#include "engine/app/time.h"

namespace engine::time {

namespace {

struct Clock {
    double now = 0;
    double physics = 0; // engine time that physics has yet to live through
    float delta = 0;
    float realDelta = 0;
    float scale = 1;
    int frame = 0;
} s_clock;

} // namespace

double Now()
{
    return s_clock.now;
}

float Delta()
{
    return s_clock.delta;
}

float RealDelta()
{
    return s_clock.realDelta;
}

int Frame()
{
    return s_clock.frame;
}

float Scale()
{
    return s_clock.scale;
}

void SetScale(float scale)
{
    s_clock.scale = scale;
}

void Advance(float realDelta)
{
    s_clock.realDelta = realDelta;
    s_clock.delta = realDelta * s_clock.scale;
    s_clock.now += s_clock.delta;
    s_clock.physics += s_clock.delta;
    ++s_clock.frame;
}

bool TakePhysicsStep()
{
    constexpr double ALMOST = 1e-6; // lengths of frames don't add up exactly
    if (s_clock.physics + ALMOST < STEP)
        return false;
    s_clock.physics -= STEP;
    return true;
}

} // namespace engine::time
