#include "engine/asset/bake_cache.h"

#include <gtest/gtest.h>

// The game itself, played twice by the scripts of tests/drive: what the player sets the first time holds the second
// time. Then a new game is played until somebody at home says something, and a monkey plays on.
TEST(Journey, LeadsIntoTheMenuAndKeepsTheSettings)
{
    namespace fs = std::filesystem;
    const fs::path folder = fs::temp_directory_path() / fmt::format("journey_test_{}", getpid());
    fs::create_directories(folder);
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "game";
    for (const std::string script : {"first_start", "second_start", "road_1", "monkey", "arena"}) {
        const fs::path log = folder / "log";
        EXPECT_TRUE(engine::RunTool(
            {game, "--data", folder, "--pictures", folder, "--drive", "tests/drive/" + script + ".txt"}, log))
            << engine::ReadFile(log);
    }
    fs::remove_all(folder);
}
