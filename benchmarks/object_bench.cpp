/*
 * Measures the bare cost of objects and components: making and destroying a unit of usual size, a
 * frame of an empty world, and frames with 10000 components that are hidden or busy. Two tiny
 * components serve for this, one that does nothing in a frame and one that only counts.
 */
#include "engine/app/frame.h"
#include "engine/object/template.h"
#include "engine/object/world.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// Has no OnFrame, so only making, filling and destroying it costs anything. Its field is
// registered so that the markup can set speed.
class Still : public Component {
public:
    int speed = 0;
    friend void Register(ClassOf<Still>& c) { c.Field("speed", &Still::speed); }
};
// Made before main runs, so the type is known by the time a template names it.
const Registered<Still> s_still;

// Does as little as possible, so that the time is that of reaching and calling the component.
class Busy : public Component {
public:
    void OnFrame() override { ++m_frames; }

private:
    int m_frames = 0;
};

std::unique_ptr<Template> Unit()
{
    // The root and 19 children have two components each: 20 objects and 40 components.
    std::string text = "<template name='unit'><o>";
    for (int i = 0; i < 19; ++i)
        text += fmt::format("<o name='part_of_the_unit_{}'><Still speed='{}'/><Still/></o>", i, i);
    Faults faults;
    return Template::Compile(ReadMarkup(text + "<Still/><Still/></o></template>", "unit", faults), faults);
}

void MakeAndDestroyUnit(benchmark::State& state)
{
    const auto unit = Unit();
    for (auto _ : state) {
        unit->Instantiate().Destroy();
        World::Get().EndFrame();
    }
}
BENCHMARK(MakeAndDestroyUnit)->Unit(benchmark::kMicrosecond);

void FrameWithNothing(benchmark::State& state)
{
    for (auto _ : state)
        RunFrame(1 / 60.0f);
}
BENCHMARK(FrameWithNothing)->Unit(benchmark::kMicrosecond);

void FrameWith10000HiddenObjects(benchmark::State& state)
{
    Object& root = Object::Make("hidden");
    for (int i = 0; i < 10000; ++i)
        Object::Make("one", &root).Add<Busy>();
    // Switching off the root is enough to hide all 10000 children below it.
    root.SetActive(false);
    for (auto _ : state)
        RunFrame(1 / 60.0f);
    World::Get().Clear();
}
BENCHMARK(FrameWith10000HiddenObjects)->Unit(benchmark::kMicrosecond);

void FrameWith10000BusyComponents(benchmark::State& state)
{
    // These have no common parent, unlike the hidden ones, so the world holds 10000 separate
    // roots.
    for (int i = 0; i < 10000; ++i)
        Object::Make("one").Add<Busy>();
    for (auto _ : state)
        RunFrame(1 / 60.0f);
    World::Get().Clear();
}
BENCHMARK(FrameWith10000BusyComponents)->Unit(benchmark::kMicrosecond);

} // namespace
