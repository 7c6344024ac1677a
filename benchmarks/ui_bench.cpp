#include "engine/app/frame.h"
#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/draw/font.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/ui/draw_frame.h"
#include "engine/ui/layout.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

void UseFont()
{
    static const auto font = Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    Font::SetDefault(font.get());
}

std::unique_ptr<Template> Compile(std::string_view text)
{
    Faults faults;
    auto made = Template::Compile(ReadMarkup(text, "bench", faults), faults);
    if (!faults.empty())
        throw std::runtime_error(faults[0].Text());
    return made;
}

// Filled row by row, each with its rebuild, as the game's lists do it.
void ListOf1000Rows(benchmark::State& state)
{
    const auto list = Compile(
        "<template name='list'><o at='top' size='500 10'><VerticalGroup spacing='4'/><SizeFitter/></o></template>");
    const auto row = Compile("<template name='row'><o size='480 60'>"
                             "<Image/><o name='Img_Icon' at='left' size='50 50'><Image/></o>"
                             "<o name='Lb_Name' at='fill-top' size='0 30'><Text text='Rusty lantern'/></o>"
                             "<o name='Lb_Count' at='right' size='50 30'><Text text='12'/></o></o></template>");
    UseFont();
    for (auto _ : state) {
        Object& all = list->Instantiate();
        all.SetActive(false);
        for (int i = 0; i < 1000; ++i) {
            row->Instantiate(&all);
            RebuildLayout(all);
        }
        state.PauseTiming();
        World::Get().Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(ListOf1000Rows)->Unit(benchmark::kMillisecond);

// The processor's part of a frame: everything but the graphics library.
void RunFrameAndCollect(Batch& batch)
{
    RunFrame(1 / 60.0f);
    CollectFrame(batch);
    batch.Clear();
}

void WindowOf300NodesWhereNothingChanges(benchmark::State& state)
{
    UseFont();
    std::string text = "<template name='window'><o><Canvas/><o at='center' size='900 600'><Image/><VerticalGroup/>";
    for (int row = 0; row < 49; ++row)
        text += "<o size='900 12'><Image/><HorizontalGroup/><o size='12 12'><Image/></o><o size='12 12'><Image/></o>"
                "<o size='100 12'><Text text='Rusty lantern' size='10'/></o><o size='12 12'><Image/></o>"
                "<o size='100 12'><Text text='12 pieces' size='10'/></o></o>";
    Compile(text + "</o></o></template>")->Instantiate();
    Batch batch;
    for (auto _ : state)
        RunFrameAndCollect(batch);
    World::Get().Clear();
}
BENCHMARK(WindowOf300NodesWhereNothingChanges)->Unit(benchmark::kMicrosecond);

void TenThousandMovingSprites(benchmark::State& state)
{
    Texture texture({64, 64}, Texture::Form::Color);
    Sprite sprite(texture, {32, 32});
    Object::Make("camera").Add<Camera>().SetSize(20);
    std::vector<Object*> objects;
    for (int i = 0; i < 10000; ++i) {
        objects.push_back(&Object::Make("one"));
        objects.back()->Add<SpriteRenderer>().SetSprite(sprite);
    }
    Batch batch;
    float time = 0;
    for (auto _ : state) {
        time += 0.001f;
        for (size_t i = 0; i < objects.size(); ++i)
            objects[i]->SetLocalPosition({float(i % 100) * 0.1f + time, float(i / 100) * 0.1f});
        RunFrameAndCollect(batch);
    }
    World::Get().Clear();
}
BENCHMARK(TenThousandMovingSprites)->Unit(benchmark::kMicrosecond);

} // namespace
