#include "support/window_test.h"

namespace {

// Every window, item, unit, thing and place that there is can be made and shown, and lacks nothing that code looks for.
TEST_F(WindowTest, EveryTemplateCanBeShown)
{
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/templates")) {
        if (!file.is_regular_file())
            continue;
        const std::string name = file.path().stem();
        SCOPED_TRACE(name);
        const engine::log::Recorder log;
        const engine::Ref<engine::Template> found = engine::FindAsset<engine::Template>(name);
        ASSERT_TRUE(found);
        engine::Object& made = found->Instantiate(engine::Object::FindRoot("LayoutMgr"));
        Frames(2);
        EXPECT_EQ(log.Count(engine::log::Level::Error) + log.Count(engine::log::Level::Warning), 0);
        EXPECT_EQ(engine::World::Get().Missing(), std::vector<std::string>());
        made.DestroyNow();
        ++count;
    }
    EXPECT_GT(count, 40);
}

} // namespace
