#include "core/ui/event_trigger_listener.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "support/window_test.h"

namespace {

using SmallComponentsTest = WindowTest;

// This is the overseas edition.
TEST_F(SmallComponentsTest, EachEditionShowsItsOwn)
{
    engine::Object& screen = Make(R"(<template name='screen'><o at='fill'><Canvas/>
        <o name='cn'><CHWActive/></o><o name='hw'><CHWActive hw='yes'/></o>
        <o name='both' size='9 9'><Image sprite='ui_bar'/><CHWImage cn='ui_close' hw='ui_dot'/></o>
        <o name='kept' size='9 9'><Image sprite='ui_bar'/><CHWImage cn='ui_close'/></o></o></template>)");
    EXPECT_FALSE(screen.Find("cn")->IsActive());
    EXPECT_TRUE(screen.Find("hw")->IsActive());
    const auto spriteOf = [&](const char* name) { return screen.Find(name)->Get<engine::Image>()->GetSprite(); };
    EXPECT_EQ(spriteOf("both"), engine::FindAsset<engine::Sprite>("ui_dot").Get());
    EXPECT_EQ(spriteOf("kept"), engine::FindAsset<engine::Sprite>("ui_bar").Get());
    EXPECT_GT(screen.Find("both")->GetRect()->Width(), 9);
}

TEST_F(SmallComponentsTest, OthersHearWhatAPointerDoes)
{
    engine::Object& screen = Make("<template name='screen'><o at='fill'><Canvas/>"
                                  "<o name='map' size='99 99'><Image/><Button/></o></o></template>");
    engine::Object& map = *screen.Find("map");
    std::string heard;
    CEventTriggerListener& listener = CEventTriggerListener::Get(map);
    listener.onDown = {map, [&](engine::Object& go) { heard += go.Name() + " down "; }};
    listener.onClick = {map, [&](engine::Object&) { heard += "click "; }};
    map.Get<engine::Button>()->clicked.Add(map, [&] { heard += "button "; });
    Tap("map");
    EXPECT_EQ(heard, "map down button click ");
}

} // namespace
