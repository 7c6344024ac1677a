#include "ui/item/plain_lists.h"

#include "data/event_config.h"
#include "engine/object/template.h"
#include "engine/ui/text.h"
#include "support/window_test.h"

namespace {

struct PlainListsTest : WindowTest {
    PlainListsTest()
        : WindowTest(
              {R"(<template name="lists"><o name="Lists" size="480 400"><CUIConsoleGroup grid="Lines"/><CUIEventGroup grid="Events"/>
                  <o name="Lines" size="480 200"><VerticalGroup/></o><o name="Events" size="480 200"><VerticalGroup/></o></o></template>)"})
    {}
};

TEST_F(PlainListsTest, EachRowHasALineAndNoneIsLeftOver)
{
    engine::Object& lists =
        engine::FindAsset<engine::Template>("lists")->Instantiate(engine::Object::FindRoot("LayoutMgr"));
    const engine::Color red{1, 0, 0, 1};
    lists.Get<CUIConsoleGroup>()->Refresh({{"one"}, {"two"}});
    lists.Get<CUIConsoleGroup>()->Refresh({{"three", red}});
    sEventConfig wheel;
    wheel.nID = 7;
    wheel.szStringDesc = "The wheel turns";
    int asked = 0;
    lists.Get<CUIEventGroup>()->Refresh({{&wheel, {lists, [&](int32_t event) { asked = event; }}}});
    Frames(2);
    EXPECT_FALSE(IsSeen("Lines/ui_console_item:2"));
    EXPECT_EQ(TextOf("Lines/ui_console_item"), "three");
    EXPECT_EQ(lists.Find("Lines")->GetBelow<engine::Text>()->GetColor(), red);
    EXPECT_EQ(TextOf("Events/Lb_Desc"), "The wheel turns");
    Tap("Events/ui_event_item");
    EXPECT_EQ(asked, wheel.nID);
}

} // namespace
