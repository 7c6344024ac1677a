/*
 * Measures navigation, the making of a whole scene, and physics, each in a world that the
 * benchmark fills itself and clears at its end. The first two take their things from the packed
 * content, so they open it first; the third compiles small templates from text. Every measured
 * round runs one frame of a sixtieth of a second.
 */
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "engine/app/frame.h"
#include "engine/nav/agent.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

Object& Put(std::string_view thing, glm::vec2 position)
{
    Object& made = FindAsset<Template>(thing)->Instantiate();
    made.SetPosition(position);
    return made;
}

void OpenContent()
{
    CPathUtil::SetAssetBundlePath(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                  "content/assetbundle");
    CAssetMgr::Instance()->Create();
}

// Somebody runs to and fro between the rooms, and a hundred look for a way to him twice a second.
void HundredAgentsChaseOne(benchmark::State& state)
{
    OpenContent();
    Object& arena = Put("arena_corner", {0, 0});
    // The leaves of both doors are switched off before anybody walks, so that they don't bar the
    // way.
    for (const char* door : {"Door_1", "Door_2"})
        arena.Find(door)->Find("Leaf")->SetActive(false);
    Agent& prey = *Put("arena_walker", {10, 2}).Get<Agent>();
    std::vector<Agent*> chasers;
    // Ten rows of ten, 0.6 apart, from (1, 1) to (6.4, 6.4).
    for (int i = 0; i < 100; ++i)
        chasers.push_back(Put("arena_walker", {1 + 0.6f * float(i % 10), 1 + 0.6f * float(i / 10)}).Get<Agent>());
    int frame = 0;
    for (auto _ : state) {
        // The goal changes every 400 frames: frame 0 sends him to (2, 2), frame 400 to (14, 2),
        // frame 800 to (2, 2) again.
        if (frame % 400 == 0)
            prey.WalkTo(frame % 800 ? glm::vec2(14, 2) : glm::vec2(2, 2), 0, {});
        // The searches are spread over 30 frames. Frame 5 serves the chasers 5, 35, 65 and 95,
        // frame 12 only 12, 42 and 72, so no frame has more than four searches and each chaser has
        // its turn every half second.
        for (size_t i = size_t(frame % 30); i < chasers.size(); i += 30)
            chasers[i]->WalkTo(prey.GetObject().Position(), 0.2f, {});
        RunFrame(1 / 60.0f);
        ++frame;
    }
    World::Get().Clear();
}
BENCHMARK(HundredAgentsChaseOne)->Unit(benchmark::kMicrosecond);

// Everything that stands there is made and finds its place in physics.
void EnterTheSteepwood(benchmark::State& state)
{
    OpenContent();
    Put("scene_steepwood", {0, 0}).DestroyNow(); // its pictures are loaded while the loading window shows
    for (auto _ : state) {
        Object& place = Put("scene_steepwood", {0, 0});
        RunFrame(1 / 60.0f);
        // Clearing away is not timed, but it has to happen in each round, or the scenes would pile
        // up and later rounds would be slower.
        state.PauseTiming();
        place.DestroyNow();
        World::Get().EndFrame();
        state.ResumeTiming();
    }
    World::Get().Clear();
}
BENCHMARK(EnterTheSteepwood)->Unit(benchmark::kMillisecond);

// Gives the triggers a receiver, so that the calls for things that stay inside them are part of
// the measured frame. Counting is all it does, which keeps its own share small.
class Feeler : public Component {
public:
    void OnTriggerStay(Collider&) override { ++m_felt; }

private:
    int m_felt = 0;
};

void TwoHundredBodiesAmongWallsAndTriggers(benchmark::State& state)
{
    Faults faults;
    // The template is compiled anew for each object and is gone at the end of the statement that
    // uses it; the object lives on in the world.
    const auto make = [&](std::string_view parts, glm::vec2 position) -> Object& {
        const std::string text = fmt::format("<template name='one'><o>{}</o></template>", parts);
        Object& made = Template::Compile(ReadMarkup(text, "one", faults), faults)->Instantiate();
        made.SetPosition(position);
        return made;
    };
    // Walls have a collider but no Body. They stand in 15 rows of 20, two apart, each turned by 37
    // more than the one before.
    for (int i = 0; i < 300; ++i)
        make("<Box size='1 0.3'/>", {2 * float(i % 20), 2 * float(i / 20)}).SetRotation(float(i * 37));
    for (int i = 0; i < 100; ++i)
        make("<Circle radius='0.8' trigger='yes'/>", {4 * float(i % 10), 3 * float(i / 10)}).Add<Feeler>();
    std::vector<Body*> bodies;
    // Each body has a solid circle and a slightly larger trigger around it, so that it takes part
    // in both kinds of contact.
    for (int i = 0; i < 200; ++i)
        bodies.push_back(make("<Body/><Circle radius='0.3'/><Circle radius='0.35' trigger='yes'/>",
                              {1 + 1.9f * float(i % 20), 1 + 2.7f * float(i / 20)})
                             .Get<Body>());
    int frame = 0;
    for (auto _ : state) {
        for (size_t i = 0; i < bodies.size(); ++i) {
            // The division is between integers, so a body keeps its direction for 60 frames and
            // then turns by one radian: body 3 goes at angle 3 up to frame 59 and at angle 4 from
            // frame 60. A step of 0.06 makes 3.6 units a second.
            const float angle = float(i) + float(frame / 60);
            bodies[i]->MoveTo(bodies[i]->Position() + glm::vec2(std::cos(angle), std::sin(angle)) * 0.06f);
        }
        RunFrame(1 / 60.0f);
        ++frame;
    }
    World::Get().Clear();
}
BENCHMARK(TwoHundredBodiesAmongWallsAndTriggers)->Unit(benchmark::kMicrosecond);

} // namespace
