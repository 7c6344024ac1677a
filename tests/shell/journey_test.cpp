#include "engine/asset/bake_cache.h"

#include <gtest/gtest.h>

// The game itself, played by the scripts of tests/drive.
class Journey : public testing::Test {
protected:
    // One after the other, by one player: each goes on with what the one before has saved.
    static void Play(const std::vector<std::string>& scripts)
    {
        namespace fs = std::filesystem;
        const fs::path folder = fs::temp_directory_path() / fmt::format("journey_{}_{}", getpid(), scripts.front());
        fs::create_directories(folder);
        const fs::path game = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "game";
        for (const std::string& script : scripts) {
            const fs::path log = folder / "log";
            EXPECT_TRUE(engine::RunTool(
                {game, "--data", folder, "--pictures", folder, "--drive", "tests/drive/" + script + ".txt"}, log))
                << engine::ReadFile(log);
        }
        fs::remove_all(folder);
    }
};

// What the player sets the first time holds the second time. Then a new game is played until somebody at home says something,
// and a monkey plays on.
TEST_F(Journey, LeadsIntoTheMenuAndKeepsTheSettings)
{
    Play({"first_start", "second_start", "road_1", "monkey", "arena"});
}

// The story, a part of it each, by its three ends: side by side, so each takes a short cut to where it begins.
TEST_F(Journey, LeadsFromHomeToEachEnd)
{
#ifdef __SANITIZE_ADDRESS__ // everything takes many times as long: a fight, two films, a change of place, an end and a new game
    const std::vector<int> parts = {8, 13};
#else
    const std::vector<int> parts = {9, 3, 2, 10, 8, 12, 11, 16, 4, 13, 6, 14, 15, 5, 7}; // the longest first
#endif
    engine::InParallel(parts.size(), [&](size_t i) { Play({fmt::format("road_{}", parts[i])}); });
}
