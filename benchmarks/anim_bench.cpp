/*
 * Measures what animated objects cost: making and destroying one unit from the packed content, and
 * running a frame with 200 spiders that are all in their running state. The spider's template is
 * built here as text and compiled, the other is found by its name. Both benchmarks open the
 * content before they ask for a template.
 */
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "engine/anim/animator.h"
#include "engine/app/frame.h"
#include "engine/object/template.h"
#include "engine/object/world.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// Spiders that run: eight legs, body, head, back and shadow.
std::unique_ptr<Template> Spider()
{
    std::string text =
        "<template><o><Animator controller='SmallSpider'/><o name='Shadow'><SpriteRenderer/></o><o name='Legs'>";
    // Four pairs, Legs_1 to Legs_4, each with a Left and a Right sprite, make the eight legs.
    for (int i = 1; i <= 4; ++i)
        text += fmt::format(
            "<o name='Legs_{}'><o name='Left'><SpriteRenderer/></o><o name='Right'><SpriteRenderer/></o></o>", i);
    text += "</o><o name='Body'><o name='Torso'><SpriteRenderer/></o><o name='Head'><SpriteRenderer/></o>"
            "<o name='Back'><SpriteRenderer/></o></o></o></template>";
    Faults faults;
    return Template::Compile(ReadMarkup(text, "spider", faults), faults);
}

void OpenContent()
{
    CPathUtil::SetAssetBundlePath(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                  "content/assetbundle");
    CAssetMgr::Instance()->Create();
}

void MakeAndDestroyAnimatedUnit(benchmark::State& state)
{
    OpenContent();
    const auto soldier = FindAsset<Template>("unit_holt");
    for (auto _ : state) {
        soldier->Instantiate().Destroy();
        // The end of the frame belongs to the measured round, so work that destroying puts off
        // until then is counted too.
        World::Get().EndFrame();
    }
}
BENCHMARK(MakeAndDestroyAnimatedUnit)->Unit(benchmark::kMicrosecond);

void FrameWith200AnimatedUnits(benchmark::State& state)
{
    OpenContent();
    const auto spider = Spider();
    for (int i = 0; i < 200; ++i) {
        Object& unit = spider->Instantiate();
        unit.Get<Animator>()->SetBool("Run", true);
        // Unit i is followed by i % 7 frames, from none to six, so that the spiders don't all run
        // in step. Unit 8, for example, is one frame ahead of unit 9.
        for (int frame = 0; frame < i % 7; ++frame)
            RunFrame(1 / 60.0f);
    }
    for (auto _ : state)
        RunFrame(1 / 60.0f);
    World::Get().Clear();
}
BENCHMARK(FrameWith200AnimatedUnits)->Unit(benchmark::kMicrosecond);

} // namespace
