#include "engine/ui/draw_frame.h"

#include "engine/app/frame.h"
#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/draw/renderer.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"

namespace engine {

void CollectFrame(Batch& batch)
{
    for (const Camera& camera : Camera::Running()) {
        if (camera.Far() <= 0)
            continue;
        const Matrix view = camera.View();
        for (Renderer& renderer : Renderer::Running())
            renderer.Draw(batch, view);
    }
    const float scale = Canvas::ScaleFor(Screen::Size());
    Draw(ShownOnScreen(), batch, {{scale, 0}, {0, scale}, {0, 0}});
}

void DrawFrame()
{
    if (!Device::IsOpen())
        return;
    static Batch batch;
    Device::Clear();
    CollectFrame(batch);
    batch.Flush(Device::Size());
}

namespace {

struct DrawStep : Tracked {
    DrawStep() { Frame().draw.Add(*this, &DrawFrame); }
};
const DrawStep s_step;

} // namespace

} // namespace engine
