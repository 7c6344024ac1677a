#include "support/creature_test.h"

namespace {

// Everybody stands up, fights whoever hits him, and falls.
TEST_F(CreatureTest, EverySpeciesLivesAndDies)
{
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator("content/templates/units")) {
        const std::string name = file.path().stem();
        if (!name.starts_with("monster_"))
            continue;
        SCOPED_TRACE(name);
        CMonsterRoot& root = Put(name, HUSHED, {14, 9});
        ASSERT_TRUE(root.GetCurState());
        EXPECT_TRUE(root.IsActive());
        GoTo({12.5f, 9});
        Hit(root, 1);
        Seconds(2);
        EXPECT_TRUE(root.GetCurState());
        Hit(root, 10000);
        Frames();
        EXPECT_TRUE(root.GetMonster()->IsDead());
        root.GetWorldRoot()->DestroyNow();
        ++count;
    }
    EXPECT_GT(count, 15);
    EXPECT_EQ(m_log.Count(engine::log::Level::Error), 0);
}

} // namespace
