#include "engine/app/frame.h"

#include "engine/app/posted.h"
#include "engine/app/time.h"
#include "engine/object/world.h"

namespace engine {

namespace {

constexpr float NEAR = 0.004f;      // a measured step this close to 1/60 s counts as one
constexpr float LONGEST = 1 / 3.0f; // after a hitch the game goes on where it was, and doesn't leap

float s_owed = 0; // seconds that went by and weren't told yet
bool s_paused = false;
bool s_drawing = true;

// What it leaves out comes with a later one: else whoever has 50 frames a second would play slowly.
float StepFor(float measured)
{
    measured += std::exchange(s_owed, 0);
    if (std::abs(measured - time::STEP) >= NEAR)
        return std::clamp(measured, 0.001f, LONGEST);
    s_owed = measured - time::STEP;
    return time::STEP;
}

} // namespace

FrameSteps& Frame()
{
    static FrameSteps steps;
    return steps;
}

void SetPaused(bool paused)
{
    s_paused = paused;
}

bool IsPaused()
{
    return s_paused;
}

void SetDrawing(bool drawing)
{
    s_drawing = drawing;
}

void RunFrame(float measuredSeconds)
{
    FrameSteps& steps = Frame();
    if (s_paused) {
        RunPosted();
        steps.sound();
        return;
    }
    World& world = World::Get();
    time::Advance(StepFor(measuredSeconds));
    RunPosted();
    while (time::TakePhysicsStep()) {
        world.RunPhysicsStep();
        steps.physics();
    }
    steps.input();
    world.RunStartAndFrame();
    world.RunRoutinesAndCalls();
    steps.tweens();
    steps.animators();
    world.RunLate();
    steps.root();
    steps.layout();
    steps.sound();
    if (s_drawing)
        steps.draw();
    world.EndFrame();
}

} // namespace engine
