#pragma once

namespace engine {

class Batch;

// Puts all that can be seen now into the batch: the world as its cameras see it, one over the other, then the interface.
void CollectFrame(Batch& batch);

// Draws it on the open device, if there is one. The frame does this in its last step; whoever runs the frames presents it.
void DrawFrame();

} // namespace engine
