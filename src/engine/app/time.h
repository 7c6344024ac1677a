#pragma once

namespace engine::time {

// A frame that is on time, and every step of physics.
inline constexpr float STEP = 1 / 60.0f;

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

// Both called by the frame alone. Whether another step of physics is due: mostly one a frame, more after a hitch, fewer
// while time goes slowly.
void Advance(float realDelta);
bool TakePhysicsStep();

} // namespace engine::time
