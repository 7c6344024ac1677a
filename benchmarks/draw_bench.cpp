#include "engine/draw/batch.h"
#include "engine/draw/text_layout.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

const auto s_font = Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
constexpr const char* TEXT = "Rusty lantern <color=#973B23>(3 of 12)</color>，穿过树林";

void LayOutAText(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(TextLayout(*s_font, TEXT, {.width = 200}));
}
BENCHMARK(LayOutAText)->Unit(benchmark::kMicrosecond);

// A full page of them, which doesn't change.
void DrawHundredTexts(benchmark::State& state)
{
    const TextLayout text(*s_font, TEXT, {.width = 200});
    Batch batch;
    for (auto _ : state) {
        batch.Clear();
        for (int i = 0; i < 100; ++i)
            text.Draw(batch, {}, {{0, 0}, {200, 60}}, {Color::White, Color::Black, 1.5f});
        benchmark::DoNotOptimize(batch.Calls());
    }
}
BENCHMARK(DrawHundredTexts)->Unit(benchmark::kMicrosecond);

} // namespace
