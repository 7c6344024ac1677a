#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "core/text/language_mgr.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/app/frame.h"
#include "engine/draw/font.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "ui/item/container.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// One thing more or less in a store of 200 stacks: what every tap in a window for things costs.
void StoreOf200Stacks(benchmark::State& state)
{
    CPathUtil::SetAssetBundlePath(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                  "content/assetbundle");
    CAssetMgr::Instance()->Create();
    CLanguageMgr::Instance().LoadLanguageDic();
    CClientGlobal::CreateClientGlobal();
    static const auto font = Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    Font::SetDefault(font.get());
    Object& root = Object::Make("Screen");
    root.Add<Canvas>();
    auto* window = CAssetMgr::Load<Object>("UI_Game_Collect_Drop_home");
    window->SetParent(&root);
    window->GetRect()->Fill();
    auto* grid = window->Find("Container_Pack")->Get<CUIContainer>();

    const auto rows = Table<CMaterielConfigLoader>().GetAllConfig();
    std::vector<sUIContainerNode> things;
    for (size_t i = 0; i < 200; ++i)
        things.emplace_back(i, rows[i % rows.size()]).nNum = int32_t(i) + 1;
    grid->Refresh(things);
    RunFrame(1 / 60.0f);
    for (auto _ : state) {
        things.pop_back();
        grid->Refresh(things);
        RunFrame(1 / 60.0f);
        things.emplace_back(200, rows[0]);
    }
    CClientGlobal::Instance()->Release();
    World::Get().Clear();
}
BENCHMARK(StoreOf200Stacks)->Unit(benchmark::kMillisecond);

} // namespace
