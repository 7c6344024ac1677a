#include "engine/app/frame.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/ui/layout.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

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
    const auto list = Compile("<template name='list'><o at='top' size='500 10'><VerticalGroup spacing='4'/><SizeFitter/></o></template>");
    const auto row = Compile("<template name='row'><o size='480 60'>"
                             "<o name='Img_Icon' at='left' size='50 50'/>"
                             "<o name='Lb_Name' at='fill-top' size='0 30'/>"
                             "<o name='Lb_Count' at='right' size='50 30'/></o></template>");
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

} // namespace
