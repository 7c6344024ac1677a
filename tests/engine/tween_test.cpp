/*
 * Runs tweens over simulated time and checks values, callbacks and handles at chosen moments.
 * TweenTo returns a handle on which a delay, an ease, loops and a listener are set, and the
 * world's steps then move the target. A listener belongs to a Tracked owner and is dropped with
 * it, while the tween itself belongs to its target. The later tests cover the Tween component of
 * templates, what each kind moves, typed and counted text, and the ease curves.
 */
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/rect.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "support/world_test.h"

namespace {

using namespace engine;

class TweenTest : public WorldTest {
protected:
    Object& m_panel = Object::Make("panel");
    Tracked m_window;
    int m_done = 0;
    // Shared by the tests as the listener, so m_done tells how many tweens came to their end.
    std::function<void()> m_count = [this] { ++m_done; };
};

TEST_F(TweenTest, BeginsAtTheValueThatIsThereAfterItsDelayAndReachesTheEndExactly)
{
    TweenTo(m_panel, TweenKind::LocalPosition, {0.7f, -3}, 0.3f).After(0.5f).With(Ease::Linear).Then(m_window, m_count);
    m_panel.SetActive(false);
    Seconds(0.4f);
    // Still within the delay, so the way is measured from here: half of it, at 0.65 seconds, is
    // 10.7 - 5 = 5.7 and 7 - 5 = 2. The panel being switched off doesn't hold it up.
    m_panel.SetLocalPosition({10.7f, 7});
    Seconds(0.1f + 0.15f);
    EXPECT_NEAR(m_panel.LocalPosition().x, 5.7f, 1e-3f);
    EXPECT_NEAR(m_panel.LocalPosition().y, 2, 1e-3f);
    Seconds(0.15f);
    // Compared exactly, as the last step has to set the target itself and not a sum of small
    // steps.
    EXPECT_EQ(m_panel.LocalPosition(), glm::vec2(0.7f, -3));
    EXPECT_EQ(m_done, 1);
    EXPECT_FALSE(IsTweening(m_panel));
}

TEST_F(TweenTest, AnAxisLeavesTheOtherAlone)
{
    const auto& rect = m_panel.Add<Rect>();
    TweenTo(m_panel, TweenKind::AnchoredY, 50, 0.2f);
    TweenTo(m_panel, TweenKind::Width, 300, 0.2f);
    TweenTo(m_panel, TweenKind::ScaleX, 2, 0.2f);
    // Ends earlier than ScaleX does. Each must write its own axis only, or the longer one would
    // put back an old y.
    TweenTo(m_panel, TweenKind::ScaleY, 3, 0.1f);
    Seconds(0.2f);
    EXPECT_EQ(rect.AnchoredPosition(), glm::vec2(0, 50));
    EXPECT_EQ(rect.Size(), glm::vec2(300, 100));
    EXPECT_EQ(m_panel.LocalScale(), glm::vec2(2, 3));
}

TEST_F(TweenTest, ZeroSecondsAreDoneAtTheNextStepAndNeverInsideTheCall)
{
    TweenTo(m_panel, TweenKind::Scale, 4, 0).Then(m_window, m_count);
    // Then is called on what TweenTo returns, so a tween that ended inside TweenTo would have no
    // listener yet.
    EXPECT_EQ(m_done, 0);
    Frames(1);
    EXPECT_EQ(m_panel.LocalScale(), glm::vec2(4, 4));
    EXPECT_EQ(m_done, 1);
}

TEST_F(TweenTest, AKillCompletesNothing)
{
    TweenHandle turn = TweenTo(m_panel, TweenKind::Rotation, 90, 0.1f).Then(m_window, m_count);
    TweenTo(m_panel, TweenKind::Scale, 2, 0.1f).Then(m_window, m_count);
    Frames(3);
    turn.Kill();
    // Somewhere on the way: a kill leaves the value where it is, neither at the start nor at the
    // end.
    const float angle = m_panel.LocalRotation();
    EXPECT_GT(angle, 0);
    EXPECT_FALSE(turn.IsRunning() || IsTweening(m_panel, TweenKind::Rotation));
    EXPECT_TRUE(IsTweening(m_panel, TweenKind::Scale));
    KillTweens(m_panel);
    Seconds(1);
    EXPECT_EQ(m_panel.LocalRotation(), angle);
    EXPECT_EQ(m_done, 0);
}

TEST_F(TweenTest, DiesSilentlyWithItsTargetAndCallsNobodyWhoIsGone)
{
    Object& other = Object::Make("other");
    {
        Tracked closed;
        // The owner of the listener is gone before the end; the scale must still reach 2, only the
        // call is left out.
        TweenTo(m_panel, TweenKind::Scale, 2, 0.1f).Then(closed, m_count);
    }
    TweenTo(other, TweenKind::Scale, 2, 0.1f).Then(m_window, m_count);
    other.Destroy();
    Seconds(1);
    EXPECT_EQ(m_done, 0);
    EXPECT_EQ(m_panel.LocalScale(), glm::vec2(2, 2));
    EXPECT_EQ(m_log.Count(log::Level::Error), 0);
}

TEST_F(TweenTest, KilledByWhatItMovesItCallsNothingMore)
{
    auto& rect = m_panel.Add<Rect>();
    TweenTo(m_panel, TweenKind::Width, 200, 0).Then(m_window, m_count);
    rect.OnSizeChange({m_panel, [&] {
                           // Starting so many while a step is under way makes the set of tweens
                           // grow beneath the one that is running. The kill then ends that one
                           // too, after it has set the width but before its listener is called.
                           for (int i = 0; i < 100; ++i)
                               TweenTo(m_panel, TweenKind::ScaleX, 2, 1);
                           KillTweens(m_panel);
                       }});
    Frames(2);
    EXPECT_EQ(rect.Width(), 200);
    EXPECT_EQ(m_done, 0);
}

TEST_F(TweenTest, ManyAtOnceComeAndGo)
{
    for (int i = 0; i < 50; ++i) {
        // They share one axis and don't replace each other. Ten of the fifty are killed, 40 end,
        // and the longest, with 49 in 0.49 seconds, sets the last value.
        TweenHandle one = TweenTo(m_panel, TweenKind::ScaleX, float(i), 0.01f * float(i)).Then(m_window, m_count);
        if (i % 5 == 0)
            one.Kill();
    }
    Seconds(0.25f);
    // Begun when about half are over, so its handle must keep to this tween while others around it
    // go.
    TweenHandle last = TweenTo(m_panel, TweenKind::ScaleY, 7, 1);
    EXPECT_TRUE(last.IsRunning());
    Seconds(0.5f);
    EXPECT_EQ(m_done, 40);
    last.Complete();
    EXPECT_EQ(m_panel.LocalScale(), glm::vec2(49, 7));
}

TEST_F(TweenTest, LoopsBackAndForth)
{
    // No number of rounds means without end: 1 to 3 in 0.1 seconds, then back, so 0.05 and 0.15
    // both give 2.
    TweenTo(m_panel, TweenKind::Scale, 3, 0.1f).With(Ease::Linear).Loop(0, true);
    Seconds(0.05f);
    EXPECT_NEAR(m_panel.LocalScale().x, 2, 1e-3f);
    Seconds(0.1f);
    EXPECT_NEAR(m_panel.LocalScale().x, 2, 1e-3f);
    Seconds(0.05f);
    EXPECT_NEAR(m_panel.LocalScale().x, 1, 1e-3f);
    EXPECT_TRUE(IsTweening(m_panel));
    KillTweens(m_panel);

    // The kill left a value that is only near 1, and the rounds below begin there and compare
    // exactly.
    m_panel.SetLocalScale({1, 1});
    for (const bool completed : {false, true}) {
        TweenHandle there = TweenTo(m_panel, TweenKind::Scale, 3, 0.1f).Loop(2, true);
        // Completing goes to where the last loop would end, which after two is the beginning and
        // not 3.
        if (completed)
            there.Complete();
        Seconds(0.2f);
        EXPECT_EQ(m_panel.LocalScale().x, 1) << "and back";
    }
}

TEST_F(TweenTest, ATemplatesTweenIsChangedAndPlayedAgainWithItsListeners)
{
    Object& window = Make(R"(
        <template name="window"><o at="center">
         <o name="Icon" at="center" active="no"/>
         <Tween id="in" kind="anchored-position" to="100 0" seconds="0.1" ease="linear">
          <done object="Icon" active="yes"/>
         </Tween>
        </o></template>)");
    Object& icon = *window.Find("Icon");
    auto& in = *window.Get<Tween>();
    Seconds(0.2f);
    EXPECT_EQ(window.GetRect()->AnchoredPosition(), glm::vec2(0, 0)); // it doesn't play by itself

    in.Play();
    Seconds(0.05f);
    in.to = {50, 20};
    in.seconds = 0.2f;
    // Goes on from where the first run had got to, 50, and not from the beginning. With x already
    // there, only y moves: 10 after half of the new 0.2 seconds.
    in.Play();
    EXPECT_NEAR(window.GetRect()->AnchoredPosition().x, 50, 1e-3f);
    Seconds(0.1f);
    EXPECT_NEAR(window.GetRect()->AnchoredPosition().y, 10, 1e-3f);
    // The first run was replaced before its end, so its listener has not been called.
    EXPECT_FALSE(icon.IsActive());
    Seconds(0.1f);
    EXPECT_TRUE(icon.IsActive());

    icon.SetActive(false);
    in.Play();
    // Calls the listeners before it returns, with no step in between.
    in.Complete();
    EXPECT_TRUE(icon.IsActive());
}

TEST_F(TweenTest, PlaysByItselfWhenFirstShownUnlessCodeWasThereBefore)
{
    constexpr std::string_view TEXT =
        "<template name='pop'><o><Tween kind='scale' from='yes' to='0' seconds='0.1' play='yes'/></o></template>";
    Object& shown = Make(TEXT);
    Object& driven = Make(TEXT);
    shown.SetActive(false);
    driven.SetActive(false);
    // Counts as code having taken over, so showing the object later doesn't start the tween.
    driven.Get<Tween>()->Kill();
    Seconds(1);
    shown.SetActive(true);
    driven.SetActive(true);
    Frames(1);
    EXPECT_LT(shown.LocalScale().x, 0.5f);
    EXPECT_EQ(driven.LocalScale().x, 1);
    Seconds(0.1f);
    EXPECT_EQ(shown.LocalScale().x, 1);

    shown.SetActive(false);
    shown.SetActive(true);
    Frames(1);
    // Only the first showing plays it; otherwise the scale would be near 0 again.
    EXPECT_EQ(shown.LocalScale().x, 1);
}

TEST_F(TweenTest, MovesWhatTheInterfaceAndTheWorldShow)
{
    // A component, a tween, the value expected at the end and how to read it. Some rows look at
    // what must not change: green stays 0 while alpha moves, and an Image beside a CanvasGroup
    // keeps its alpha because the group takes it.
    const std::tuple<std::string_view, std::string_view, float, std::function<float(Object&)>> kinds[] = {
        {"<Image color='#FF000080'/>", "kind='alpha' to='1'", 1, [](Object& o) { return o.Get<Image>()->Alpha(); }},
        {"<Image color='#FF000080'/>", "kind='alpha' to='1'", 0,
         [](Object& o) { return o.Get<Image>()->GetColor().g; }},
        {"<Text/>", "kind='color' to='#00FF0080'", 1, [](Object& o) { return o.Get<Text>()->GetColor().g; }},
        {"<Image/><CanvasGroup/>", "kind='alpha' to='0'", 0, [](Object& o) { return o.Get<CanvasGroup>()->Alpha(); }},
        {"<Image/><CanvasGroup/>", "kind='alpha' to='0'", 1, [](Object& o) { return o.Get<Image>()->Alpha(); }},
        {"<Image/>", "kind='fill' to='0.5'", 0.5f, [](Object& o) { return o.Get<Image>()->Fill(); }},
        {"<Slider max='9'/>", "kind='slider-value' to='7'", 7, [](Object& o) { return o.Get<Slider>()->Value(); }},
        {"<Camera/>", "kind='camera-size' to='5'", 5, [](Object& o) { return o.Get<Camera>()->Size(); }},
        {"<SpriteRenderer/>", "kind='alpha' to='0'", 0, [](Object& o) { return o.Get<SpriteRenderer>()->Alpha(); }},
    };
    for (const auto& [component, tween, value, get] : kinds) {
        Object& object = Make(fmt::format("<template name='o'><o at='center'>{}<Tween {} seconds='0.1' play='yes'/></o>"
                                          "</template>",
                                          component, tween));
        Seconds(0.1f);
        EXPECT_EQ(get(object), value) << component << tween;
    }
}

TEST_F(TweenTest, TypedTextCountsCharactersAndNeitherBytesNorTags)
{
    const std::string text = "a<color=#FF0000>群里</color> < b";
    Text& label = Object::Make("label").Add<Text>();
    // Seven characters are shown: a, the two Chinese ones, two spaces, the lone "<" and b. That
    // makes a tenth of a second for each, so 3 after 0.35.
    TypeText(label.GetObject(), text, 0.7f);
    EXPECT_EQ(label.ShownCharacters(), 0);
    Seconds(0.35f);
    EXPECT_EQ(label.ShownCharacters(), 3);
    Seconds(0.4f);
    EXPECT_EQ(label.ShownCharacters(), 7);
    EXPECT_EQ(label.GetText(), text);

    TypeText(label.GetObject(), {}, 0.7f); // the same again
    // Killing it leaves the text hidden; a new text through SetText shows itself whole again.
    KillTweens(label.GetObject());
    EXPECT_EQ(label.ShownCharacters(), 0);
    label.SetText("whole");
    EXPECT_EQ(label.ShownCharacters(), 5);
}

TEST_F(TweenTest, ATextCountsToANumber)
{
    Text& label = Object::Make("label").Add<Text>();
    label.SetText("20");
    // Begins at the number the label shows, so half of the way is 20 + 590.
    TweenTo(label.GetObject(), TweenKind::Number, 1200, 1).With(Ease::Linear);
    Seconds(0.5f);
    EXPECT_EQ(label.GetText(), "610");
    Seconds(0.5f);
    EXPECT_EQ(label.GetText(), "1200");
}

TEST(Ease, BeginsAtNothingAndEndsWithAll)
{
    // Goes through the table of words that templates use, so a new ease is tested once it has a
    // word.
    for (const auto& [word, ease] : Words(Ease())) {
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-4f) << word;
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-4f) << word;
        // Curves made of two halves join at 0.5; a jump there would show as a large difference
        // over this thousandth.
        EXPECT_LT(std::abs(Eased(ease, 0.5f) - Eased(ease, 0.499f)), 0.01f) << word;
    }
    EXPECT_LT(Eased(Ease::InQuad, 0.5f), 0.5f);
    EXPECT_GT(Eased(Ease::OutQuad, 0.5f), 0.5f);
}

} // namespace
