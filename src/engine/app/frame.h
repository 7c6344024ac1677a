#pragma once

#include "engine/object/callback.h"

namespace engine {

// One frame, in an order that the game relies on. Facilities add themselves to their step; they come in this order:
//
//   posted work, physics, input, Start and Frame hooks, routines and delayed calls, tweens, animators, Late hooks, root,
//   layout, sound, drawing, the end of destroyed objects and scene loads.
struct FrameSteps {
    Event<> physics; // for each step that is due, after its hooks
    Event<> input;
    Event<> tweens;
    Event<> animators;
    Event<> root; // the game's own root, after every other late hook
    Event<> layout;
    Event<> sound; // also while the app is paused
    Event<> draw;
};
FrameSteps& Frame();

// The step that the game is told is exactly 1/60 s when the measured one is near it; what it leaves out comes with a later
// one. While the app is paused only posted work and the sound step run and engine time stands still.
void RunFrame(float measuredSeconds);
void SetPaused(bool paused);
bool IsPaused();
// Frames that nobody looks at needn't be drawn.
void SetDrawing(bool drawing);

} // namespace engine
