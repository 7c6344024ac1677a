/*
 * Measures text on the processor: laying it out, adding finished layouts to a batch, and making
 * the pictures of single letters. All of them share one font, which is opened before main runs.
 */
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
        // Without this the batch would grow by a hundred texts in each round.
        batch.Clear();
        for (int i = 0; i < 100; ++i)
            text.Draw(batch, {}, {{0, 0}, {200, 60}}, {Color::White, Color::Black, 1.5f});
        benchmark::DoNotOptimize(batch.Calls());
    }
}
BENCHMARK(DrawHundredTexts)->Unit(benchmark::kMicrosecond);

// As a Chinese page brings them up for the first time.
void DrawNewLetters(benchmark::State& state, int outline)
{
    int pixels = 20;
    uint32_t glyph = 0;
    const auto letters = s_font->Shape("水壶谷里的人们一直在说话因为沉默是一种病请继续聊天");
    for (auto _ : state) {
        s_font->PictureOf(letters[glyph].glyph, pixels, outline);
        glyph = (glyph + 1) % uint32_t(letters.size());
        // The size grows by one whenever all letters have had their turn, and goes from 59 back to
        // 20. At one glyph for each of the 25 letters, the 40 sizes last for exactly the 1000
        // iterations set below, so no size comes up a second time.
        pixels = glyph ? pixels : 20 + (pixels - 19) % 40;
    }
}
BENCHMARK_CAPTURE(DrawNewLetters, Plain, 0)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(DrawNewLetters, Outlined, 2)->Unit(benchmark::kMicrosecond)->Iterations(1000);

} // namespace
