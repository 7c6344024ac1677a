/*
 * Measures a window that shows a box with 200 stacks: moving single stacks by taps, opening the
 * window, and taking everything at once. The box belongs to a piece of furniture in a running
 * game, and the window is used as a player would, by the clicks of its buttons. Each action is
 * followed by a frame, so that the window's answer to it is timed as well.
 */
#include "core/ui/ui_mgr.h"
#include "data/fields/materiel.h"
#include "engine/app/dump.h"
#include "engine/ui/button.h"
#include "entity/furniture.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "parts/window_data.h"

#include "packed_game.h"

#include <benchmark/benchmark.h>

namespace {

// A box with 200 stacks at home, none of which grows together with another, and its window.
class FullBox : public PackedGame {
public:
    FullBox() : PackedGame(1, 999)
    {
        constexpr int32_t THINGS[] = {1101, 1102, 1103, 2411, 3101, 3103, 3105, 3106};
        Box().SetGridSize(CContainer::UNLIMITED); // what was taken goes back
        for (int i = 0; i < 200; ++i) {
            // Eight things and 90 values of endurance repeat together only after 360 stacks, so
            // among 200 no two have both in common.
            CMateriel* pMateriel = CMateriel::create(sEntityMaterielBuild(THINGS[i % std::size(THINGS)]));
            pMateriel->SetPropNum(CPropValue::Original, MaterielField_Num, 1);
            pMateriel->SetPropNum(CPropValue::Original, MaterielField_Endurance, 10 + i % 90);
            Box().AddMateriel(pMateriel->GetUID());
        }
        Open();
        // Lets the window settle before anything is timed.
        for (int i = 0; i < 30; ++i)
            Frame();
    }

    // Calls the button's signal directly, without a pointer. The path must lead to something shown
    // that has a button.
    void Tap(std::string_view szPath) { engine::FindShown(szPath)->GetBelow<engine::Button>()->clicked(); }
    void PutAllBack()
    {
        CContainer& store = Played::DirectorPart<CPackPart_Director>()->GetWarehouse();
        // Goes through a copy of the list, because moving takes entries out of the container.
        // Every stack was made with a number of 1, so moving 1 moves it whole.
        for (const uint64_t uUID : std::vector(store.GetAllMateriel()))
            store.MoveMateriel(uUID, 1, Box());
        Open();
        Frame();
    }
    void Open()
    {
        // Hidden first, so that each call goes through a new opening even when the window is
        // already there.
        CUIMgr::GetInstance().HideWnd(WINDOW);
        ShowWnd(sLootData{Owner().GetUID(), eContainerType::Working}, WINDOW);
    }

private:
    static constexpr auto WINDOW = CUIDefine::UI_Game_Collect_Drop_home;
    static constexpr int32_t LEFT_LUGGAGE = 104;

    static CEntityBase& Owner()
    {
        return *EntitySystem().FindFirst<CFurniture>(CEntitySystem::Furniture, LEFT_LUGGAGE);
    }
    static CContainer& Box() { return *Owner().GetPart<CPackPart>()->GetContainer(eContainerType::Working); }
};

// What every tap costs in a window for things.
void MoveOneOf200Stacks(benchmark::State& state)
{
    FullBox box;
    for (auto _ : state) {
        // One round is two taps with a frame after each, so the reported time is that of two
        // moves.
        box.Tap("Panel_DropPack/ui_slot");
        box.Frame();
        box.Tap("Container_Pack/ui_slot");
        box.Frame();
    }
}
BENCHMARK(MoveOneOf200Stacks)->Unit(benchmark::kMillisecond);

void OpenAWindowOf200Stacks(benchmark::State& state)
{
    FullBox box;
    for (auto _ : state) {
        box.Open();
        box.Frame();
    }
}
BENCHMARK(OpenAWindowOf200Stacks)->Unit(benchmark::kMillisecond);

void Take200Stacks(benchmark::State& state)
{
    FullBox box;
    for (auto _ : state) {
        box.Tap("Bt_CollectAll");
        box.Frame();
        state.PauseTiming();
        // Fills the box again for the next round, outside the timing.
        box.PutAllBack();
        state.ResumeTiming();
    }
}
BENCHMARK(Take200Stacks)->Unit(benchmark::kMillisecond);

} // namespace
