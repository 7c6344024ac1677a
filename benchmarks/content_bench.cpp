/*
 * Measures how long content takes to get ready: sixty windows instantiated on one canvas, with and
 * without an earlier load, and the packing program run again after a small change. Windows are
 * found through their source files but loaded from the bundles beside the program. Packing works
 * on a copy in the temporary folder, so that the real content stays as it is.
 */
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "engine/app/frame.h"
#include "engine/draw/font.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"

#include <benchmark/benchmark.h>

#include <fstream>

namespace {

namespace fs = std::filesystem;

fs::path BuildFolder()
{
    return fs::read_symlink("/proc/self/exe").parent_path();
}

// The game's own windows, again and again until they are sixty.
std::vector<engine::Ref<engine::Template>> SixtyWindows()
{
    std::vector<engine::Ref<engine::Template>> windows;
    // The path is relative, so the program has to be started in the folder that holds content. A
    // file's name without its ending serves as the name of the asset.
    for (const fs::directory_entry& file : fs::recursive_directory_iterator("content/templates")) {
        if (file.path().stem().string().starts_with("UI_"))
            windows.push_back(engine::FindAsset<engine::Template>(file.path().stem().string()));
    }
    // Repeats the list from its beginning: with 25 windows found, the 26th is the first one again.
    // If there are more than sixty, this does nothing and the resize below cuts the rest.
    for (size_t i = 0; windows.size() < 60; ++i)
        windows.push_back(windows[i]);
    windows.resize(60);
    return windows;
}

// Made, laid out and ready to be seen.
void LoadWindows(benchmark::State& state, bool isFirstTime)
{
    const auto font = engine::Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    engine::Font::SetDefault(font.get());
    CPathUtil::SetAssetBundlePath(BuildFolder() / "content/assetbundle");
    CAssetMgr::Instance()->Create();
    const auto windows = SixtyWindows();
    const auto load = [&] {
        engine::Object& screen = engine::Object::Make("screen");
        screen.Add<engine::Canvas>();
        for (const engine::Ref<engine::Template>& window : windows)
            window->Instantiate(&screen);
        engine::RunFrame(1 / 60.0f);
    };
    // One load that isn't timed, so that the measured rounds find ready what the windows name.
    if (!isFirstTime)
        load();
    for (auto _ : state) {
        state.PauseTiming();
        // There is no screen yet in the first round of a first-time run.
        if (engine::Object* old = engine::Object::FindRoot("screen"))
            old->DestroyNow();
        engine::World::Get().EndFrame();
        state.ResumeTiming();
        load();
    }
    engine::World::Get().Clear();
    // The font belongs to this function, so it must stop being the default before it is destroyed.
    engine::Font::SetDefault(nullptr);
}

void LoadSixtyWindows(benchmark::State& state)
{
    LoadWindows(state, false);
}
BENCHMARK(LoadSixtyWindows)->Unit(benchmark::kMillisecond);

// With all that they name, which nobody needed before. Pictures stay packed until they are drawn.
void LoadSixtyWindowsFirst(benchmark::State& state)
{
    LoadWindows(state, true);
}
BENCHMARK(LoadSixtyWindowsFirst)->Unit(benchmark::kMillisecond)->Iterations(1);

// The whole content, after one picture and one template are different.
void PackAfterAChange(benchmark::State& state)
{
    // The process id keeps runs at the same time out of each other's folder.
    const fs::path folder = fs::temp_directory_path() / fmt::format("pack_bench_{}", getpid());
    fs::create_directories(folder);
    fs::copy("content", folder / "content", fs::copy_options::recursive);
    fs::copy(BuildFolder() / "cache", folder / "cache", fs::copy_options::recursive);
    const std::string command = fmt::format("'{0}' '{1}/content' '{1}/bundles' '{1}/cache'",
                                            (BuildFolder() / "pack").string(), folder.string());
    // The first packing isn't timed. It brings bundles and cache up to date, so that the rounds
    // measure only what a change causes.
    bool good = std::system(command.c_str()) == 0;
    for (auto _ : state) {
        // Adding a comment at the end changes the bytes of both files in every round, while they
        // stay well-formed.
        for (const char* file : {"pictures/ui/ui_panel_paper.svg", "templates/common/UI_Common_Advice.xml"})
            std::ofstream(folder / "content" / file, std::ios::app) << "<!-- other -->";
        good &= std::system(command.c_str()) == 0;
    }
    if (!good)
        state.SkipWithError("the content can't be packed");
    fs::remove_all(folder);
}
// The work is done in a child process, whose time the processor time of this one doesn't show;
// hence real time.
BENCHMARK(PackAfterAChange)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

} // namespace
