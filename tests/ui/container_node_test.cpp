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
                           </o></o></template>)",
                      R"(<template name="pages"><o size="400 400"><CUIContainer grid="Cells"/>
                           <o at="top" size="200 50"><ToggleGroup/><HorizontalGroup/>
                             <o name="Weapons" size="99 50"><Image/><Toggle on="yes"/><CUIContainerPage classes="weapon"/></o>
                             <o name="Food" size="99 50"><Image/><Toggle/><CUIContainerPage classes="food"/><o name="Img_Icon"/></o></o>
                           <o at="bottom" size="400 300"><ScrollView content="Cells"/><o name="Cells" size="400 300"><GridGroup/></o></o>
                         </o></template>)"})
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

TEST_F(ContainerNodeTest, ATabShowsAndGrowsWhenItsPageHasSomething)
{
    engine::Object& pages =
        engine::FindAsset<engine::Template>("pages")->Instantiate(engine::Object::FindRoot("LayoutMgr"));
    sConfigBase crowbar, beans;
    crowbar.eType = eConfigClassType::Wuqi;
    beans.eType = eConfigClassType::Shiwu;
    const sUIContainerNode weapon(1, &crowbar), food(2, &beans);
    auto& container = *pages.Get<CUIContainer>();
    const auto shown = [&] { return pages.Find("Cells")->GetBelow<CUIContainerNode>()->GetReceiptID(); };
    const auto size = [&] { return pages.Find("Img_Icon")->LocalScale().x; };

    container.Refresh({weapon});
    Frames();
    EXPECT_FALSE(IsSeen("Food"));
    container.Refresh({weapon, food});
    EXPECT_FLOAT_EQ(size(), 0.6f);
    Seconds(0.2f);
    EXPECT_EQ(size(), 1);
    Tap("Food");
    EXPECT_EQ(shown(), 2u);
    container.Refresh({weapon});
    EXPECT_EQ(shown(), 1u) << "what is empty is left";
}

} // namespace
