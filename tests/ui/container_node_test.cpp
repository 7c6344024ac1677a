#include "ui/item/container.h"

#include "engine/object/template.h"
#include "engine/ui/button.h"
#include "support/window_test.h"

namespace {

struct ContainerNodeTest : WindowTest {
    ContainerNodeTest()
        : WindowTest({R"(<template name="places"><o name="Places" size="300 100"><CUIContainer/>
                           <o name="Place" size="100 100"><Image/><Button/><CUIContainerNode/>
                             <o name="Img_BGNormal"/><o name="Img_BGRedundant" active="no"/>
                             <o name="Content"><o name="Img_Icon"><Image/></o><o name="Lb_TimeCount"><Text/></o><o name="Img_Finish" active="no"/></o>
                           </o></o></template>)"})
    {}
};

TEST_F(ContainerNodeTest, APlaceTellsHowLongItTakesThatItIsDoneOrTooMuch)
{
    auto& place = *engine::FindAsset<engine::Template>("places")
                       ->Instantiate(engine::Object::FindRoot("LayoutMgr"))
                       .GetBelow<CUIContainerNode>();
    const sConfigBase vice;
    sUIContainerNode node(7401, &vice);
    for (const bool isDone : {false, true, false}) {
        node.szTimeCount = isDone ? "" : "0:45";
        node.bIsShowFinish = node.bIsBlockClick = node.bIsRedundant = isDone;
        place.UpdateView(node);
        EXPECT_EQ(TextOf("Place/Lb_TimeCount"), node.szTimeCount);
        EXPECT_EQ(IsSeen("Place/Img_Finish"), isDone);
        EXPECT_EQ(IsSeen("Place/Img_BGRedundant"), isDone);
        EXPECT_EQ(IsSeen("Place/Img_BGNormal"), !isDone);
        EXPECT_EQ(place.GetObject().Get<engine::Button>()->IsEnabled(), !isDone);
    }
}

TEST_F(ContainerNodeTest, ATabThatComesUpGrows)
{
    engine::Object& tab =
        Make("<template name='tab'><o size='99 99'><CUIContainerPage/><o name='Img_Icon'/></o></template>");
    const auto size = [&] { return tab.Find("Img_Icon")->LocalScale().x; };
    auto& page = *tab.Get<CUIContainerPage>();
    page.SetNum(1);
    EXPECT_EQ(size(), 1) << "it was there";
    page.SetNum(0);
    page.SetNum(2);
    EXPECT_FLOAT_EQ(size(), 0.6f);
    Seconds(0.2f);
    EXPECT_EQ(size(), 1);
}

} // namespace
