#include "core/ui/head_talk.h"
#include "core/ui/keeps_clear.h"
#include "engine/draw/screen.h"
#include "engine/object/rect.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "support/world_test.h"

namespace {

// Says line after line, each after its pause, and tells once that it is done; whoever interrupts it tells that, too.
TEST_F(WorldTest, ABubbleSaysItsLinesAndTellsWhenItIsDone)
{
    engine::Object& root = Make("<template name='t'><o><o name='Bubble' size='10 10'><CUIHeadTalk/>"
                                "<o name='Lb_Text' size='10 10'><Text/></o></o></o></template>");
    auto& bubble = *root.GetBelow<CUIHeadTalk>();
    const auto said = [&] {
        return bubble.GetObject().IsActive() ? root.GetBelow<engine::Text>()->GetText() : std::string("-");
    };
    std::string ended;
    const auto tell = [&](std::string name) {
        return engine::Callback<void()>(root, [&ended, name] { ended += name; });
    };
    EXPECT_EQ(said(), "-");

    bubble.PushContent({{"one", 0, 2}, {"two", 1, 0}}, tell("a"));
    bubble.Play();
    EXPECT_EQ(said(), "one");
    Seconds(2.1f);
    EXPECT_EQ(said(), "-");
    Seconds(1);
    EXPECT_EQ(said(), "two");
    Seconds(3.8f);
    EXPECT_EQ(said(), "two") << "four seconds are usual";
    EXPECT_EQ(ended, "");
    Seconds(0.3f);
    EXPECT_EQ(said(), "-");
    EXPECT_EQ(ended, "a");

    bubble.PlayImediately({"three"}, tell("b"));
    bubble.PlayImediately({"four"}, tell("c"));
    EXPECT_EQ(said(), "four");
    EXPECT_EQ(ended, "ab");
    root.SetActive(false);
    root.SetActive(true);
    Frames(2);
    EXPECT_EQ(ended, "abc") << "whoever was switched off in the middle of it says no more";
    EXPECT_EQ(said(), "-");
}

TEST_F(WorldTest, InACrowdTheyTakeTurnsAndWhoHasSomethingToTellCutsThemShort)
{
    engine::Object& root = Make(
        "<template name='t'><o><o name='A' size='10 10'><CUIHeadTalk/><o name='Lb_Text' size='10 10'><Text/></o></o>"
        "<o name='B' pos='5 5' size='10 10'><CUIHeadTalk/><o name='Lb_Text' size='10 10'><Text/></o></o>"
        "<o name='Far' pos='900 0' size='10 10'><CUIHeadTalk/><o name='Lb_Text' size='10 10'><Text/></o></o>"
        "</o></template>");
    const auto one = [&](std::string_view name) { return root.Find(name)->Get<CUIHeadTalk>(); };
    const auto speaks = [&](std::string_view name) { return one(name)->GetObject().IsActive(); };
    one("A")->Murmur({"First pull."});
    one("B")->Murmur({"Then laugh."});
    one("Far")->Murmur({"What?"});
    EXPECT_TRUE(speaks("A") && !speaks("B") && speaks("Far"));
    one("B")->PlayImediately({"Good morning!"});
    EXPECT_TRUE(!speaks("A") && speaks("B") && speaks("Far"));
    one("Far")->GetObject().SetPosition(one("B")->GetObject().Position());
    Frames(2);
    EXPECT_TRUE(speaks("B") && !speaks("Far")) << "he walked there while he murmured";
}

TEST_F(WorldTest, ABubbleStepsAsideForWhatHasToBeSeen)
{
    Make("<template name='camera'><o><Camera size='5'/></o></template>");
    engine::Object& screen = Make(
        "<template name='screen'><o at='fill'><Canvas/>"
        "<o name='Tasks' at='center' size='300 200'><CUIKeepsClear/><CanvasGroup alpha='0.4'/></o></o></template>");
    engine::Object& world = Make("<template name='world'><o scale='0.01' size='400 400'><Canvas world='yes'/>"
                                 "<o name='Bubble' at='center' size='200 60'><CUIHeadTalk/>"
                                 "<o name='Lb_Text' size='10 10'><Text/></o></o></o></template>");
    const auto edge = [](engine::Object& root, std::string_view name, size_t corner) {
        const engine::Object& object = *root.Find(name);
        return engine::Canvas::RootOf(object)->ToScreen(object.GetRect()->Corners()[corner]);
    };
    world.GetBelow<CUIHeadTalk>()->PlayImediately({"Good morning!"});
    EXPECT_NEAR(edge(world, "Bubble", 2).y, edge(screen, "Tasks", 0).y, 1) << "right below it";
    screen.SetActive(false);
    Seconds(2);
    EXPECT_NEAR(world.Find("Bubble")->GetRect()->AnchoredPosition().y, 0, 1);
}

// He stands at the upper edge of the picture, and then out of it.
TEST_F(WorldTest, ABubbleLeavesItsSpeakerInSightAndPointsOnlyAtHim)
{
    engine::Object& camera = Make("<template name='camera'><o><Camera size='5'/></o></template>");
    engine::Object& world = Make("<template name='world'><o pos='0 4' scale='0.01' size='400 400'><Canvas world='yes'/>"
                                 "<o name='Bubble' at='center' pos='0 70' pivot='0.25 0' size='200 90'><CUIHeadTalk/>"
                                 "<o name='Tip' at='bottom-left' size='34 28'/>"
                                 "<o name='Lb_Text' size='10 10'><Text/></o></o>"
                                 "<o name='Head' at='center' size='80 80'/></o></template>");
    engine::Object& bubble = *world.Find("Bubble");
    const auto points = [&] { return bubble.Find("Tip")->IsActive(); };
    world.GetBelow<CUIHeadTalk>()->PlayImediately({"Good morning!"});
    EXPECT_FALSE(Meet(BoxOnScreen(bubble), BoxOnScreen(*world.Find("Head"))));
    EXPECT_FALSE(points()) << "it stands beside him";
    camera.SetPosition({0, 3});
    Seconds(2);
    EXPECT_TRUE(points());
    const glm::vec2 size = engine::Screen::Size();
    camera.SetPosition({5 * size.x / size.y + 0.8f, 1});
    Seconds(2);
    EXPECT_FALSE(points());

    camera.SetPosition({0, 3});
    Seconds(3);
    world.GetBelow<CUIHeadTalk>()->Murmur({"Mild, for the time of year."});
    EXPECT_TRUE(points());
    camera.SetPosition({5 * size.x / size.y + 0.8f, 1});
    Seconds(0.5f);
    EXPECT_FALSE(bubble.IsActive()) << "nobody would know who murmurs there";
}

TEST_F(WorldTest, ABubbleHidesNothingThatItsSpeakerLooksAt)
{
    Make("<template name='camera'><o><Camera size='5'/></o></template>");
    engine::Object& world =
        Make("<template name='world'><o><o name='Who'/><o scale='0.01' size='400 400'><Canvas world='yes'/>"
             "<o name='Bubble' at='center' pos='0 70' pivot='0.25 0' size='200 90'><CUIHeadTalk/>"
             "<CUISpeaker target='/Who'/><o name='Lb_Text' size='10 10'><Text/></o></o></o></o></template>");
    for (const auto& [angle, above] : {std::pair{0.0f, true}, {90.0f, false}, {-90.0f, true}}) {
        world.Find("Who")->SetRotation(angle);
        world.GetBelow<CUIHeadTalk>()->PlayImediately({"Good morning!"});
        EXPECT_EQ(world.Find("Bubble")->GetRect()->Corners()[0].y > 0.5f, above) << angle;
        EXPECT_EQ(world.Find("Bubble")->GetRect()->Corners()[2].y < -0.5f, !above) << angle;
    }
}

TEST_F(WorldTest, NeighboursWhoBothHaveSomethingToTellCanBothBeRead)
{
    Make("<template name='camera'><o><Camera size='5'/></o></template>");
    engine::Object& world =
        Make("<template name='world'><o scale='0.01' size='400 400'><Canvas world='yes'/>"
             "<o name='A' at='center' size='200 60'><CUIHeadTalk/><o name='Lb_Text' size='10 10'><Text/></o></o>"
             "<o name='B' at='center' pos='20 10' size='200 60'><CUIHeadTalk/>"
             "<o name='Lb_Text' size='10 10'><Text/></o></o></o></template>");
    world.Find("A")->Get<CUIHeadTalk>()->PlayImediately({"Good morning!"});
    world.Find("B")->Get<CUIHeadTalk>()->PlayImediately({"Is it?"});
    Frames(2);
    EXPECT_EQ(world.Find("A")->GetRect()->AnchoredPosition(), glm::vec2(0));
    EXPECT_FALSE(Meet(BoxOnScreen(*world.Find("A")), BoxOnScreen(*world.Find("B"))));
}

TEST_F(WorldTest, ABubbleOfAStagedSceneFollowsWhoSpeaks)
{
    engine::Object& root =
        Make("<template name='t'><o><o name='Holt'/><o name='Bubble'><CUIPlotHeadTalk target='/Holt'/>"
             "<o name='Lb_Text' size='10 10'><Text text='Marlow?'/></o></o></o></template>");
    root.Find("Holt")->SetPosition({3, 4});
    Frames(2);
    EXPECT_EQ(root.Find("Bubble")->Position(), glm::vec2(3, 4));
    EXPECT_EQ(root.GetBelow<engine::Text>()->GetText(), "Marlow?") << "without a text of the table it keeps its own";
}

} // namespace
