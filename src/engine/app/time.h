#pragma once

namespace engine::time {

// Seconds of engine time since the start: above 0 from the first frame, scaled, standing still while the app is paused.
double Now();
// The step of this frame, scaled: 1/60 s but for hitches.
float Delta();
// The same step as it really was.
float RealDelta();
// Frames begun so far.
int Frame();

float Scale();
void SetScale(float scale);

// Called by the frame alone.
void Advance(float realDelta);

} // namespace engine::time
