#include "engine/app/frame.h"
#include "engine/object/world.h"
#include "engine/tween/tween_to.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

void FrameWith5000Tweens(benchmark::State& state)
{
    for (int i = 0; i < 5000; ++i)
        TweenTo(Object::Make("one"), TweenKind::LocalPosition, {100, 50}, 1).Loop(0);
    for (auto _ : state)
        RunFrame(1 / 60.0f);
    World::Get().Clear();
    RunFrame(1 / 60.0f);
}
BENCHMARK(FrameWith5000Tweens)->Unit(benchmark::kMicrosecond);

} // namespace
