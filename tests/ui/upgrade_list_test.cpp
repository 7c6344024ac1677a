#include "ui/item/upgrade_list.h"

#include "engine/object/template.h"
#include "support/window_test.h"

namespace {

struct UpgradeListTest : WindowTest {
    UpgradeListTest()
        : WindowTest(
              {R"(<template name="parts"><o name="Parts" size="480 400"><CUIUpgradeGroup grid="."/><VerticalGroup/></o></template>)"})
    {}
};

TEST_F(UpgradeListTest, ALineTellsWhichPartItIs)
{
    sConfigBase vice, stone;
    vice.nID = 7401;
    vice.szStringName = "Vice";
    stone.nID = 7402;
    auto& list = *engine::FindAsset<engine::Template>("parts")
                      ->Instantiate(engine::Object::FindRoot("LayoutMgr"))
                      .Get<CUIUpgradeGroup>();
    int asked = 0;
    list.SetDetailCallback({list, [&](int32_t part) { asked = part; }});
    list.Refresh({{&vice, "item_bench_vice.png"}, {&stone, "item_bench_vice.png"}});
    Frames(2);
    EXPECT_EQ(TextOf("Parts/Lb_Name"), "Vice");
    Tap("Parts/ui_furniture_upgrade:2/Bt_Intro");
    EXPECT_EQ(asked, stone.nID);
}

} // namespace
