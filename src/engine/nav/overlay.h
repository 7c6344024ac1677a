#pragma once

#include "engine/draw/color.h"
#include "engine/draw/outline.h"
#include "engine/draw/renderer.h"

namespace engine {

// Draws over the world what nobody sees otherwise. Walls are red, what hangs on a body is orange, triggers are blue; one can
// walk where it is green, and a white line leads ahead of everybody who does.
class Overlay : public Renderer {
public:
    enum Kind : uint32_t { Bodies = 1, Triggers = 2, Paths = 4 };
    // Any of them together; 0 hides all.
    static void Show(uint32_t kinds);

    void Draw(Batch& batch, const Matrix& view) override;

private:
    static inline uint32_t s_shown = 0;
};

} // namespace engine
