#include "engine/app/posted.h"
#include "persistence/db_server.h"

#include "../tests/support/sample_world.h"

#include <benchmark/benchmark.h>

#include <unistd.h>

namespace {

// A game with a large world in its save: 20,000 records of all kinds.
class CSavedGame : IDBServerHandler {
public:
    CSavedGame()
    {
        server.SetSettings({m_folder, m_folder / "db_1", 1});
        Save(Copy());
        Wait();
    }
    ~CSavedGame() override
    {
        Wait();
        std::filesystem::remove_all(m_folder);
    }

    std::unique_ptr<sDBGameWorld> Copy() const { return std::make_unique<sDBGameWorld>(*m_world); }
    void Save(std::unique_ptr<sDBGameWorld> world)
    {
        server.SaveGameWorldDB(CDBServer::szDBName_GameWorld, this, std::move(world), 0);
    }
    void Wait()
    {
        server.GetUserIDFromDB();
        engine::RunPosted();
    }
    void Load() { server.LoadGameWorldDB(CDBServer::szDBName_GameWorld, this, 0); }

    CDBServer server;

private:
    void OnDBLoadSucc(std::unique_ptr<sDBGameWorld>, int) override {}
    void OnDBLoadError(const std::string&, int) override {}
    void OnDBSaveSucc(int) override {}
    void OnDBSaveError(const std::string&, int) override {}

    const std::filesystem::path m_folder =
        std::filesystem::temp_directory_path() / fmt::format("save_bench_{}", getpid());
    const std::unique_ptr<sDBGameWorld> m_world = SampleWorld(2500);
};

// What the main thread pays for a save.
void HandOverSave(benchmark::State& state)
{
    CSavedGame game;
    for (auto _ : state) {
        state.PauseTiming();
        game.Wait();
        auto world = game.Copy();
        state.ResumeTiming();
        game.Save(std::move(world));
    }
}
BENCHMARK(HandOverSave)->Unit(benchmark::kMicrosecond)->UseRealTime()->Iterations(50);

void WriteSave(benchmark::State& state)
{
    CSavedGame game;
    for (auto _ : state) {
        game.Save(game.Copy());
        game.Wait();
    }
}
BENCHMARK(WriteSave)->Unit(benchmark::kMillisecond)->UseRealTime();

void LoadSave(benchmark::State& state)
{
    CSavedGame game;
    for (auto _ : state)
        game.Load();
}
BENCHMARK(LoadSave)->Unit(benchmark::kMillisecond);

void AskSaveForGameTime(benchmark::State& state)
{
    CSavedGame game;
    for (auto _ : state)
        benchmark::DoNotOptimize(game.server.GetGameTimeFromDB());
}
BENCHMARK(AskSaveForGameTime)->Unit(benchmark::kMillisecond);

} // namespace
