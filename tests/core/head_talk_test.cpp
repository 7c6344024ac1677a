#include "core/ui/head_talk.h"
#include "core/ui/keeps_clear.h"
#include "engine/draw/screen.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "support/world_test.h"

namespace {

// Says line after line, each after its pause, and tells once that it is done; whoever interrupts it tells that, too.
TEST_F(WorldTest, ABubbleSaysItsLinesAndTellsWhenItIsDone)
{
    engine::Object& root = Make("<template name='t'><o><o name='Bubble' size='10 10'><CUIHeadTalk/>"
                                "<o name='Lb_Text' size='10 10'><Text/><Tween kind='typed'/></o></o></o></template>");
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
    EXPECT_TRUE(root.GetBelow<engine::Tween>()->IsPlaying());
    Seconds(3.8f);
    EXPECT_EQ(said(), "two") << "four seconds are usual";
    EXPECT_EQ(ended, "");
    Seconds(0.3f);
    EXPECT_EQ(said(), "-");
    EXPECT_EQ(ended, "a");

    ended.clear();
    bubble.PlayImediately({"I should ask him.", 0, 3}, tell("a"));
    Seconds(1);
    CUIHeadTalk::EndMurmurs(); // she does
    bubble.Murmur({"Mild, for the time of year."});
    EXPECT_EQ(said(), "-");
    Seconds(1.5f);
    EXPECT_EQ(ended, "") << "what comes after it waits, all the same";
    Seconds(0.6f);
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

    const engine::Callback<void()> answer(root, [&] { bubble.PlayImediately({"five"}, tell("e")); });
    bubble.PlayImediately({"six"}, answer);
    bubble.PlayImediately({"seven"}, tell("f"));
    EXPECT_EQ(said(), "seven");
    EXPECT_EQ(ended, "abce") << "and so does what was said in between";
    bubble.GetObject().DestroyNow();
    EXPECT_EQ(ended, "abce") << "the place may be half gone";
    Frames(1);
    EXPECT_EQ(ended, "abcef");
}

// On a screen ten units high, and in a world that is 0.01 of its units large.
class BubbleTest : public WorldTest {
protected:
    void SetUp() override
    {
        WorldTest::SetUp();
        m_camera = &Make("<template name='camera'><o><Camera size='5'/></o></template>");
    }
    // `inside` stands in the middle of a canvas in the world.
    engine::Object& MakeInWorld(const std::string& inside)
    {
        return Make("<template name='world'><o scale='0.01' size='400 400'><Canvas world='yes'/>" + inside +
                    "</o></template>");
    }
    static std::string Bubble(const std::string& name, const std::string& place, const std::string& more = "")
    {
        return "<o name='" + name + "' at='center' " + place + "><CUIHeadTalk/><CUIBubblePlace/>" + more +
               "<o name='Tip' at='bottom-left' size='34 28'/><o name='Lb_Text' size='10 10'><Text hits='no'/></o></o>";
    }
    void LookTo(glm::vec2 v2Place)
    {
        m_camera->SetPosition(v2Place);
        Seconds(2);
    }
    void Say(engine::Object& bubble, const std::string& text = "Good morning!")
    {
        bubble.Get<CUIHeadTalk>()->PlayImediately({text});
        Frames(1);
    }
    static bool Points(engine::Object& bubble) { return bubble.Find("Tip")->IsActive(); }

    engine::Object* m_camera = nullptr;
};

TEST_F(BubbleTest, StepsAsideForWhatHasToBeSeen)
{
    engine::Object& screen = Make(
        "<template name='screen'><o at='fill'><Canvas/>"
        "<o name='Tasks' at='center' size='300 200'><CUIKeepsClear/><CanvasGroup alpha='0.4'/></o></o></template>");
    engine::Object& bubble = *MakeInWorld(Bubble("A", "size='200 60'")).Find("A");
    Say(bubble);
    EXPECT_NEAR(BoxOnScreen(bubble).min.y, BoxOnScreen(*screen.Find("Tasks")).max.y, 1) << "right above it";
    screen.SetActive(false);
    Seconds(2);
    EXPECT_NEAR(bubble.GetRect()->AnchoredPosition().y, 0, 1);
}

struct CNote : CUIStepsAside {
    float GetTurn() const override { return NOTE; }
    engine::Box GetBox() const override { return BoxOnScreen(GetObject()); }
};
const engine::Registered<CNote> s_note;

// Others come and go around it while one reads.
TEST_F(BubbleTest, ANoteThatHasSteppedAsideStaysThere)
{
    engine::Object& screen = Make("<template name='screen'><o at='fill'><Canvas/>"
                                  "<o name='Tip' at='center' size='200 60'><CUIKeepsClear/></o>"
                                  "<o name='Note' at='center' size='300 100'><CNote/></o></o></template>");
    Frames(1);
    const engine::Box box = BoxOnScreen(*screen.Find("Note"));
    EXPECT_FALSE(Meet(box, BoxOnScreen(*screen.Find("Tip"))));
    screen.Find("Tip")->SetActive(false);
    Seconds(2);
    EXPECT_EQ(BoxOnScreen(*screen.Find("Note")).min, box.min);
}

// He stands at the upper edge of the picture, and then out of it.
TEST_F(BubbleTest, LeavesItsSpeakerInSightAndPointsOnlyAtHim)
{
    engine::Object& world = MakeInWorld(Bubble("A", "pos='0 70' pivot='0.25 0' size='200 90'") +
                                        "<o name='Head' at='center' size='80 80'><CUIKeepsClear figure='yes'/></o>");
    engine::Object& bubble = *world.Find("A");
    const float fOutside = 5 * engine::Screen::Size().x / engine::Screen::Size().y + 0.8f;
    for (const auto& [camera, points] : {std::pair{glm::vec2(0, -4), true}, {{0, 0}, true}, {{fOutside, 0}, false}}) {
        bubble.Get<CUIHeadTalk>()->PlayImediately({"Good morning!"});
        LookTo(camera);
        EXPECT_FALSE(Meet(BoxOnScreen(bubble), BoxOnScreen(*world.Find("Head"))));
        EXPECT_EQ(Points(bubble), points) << camera.x << ' ' << camera.y;
    }
    LookTo({0, 0});
    bubble.Get<CUIHeadTalk>()->Murmur({"Mild, for the time of year."});
    Frames(1);
    EXPECT_TRUE(Points(bubble) && bubble.IsActive());
    LookTo({fOutside, 0});
    EXPECT_FALSE(bubble.IsActive()) << "nobody would know who murmurs there";
}

// The upper one has room only at his feet.
TEST_F(BubbleTest, PointsAtNobodyAcrossWhatAnotherSays)
{
    engine::Object& world = MakeInWorld(Bubble("Upper", "pos='0 130' pivot='0.25 0' size='200 60'") +
                                        Bubble("Lower", "pos='0 -150' pivot='0.25 0' size='200 60'") +
                                        "<o name='Taken' at='center' pos='0 580' size='600 900'><CUIKeepsClear/></o>");
    engine::Object &upper = *world.Find("Upper"), &lower = *world.Find("Lower");
    Say(upper);
    Say(lower);
    Seconds(0.2f);
    const float fLow = BoxOnScreen(upper).min.y;
    EXPECT_LT(BoxOnScreen(lower).max.y, fLow + 1);
    world.Find("Taken")->SetActive(false);
    Seconds(2);
    EXPECT_NEAR(BoxOnScreen(upper).min.y, fLow, 1) << "nor does it jump over him while he speaks on";
}

// There is no room beside it, but over it: his tip doesn't cross it.
TEST_F(BubbleTest, AnswersOverTheEndOfWhatAnotherSays)
{
    engine::Object& world = MakeInWorld(Bubble("Left", "pos='-100 -100' pivot='0.25 0' size='200 60'") +
                                        Bubble("Right", "pos='80 -80' pivot='0.25 0' size='200 60'") +
                                        "<o at='center' pos='340 0' size='210 900'><CUIKeepsClear/></o>");
    engine::Object &left = *world.Find("Left"), &right = *world.Find("Right");
    Say(left, "So the bucket says...");
    Say(right, "He told it at our wedding.");
    EXPECT_GT(BoxOnScreen(right).min.y, BoxOnScreen(left).max.y - 1);
}

TEST_F(BubbleTest, HidesNothingThatItsSpeakerLooksAt)
{
    engine::Object& who = Make("<template name='who'><o name='Who'><o name='World' scale='0.01' size='400 400'>"
                               "<Canvas world='yes'/>" +
                               Bubble("A", "pos='0 70' pivot='0.25 0' size='200 90'", "<CUISpeaker target='/'/>") +
                               "</o></o></template>");
    engine::Object& bubble = *who.Find("A");
    for (const auto& [angle, above] : {std::pair{0.0f, true}, {90.0f, false}, {-90.0f, true}}) {
        who.SetRotation(angle);
        who.Find("World")->SetRotation(0);
        Say(bubble);
        EXPECT_EQ(bubble.GetRect()->Corners()[0].y > 0.5f, above) << angle;
        EXPECT_EQ(bubble.GetRect()->Corners()[2].y < -0.5f, !above) << angle;
    }
}

TEST_F(BubbleTest, NeverPointsAtSomebodyWhoStandsInBetween)
{
    engine::Object& world = MakeInWorld(Bubble("A", "pos='0 70' pivot='0.25 0' size='200 90'") +
                                        "<o at='center' pos='0 130' size='400 140'><CUIKeepsClear figure='yes'/></o>");
    engine::Object& bubble = *world.Find("A");
    Say(bubble);
    EXPECT_LT(BoxOnScreen(bubble).max.y, engine::Screen::Size().y / 2) << "it hangs at the speaker's feet";
}

TEST_F(BubbleTest, NeighboursCanBothBeReadAndWhoMurmursGivesWay)
{
    engine::Object& world = MakeInWorld(Bubble("A", "size='200 60'") + Bubble("B", "pos='20 10' size='200 60'") +
                                        "<o at='center' size='2000 500' pos='0 300'><CUIKeepsClear/></o>"
                                        "<o at='center' size='2000 500' pos='0 -350'><CUIKeepsClear/></o>");
    const auto one = [&](std::string_view name) { return world.Find(name)->Get<CUIHeadTalk>(); };
    one("A")->Murmur({"First pull."});
    Frames(2);
    EXPECT_TRUE(world.Find("A")->IsActive());
    one("B")->PlayImediately({"Good morning!"});
    Frames(2);
    EXPECT_TRUE(world.Find("B")->IsActive() && !world.Find("A")->IsActive());
    one("A")->PlayImediately({"Is it?"});
    Frames(2);
    EXPECT_TRUE(world.Find("A")->IsActive());
    EXPECT_FALSE(Meet(BoxOnScreen(*world.Find("A")), BoxOnScreen(*world.Find("B"))));
}

TEST_F(BubbleTest, WhoMurmurInACrowdTakeTurns)
{
    engine::Object& world =
        MakeInWorld(Bubble("A", "pos='-150 0' size='200 60'") + Bubble("B", "pos='150 0' size='200 60'"));
    auto &one = *world.Find("A")->Get<CUIHeadTalk>(), &other = *world.Find("B")->Get<CUIHeadTalk>();
    one.Murmur({"First pull, then laugh."});
    EXPECT_FALSE(one.IsItsTurn() || other.IsItsTurn());
    Seconds(4.1f);
    EXPECT_TRUE(one.IsItsTurn() && other.IsItsTurn());
    Make("<template name='window'><o><CUIBackdrop/></o></template>");
    EXPECT_FALSE(one.IsItsTurn());
    one.Murmur({"To a window."});
    EXPECT_FALSE(one.GetObject().IsActive());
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
