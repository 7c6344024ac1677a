#include "engine/app/frame.h"

#include "engine/app/posted.h"
#include "engine/app/time.h"
#include "engine/object/world.h"

namespace engine {

namespace {

constexpr float NEAR = 0.004f;      // a measured step this close to 1/60 s counts as one
constexpr float LONGEST = 1 / 3.0f; // after a hitch the game goes on where it was, and doesn't leap

bool s_paused = false;
bool s_drawing = true;

float StepFor(float measured)
{
    return std::abs(measured - time::STEP) < NEAR ? time::STEP : std::clamp(measured, 0.001f, LONGEST);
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
