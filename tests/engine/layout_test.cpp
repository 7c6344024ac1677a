#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "support/world_test.h"

#include <random>

namespace {

using namespace engine;

class LayoutTest : public WorldTest {};

// A part of the interface that doesn't know what it wants.
class Torn : public InterfacePart {
public:
    void Measure(int, Wanted&) override { throw std::runtime_error("torn"); }

private:
    friend void Register(ClassOf<Torn>&) {}
};
const Registered<Torn> s_torn;

TEST_F(LayoutTest, AListIsRightOnTheNextLineAlsoBeforeItWasEverActive)
{
    Object& window = Make(R"(<template name="window"><o active="no" size="400 300">
        <o name="list" at="fill-top" size="0 10"><VerticalGroup spacing="5" padding="10"/><SizeFitter/>
         <o name="a" size="100 20"/>
         <o name="box" size="100 1"><VerticalGroup spacing="1"/><SizeFitter fits="both"/><o size="30 7"/><o size="50 8"/></o>
         <o name="off" active="no" size="100 20"/>
         <o name="flat" scale="0" size="100 20"/></o></o></template>)");
    Object& list = *window.Find("list");
    int changes = 0;
    list.GetRect()->OnSizeChange({list, [&] { ++changes; }});

    RebuildLayout(list);
    EXPECT_EQ(list.GetRect()->Height(), 10 + 20 + 5 + 16 + 5 + 20 + 10);
    EXPECT_EQ(list.Find("box")->GetRect()->Size(), glm::vec2(50, 16));
    EXPECT_EQ(list.Find("box")->Position(), glm::vec2(-200 + 10 + 25, 150 - 35 - 8));
    EXPECT_EQ(changes, 1);

    list.Find("off")->SetActive(true);
    list.Find("a")->Destroy();
    RebuildLayout(list);
    RebuildLayout(list);
    EXPECT_EQ(changes, 1); // one went, one of the same size came
    EXPECT_EQ(list.Find("box")->Position().y, 150 - 10 - 8);

    list.Find("box")->GetRect()->SetAnchoredPosition({0, 0});
    RebuildLayout(list);
    EXPECT_EQ(list.Find("box")->Position().y, 150 - 10 - 8);
}

TEST_F(LayoutTest, WhatNobodyAskedForIsLaidOutOnceAFrameIfItIsSeen)
{
    Object& list = Make(R"(<template name="list"><o size="100 10"><VerticalGroup/><SizeFitter/>
        <o name="inner" size="100 10"><VerticalGroup/><SizeFitter/><o name="row" size="100 20"/></o></o></template>)");
    Frames();
    EXPECT_EQ(list.GetRect()->Height(), 20);
    list.Find("row")->GetRect()->SetHeight(30);
    EXPECT_EQ(list.GetRect()->Height(), 20);
    Frames();
    EXPECT_EQ(list.GetRect()->Height(), 30);

    list.SetActive(false);
    list.Find("row")->GetRect()->SetHeight(40);
    Frames();
    EXPECT_EQ(list.GetRect()->Height(), 30);
    list.SetActive(true);
    Frames();
    EXPECT_EQ(list.GetRect()->Height(), 40);
}

TEST_F(LayoutTest, GroupsShareTheirRoom)
{
    struct Case {
        const char* group;
        const char* places; // left top corners and sizes of the three children, from the left top corner of the group
    };
    const Case cases[] = {
        {"<HorizontalGroup spacing='10'/>", "0 0 20x20  30 0 40x20  80 0 20x20"},
        {"<HorizontalGroup spacing='10' align='bottom-right'/>", "100 80 20x20  130 80 40x20  180 80 20x20"},
        {"<HorizontalGroup align='center'/>", "60 40 20x20  80 40 40x20  120 40 20x20"},
        {"<HorizontalGroup sizes='both' expands='height'/>", "0 0 10x100  10 0 50x100  60 0 140x100"},
        {"<HorizontalGroup sizes='width' padding='150 0 0 0'/>", "150 0 5x20  155 0 40x20  195 0 5x20"},
        {"<VerticalGroup sizes='width' expands='width' padding='5 0 5 10'/>", "5 10 190x20  5 30 190x20  5 50 190x20"},
        {"<GridGroup cell='90 30' spacing='10 5'/>", "0 0 90x30  100 0 90x30  0 35 90x30"},
        {"<FlowGroup spacing='100 5'/>", "0 0 10x20  110 0 90x20  0 25 200x20"},
        {"<GridGroup cell='20 30' rows='1' align='bottom'/>", "70 70 20x30  90 70 20x30  110 70 20x30"},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.group);
        Object& group = Make(fmt::format("<template name='group'><o size='200 100'>{}"
                                         "<o size='20 20'><LayoutElement preferred='10 -1'/></o>"
                                         "<o size='40 20'><LayoutElement least='30 -1' preferred='50 -1'/></o>"
                                         "<o size='20 20'><LayoutElement preferred='10 -1' flexible='1 -1'/></o>"
                                         "</o></template>",
                                         one.group));
        RebuildLayout(group);
        std::string places;
        for (Object& child : group.Children()) {
            const auto corners = child.GetRect()->Corners();
            places += fmt::format("{}{:.0f} {:.0f} {:.0f}x{:.0f}", places.empty() ? "" : "  ", corners[1].x + 100,
                                  50 - corners[1].y, child.GetRect()->Width(), child.GetRect()->Height());
        }
        EXPECT_EQ(places, one.places);
    }
}

TEST_F(LayoutTest, AListThatIsPatchedRowByRowIsTheSameAsOneMadeAnew)
{
    const auto places = [](Object& list) {
        std::string text = fmt::format("{} {}", list.GetRect()->Width(), list.GetRect()->Height());
        for (const Object& row : list.Children())
            text += fmt::format(" | {} {} {}", row.LocalPosition().x, row.LocalPosition().y, row.GetRect()->Width());
        return text;
    };
    for (const char* group :
         {"<VerticalGroup spacing='3'/><SizeFitter/>", "<VerticalGroup align='center' sizes='width'/>",
          "<HorizontalGroup sizes='both' expands='width'/>", "<HorizontalGroup/><SizeFitter fits='both'/>"}) {
        Object& list = Make(fmt::format("<template name='l'><o size='500 200'>{}</o></template>", group));
        std::mt19937 random(7);
        for (int step = 0; step < 300; ++step) {
            Object* row = list.ChildCount() > 0 ? list.Child(int(random() % unsigned(list.ChildCount()))) : nullptr;
            const int change = int(random() % 12);
            if (!row || change < 5) {
                Object& made = Object::Make("row", &list);
                made.Add<Rect>().SetSize({float(random() % 50), float(random() % 50)});
                made.Add<LayoutElement>().SetPreferredSize({float(random() % 50), -1});
            } else if (change == 5) {
                row->Destroy();
            } else if (change == 6) {
                row->SetActive(!row->IsActive());
            } else if (change == 7) {
                row->GetRect()->SetHeight(float(random() % 50));
            } else if (change == 8) {
                row->SetSiblingIndex(int(random() % 5));
            } else if (change == 9) {
                row->SetLocalPosition({1, 2});
            } else if (change == 10) {
                list.GetRect()->SetWidth(float(300 + random() % 50));
            } else {
                row->Get<LayoutElement>()->SetPreferredSize({float(random() % 50), -1});
            }
            RebuildLayout(list);
            if (step % 4 != 0)
                continue;
            const std::string patched = places(list);
            list.Get<LayoutGroup>()->SetPadding({});
            RebuildLayout(list);
            ASSERT_EQ(patched, places(list)) << group << " step " << step << " change " << change;
        }
    }
}

TEST_F(LayoutTest, ACallbackThatNeverRestsIsStopped)
{
    Object& list =
        Make("<template name='l'><o size='9 9'><VerticalGroup/><SizeFitter/><o size='9 10'/></o></template>");
    Rect& row = *list.Child(0)->GetRect();
    list.GetRect()->OnSizeChange({list, [&] { row.SetHeight(row.Height() + 1); }});
    RebuildLayout(list);
    EXPECT_TRUE(m_log.Has("changes without end"));
    EXPECT_LT(list.GetRect()->Height(), 30);
}

TEST_F(LayoutTest, WhatIsHiddenAsAWholeIsLaidOutOnceItIsSeen)
{
    Object& unit = Make(R"(<template name="unit"><o active="no"><o name="plate" size="100 10"><Canvas world="yes"/>
        <VerticalGroup/><SizeFitter/><o name="row" size="100 20"/></o></o></template>)");
    const Rect& plate = *unit.Find("plate")->GetRect();
    Frames();
    for (const float height : {30, 40}) {
        unit.SetActive(true);
        unit.Find("row")->GetRect()->SetHeight(height);
        Frames();
        EXPECT_EQ(plate.Height(), height);
        unit.SetActive(false);
        unit.Find("row")->GetRect()->SetHeight(1);
        Frames();
    }
}

TEST_F(LayoutTest, AThrowHurtsNobodyElse)
{
    Object& list = Make(R"(<template name="list"><o size="100 10"><VerticalGroup/><SizeFitter/>
        <o name="torn" size="100 20"><Torn/></o><o name="row" size="100 20"/></o></template>)");
    RebuildLayout(list);
    EXPECT_TRUE(m_log.Has("Torn of list/torn: Measure failed: torn"));
    EXPECT_EQ(list.GetRect()->Height(), 40);
    list.Find("row")->GetRect()->SetHeight(30);
    Frames();
    EXPECT_EQ(list.GetRect()->Height(), 50);
}

TEST_F(LayoutTest, PartsOfTheInterfaceBringTheirRectangle)
{
    Object& screen = Make("<template name='screen'><o><Canvas/></o></template>");
    Object& made = Object::Make("made", &screen);
    made.Add<Image>();
    made.Add<Mask>();
    made.Add<VerticalGroup>();
    made.Add<ScrollView>().SetContent(&Object::Make("content", &made));
    made.Get<ScrollView>()->Content()->Add<Text>();
    ASSERT_TRUE(made.GetRect());
    made.GetRect()->SetAnchoredPosition({0, 0});
    Object::Remove(*made.GetRect()); // refused
    made.Get<ScrollView>()->SetPosition({0, 0});
    Frames();
    EXPECT_EQ(HitTest({667, 375}), (std::vector<Object*>{made.Child(0), &made}));

    // A rectangle that comes or goes between others moves them.
    Object& plain = Object::Make("plain", &screen);
    Rect& inner = Object::Make("inner", &plain).Add<Rect>();
    inner.Fill();
    Rect& between = plain.Add<Rect>();
    EXPECT_EQ(inner.Size(), between.Size());
    between.SetSize({300, 200});
    Object::Remove(between);
    EXPECT_EQ(inner.Size(), glm::vec2(0, 0));
}

} // namespace
