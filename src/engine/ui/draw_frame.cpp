#include "engine/ui/draw_frame.h"

#include "engine/app/frame.h"
#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/draw/place_light.h"
#include "engine/draw/renderer.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace engine {

namespace {

void CollectWorld(Batch& batch, const Matrix& view)
{
    const PlaceLight* light = PlaceLight::Now();
    batch.SetLight(light ? light->SeenBy(view) : Batch::Light());
    std::optional<std::pair<int, Renderer::Lit>> last;
    for (Renderer& renderer : Renderer::Running()) {
        const std::pair kind(renderer.Layer(), renderer.LitBy());
        if (last != kind)
            batch.SetLeast(light ? light->LeastOf(renderer) : Color::White, kind.second == Renderer::Lit::Adds);
        last = kind;
        renderer.Guard("Draw", [&] { renderer.Draw(batch, view); });
    }
    batch.SetLight({});
    batch.SetLeast(Color::White);
}

} // namespace

void CollectFrame(Batch& batch)
{
    for (const Camera& camera : Camera::Running()) {
        if (camera.Far() > 0)
            CollectWorld(batch, camera.View());
    }
    const float scale = Canvas::ScaleFor(Screen::Size());
    Draw(ShownOnScreen(), batch, {{scale, 0}, {0, scale}, {0, 0}});
}

void DrawFrame()
{
    if (!Device::IsOpen())
        return;
    static Batch batch;
    batch.Clear(); // something thrown may have left half a frame
    Device::Clear();
    CollectFrame(batch);
    batch.Flush(Device::Size());
    Texture::FreeUnseen(30, 400'000'000); // two places in full HD, or the largest one and its windows
    Text::DrawLettersAhead();
}

namespace {

struct DrawStep : Tracked {
    DrawStep() { Frame().draw.Add(*this, &DrawFrame); }
};
const DrawStep s_step;

} // namespace

} // namespace engine
