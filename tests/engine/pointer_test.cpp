#include "engine/app/input.h"
#include "engine/draw/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointers.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "support/world_test.h"

namespace {

using namespace engine;

std::string s_heard;

// Something to hit.
class Area : public Graphic {
    friend void Register(ClassOf<Area>&) {}
};
const Registered<Area> s_area;

// What a game component beside a button hears of the same press.
class PressTrigger : public Component {
public:
    void OnPointerDown(const PointerEvent&) override { s_heard += "down "; }
    void OnPointerUp(const PointerEvent&) override
    {
        s_heard += "up ";
        if (s_inUp)
            s_inUp();
    }
    void OnPointerClick(const PointerEvent&) override { s_heard += "click "; }
    static inline std::function<void()> s_inUp;
    friend void Register(ClassOf<PressTrigger>&) {}
};
const Registered<PressTrigger> s_trigger;

// A stick: drags from the first movement on.
class Stick : public Component {
public:
    void OnPointerDown(const PointerEvent&) override { s_heard += "hold "; }
    void OnPointerUp(const PointerEvent&) override { s_heard += "let go "; }
    void OnDrag(const PointerEvent&) override { s_heard += "drag "; }
    friend void Register(ClassOf<Stick>&) {}
};
const Registered<Stick> s_stick;

class PointerTest : public WorldTest {
protected:
    // A slot with a button and a press trigger inside a scroll view, and a stick beside it.
    PointerTest()
    {
        Screen::SetSize({1334, 750});
        s_heard.clear();
        Pointers::Get().Reset();
        screen = Make(R"(<template name="screen"><o at="fill"><Canvas/>
            <o name="view" at="left" size="400 400"><Area/><ScrollView content="list"/>
             <o name="list" at="top" size="400 900"><o name="slot" at="top" size="100 100"><Area/><Button/><PressTrigger/></o></o></o>
            <o name="stick" at="right" size="200 200"><Area/><Stick/></o></o></template>)");
        slot = screen->Find("slot");
        slot->Get<Button>()->clicked.Add(*slot, [] { s_heard += "clicked "; });
        Frames();
    }

    ~PointerTest() override { PressTrigger::s_inUp = nullptr; }

    void Point(input::PointerInput::Kind kind, glm::vec2 position, int id = 0)
    {
        input::Push(input::PointerInput{kind, id, position});
    }
    void Press(glm::vec2 position, int id = 0) { Point(input::PointerInput::Down, position, id); }
    void Move(glm::vec2 position, int id = 0) { Point(input::PointerInput::Move, position, id); }
    void Release(glm::vec2 position, int id = 0) { Point(input::PointerInput::Up, position, id); }
    std::string Heard()
    {
        Frames();
        return std::exchange(s_heard, {});
    }

    Ref<Object> screen;
    Ref<Object> slot;
    const glm::vec2 onSlot{200, 525};
    const glm::vec2 onStick{1234, 375};
};

TEST_F(PointerTest, GesturesOnASlotInAScrollView)
{
    Press(onSlot);
    Release(onSlot);
    EXPECT_EQ(Heard(), "down up clicked click ") << "a tap";

    Press(onSlot);
    Release({1000, 100});
    EXPECT_EQ(Heard(), "down up ") << "slid off";

    Press(onSlot);
    Move(onSlot + glm::vec2(0, 6));
    Release(onSlot + glm::vec2(0, 6));
    EXPECT_EQ(Heard(), "down up clicked click ") << "a hand is never still";
    constexpr int THUMB = input::MOUSE + 1;
    Press(onSlot, THUMB);
    Move(onSlot + glm::vec2(0, 16), THUMB);
    Release(onSlot + glm::vec2(0, 16), THUMB);
    EXPECT_EQ(Heard(), "down up clicked click ") << "and a thumb rolls";

    const float before = slot->Position().y;
    Press(onSlot);
    Move(onSlot + glm::vec2(0, 12));
    Move(onSlot + glm::vec2(0, 30));
    EXPECT_EQ(Heard(), "down up ") << "the view takes over";
    EXPECT_GT(slot->Position().y, before + 20);
    Release(onSlot + glm::vec2(0, 30));
    EXPECT_EQ(Heard(), "");
}

TEST_F(PointerTest, WhatIsSwitchedOffDuringThePressGetsItsUpAndNoClick)
{
    Press(onSlot);
    Heard();
    slot->Get<Button>()->SetInteractable(false);
    Release(onSlot);
    EXPECT_EQ(Heard(), "up click ") << "the trigger beside the button has no such switch";
    slot->Get<Button>()->SetInteractable(true);

    Press(onSlot);
    Heard();
    slot->Get<Button>()->SetEnabled(false);
    Release(onSlot);
    EXPECT_EQ(Heard(), "up ");
    slot->Get<Button>()->SetEnabled(true);

    Press(onSlot);
    Heard();
    screen->SetActive(false);
    EXPECT_EQ(std::exchange(s_heard, {}), "up ") << "inside the call";
    screen->SetActive(true);
    Release(onSlot);
    EXPECT_EQ(Heard(), "");

    Press(onSlot);
    input::Push(input::FocusLost());
    Release(onSlot);
    EXPECT_EQ(Heard(), "down up ");

    Press(onSlot);
    Heard();
    slot->Destroy();
    EXPECT_EQ(std::exchange(s_heard, {}), "up ");
}

TEST_F(PointerTest, OneUpForEveryDown)
{
    Press(onSlot);
    Heard();
    slot->Get<PressTrigger>()->SetEnabled(false);
    slot->Get<PressTrigger>()->SetEnabled(true);
    Release(onSlot);
    EXPECT_EQ(Heard(), "up ");

    Press(onStick);
    Move(onStick + glm::vec2(1, 0));
    Heard();
    Stick& stick = *screen->Find("stick")->Get<Stick>();
    stick.SetEnabled(false);
    stick.SetEnabled(true);
    Move(onStick);
    Release(onStick);
    EXPECT_EQ(Heard(), "let go ");
}

// Opens a cover over everything when it is entered.
class Curtain : public Component {
public:
    void OnPointerEnter(const PointerEvent&) override { cover->SetActive(true); }
    void OnPointerExit(const PointerEvent&) override { s_heard += "exit "; }
    Ref<Object> cover;

private:
    friend void Register(ClassOf<Curtain>&) {}
};
const Registered<Curtain> s_curtain;

TEST_F(PointerTest, ThePressGoesToWhatLiesOnTopThen)
{
    slot->Add<Curtain>().cover =
        Make("<template name='cover'><o at='fill' active='no'><Canvas order='9'/><Area/><Stick/></o></template>");
    Press(onSlot);
    Release(onSlot);
    EXPECT_EQ(Heard(), "exit hold let go ");

    slot->Get<Curtain>()->cover->SetActive(false);
    Move(onSlot);
    Heard();
    slot->Get<Curtain>()->cover->SetActive(false);
    slot->SetActive(false);
    EXPECT_EQ(Heard(), "") << "it was left when the cover opened";
}

TEST_F(PointerTest, ADoubleClickDoesntReachWhatItOpensOrUncovers)
{
    const auto Click = [this] {
        Press(onSlot);
        Release(onSlot);
        return Heard();
    };
    Click();
    EXPECT_EQ(Click(), "down up clicked click ") << "on most buttons every click counts";

    const Ref<Object> window =
        Make(R"(<template name="window"><o at="fill" active="no"><Canvas order="9"/><Area/><Button/>
                                       <Stick/></o></template>)");
    slot->Get<Button>()->clicked.Add(*window, [window] { window->SetActive(true); });
    window->Get<Button>()->clicked.Add(*window, [window] { window->SetActive(false); });
    Click();
    EXPECT_EQ(Click(), "");
    EXPECT_TRUE(window->IsActive());
    Seconds(0.4f);
    EXPECT_EQ(Click(), "hold let go ");
    EXPECT_EQ(Click(), "") << "nor what lay below it";
    EXPECT_FALSE(window->IsActive());

    Make("<template name='toggle'><o at='fill'><Canvas order='9'/><Area/><Button once='yes'/></o></template>")
        .Get<Button>()
        ->clicked.Add(*screen, [] { s_heard += "toggled "; });
    Seconds(0.4f);
    EXPECT_EQ(Click() + Click(), "toggled ") << "the second would undo it";
    Seconds(0.4f);
    EXPECT_EQ(Click(), "toggled ");
}

TEST_F(PointerTest, AThumbHitsASmallButtonAlsoALittleBesideIt)
{
    Object& row =
        Make(R"(<template name="row"><o at="fill"><Canvas order="5"/><o name="ground" at="fill"><Area/><Stick/></o>
        <o name="a" at="bottom-left" pos="100 100" size="40 40"><Area/><Button/></o>
        <o name="b" at="bottom-left" pos="160 100" size="40 100"><Area/><Button/></o>
        <o name="lid" at="bottom-left" pos="100 0" size="100 90"><Area/></o></o></template>)");
    for (const char* name : {"a", "b"})
        row.Find(name)->Get<Button>()->clicked.Add(row, [name] { s_heard += name; });
    const std::pair<glm::vec2, const char*> cases[] = {
        {{75, 120}, "a"},
        {{70, 120}, "hold let go "}, // 28 beside it, and more
        {{149, 120}, "a"},
        {{151, 120}, "b"},            // the nearer one
        {{180, 205}, "hold let go "}, // it is high enough
        {{120, 85}, ""},              // what lies over it
    };
    for (const auto& [place, heard] : cases) {
        constexpr int THUMB = input::MOUSE + 1;
        Press(place, THUMB);
        Release(place, THUMB);
        EXPECT_EQ(Heard(), heard) << place.x << ' ' << place.y;
        Seconds(0.4f);
    }
    Press({80, 120});
    Release({80, 120});
    EXPECT_EQ(Heard(), "hold let go ") << "a mouse points";
}

TEST_F(PointerTest, WhoHearsTheUpOfSomethingThatGoesMayChangeThat)
{
    Press(onSlot);
    Frames();
    PressTrigger::s_inUp = [this] { slot->SetActive(true); };
    slot->SetActive(false);
    EXPECT_TRUE(slot->IsActive());
    EXPECT_TRUE(slot->Get<PressTrigger>()->IsRunning());

    Press(onSlot);
    Frames();
    PressTrigger::s_inUp = [this] { slot->Destroy(); };
    slot->Destroy();
    EXPECT_FALSE(slot);
    EXPECT_EQ(screen->Find("list")->ChildCount(), 0);
    EXPECT_EQ(Object::FindRoot("screen"), screen.Get());
}

TEST_F(PointerTest, AScrollViewThatWentOffInADragScrollsAgain)
{
    ScrollView& view = *screen->Find("view")->Get<ScrollView>();
    const std::function<void()> waysOff[] = {
        [&] { view.SetEnabled(false); },
        [&] {
            PressTrigger::s_inUp = [&] { screen->SetActive(false); };
        }, // and the up comes before the end of the drag
    };
    for (const auto& switchOff : waysOff) {
        Press(onSlot);
        Move(onSlot + glm::vec2(0, 5));
        Frames();
        switchOff();
        Release(onSlot);
        Frames();
        PressTrigger::s_inUp = nullptr;
        screen->SetActive(true);
        view.SetEnabled(true);
        view.ScrollToTop();
        Press({100, 300});
        Move({100, 350});
        Frames();
        EXPECT_LT(view.Position().y, 1);
        Release({100, 350});
        Frames();
        view.ScrollToTop();
    }
}

TEST_F(PointerTest, EveryFingerHasItsOwnPress)
{
    Press(onStick, 1);
    Press(onSlot, 2);
    Move(onStick + glm::vec2(1, 0), 1);
    Release(onSlot, 2);
    Release({0, 0}, 1);
    EXPECT_EQ(Heard(), "hold down drag up clicked click let go ");

    slot->Get<Button>()->clicked.Add(
        *slot, [this] { Make("<template name='block'><o at='fill'><Canvas order='9'/><Area/></o></template>"); });
    Press(onSlot, 1);
    Press(onSlot, 2);
    Release(onSlot, 1);
    Release(onSlot, 2);
    EXPECT_EQ(Heard(), "down down up clicked click up ") << "the first click put something over the button";
}

TEST_F(PointerTest, AKeyThatClickedAButtonDoesNothingElse)
{
    input::Push(input::KeyInput{input::Key::B});
    input::Take();
    EXPECT_TRUE(input::WentDown(input::Key::B));
    Pointers::Get().ClickByKey(*slot, input::Key::B);
    EXPECT_EQ(Heard(), "clicked click ");
    EXPECT_FALSE(input::WentDown(input::Key::B));
}

TEST_F(PointerTest, TheToggleThatGoesOffSpeaksFirst)
{
    Object& tabs = Make(R"(<template name="tabs"><o at="fill"><Canvas order="5"/><ToggleGroup/>
        <o name="a" at="top-left" size="100 50"><Area/><Toggle on="yes" shownOn="lit"/><o name="lit"/></o>
        <o name="b" at="top-right" size="100 50"><Area/><Toggle shownOn="lit"/><o name="lit"/></o>
        <o name="c" size="10 10"><Toggle/></o></o></template>)");
    for (const char* name : {"a", "b"})
        tabs.Find(name)->Get<Toggle>()->changed.Add(tabs,
                                                    [name](bool on) { s_heard += fmt::format("{}:{} ", name, on); });
    for (int i = 0; i < 2; ++i) {
        Press({1300, 740});
        Release({1300, 740});
    }
    EXPECT_EQ(Heard(), "a:false b:true ");
    EXPECT_FALSE(tabs.FindPath("a/lit")->IsActive());
    EXPECT_EQ(tabs.Get<ToggleGroup>()->On(), tabs.Find("b")->Get<Toggle>());

    const auto on = [&] {
        return std::string(tabs.Find("a")->Get<Toggle>()->IsOn() ? "a" : "") +
               (tabs.Find("b")->Get<Toggle>()->IsOn() ? "b" : "") + (tabs.Find("c")->Get<Toggle>()->IsOn() ? "c" : "");
    };
    for (const char* picked : {"a", "b", "c"}) {
        tabs.Find("b")->Get<Toggle>()->SetOn(true);
        const Token token = tabs.Find("b")->Get<Toggle>()->changed.Add(tabs, [&](bool isOn) {
            if (!isOn)
                tabs.Find(picked)->Get<Toggle>()->SetOn(true);
        });
        Heard();
        tabs.Find("a")->Get<Toggle>()->SetOn(true);
        EXPECT_EQ(on(), picked) << "who goes off may pick another one";
        Token(token).End();
    }

    Object& hidden = Make(R"(<template name="tabs"><o active="no"><ToggleGroup/>
        <o name="a" size="10 10"><Toggle on="yes"/></o><o name="b" size="10 10"><Toggle/></o></o></template>)");
    hidden.Find("b")->Get<Toggle>()->SetOn(true);
    EXPECT_FALSE(hidden.Find("a")->Get<Toggle>()->IsOn()) << "also before they were ever shown";
}

TEST_F(PointerTest, ASliderStaysInItsLimitsAndTellsOnlyChanges)
{
    Object& object =
        Make(R"(<template name="s"><o at="fill"><Canvas order="5"/><o name="bar" at="bottom-left" size="100 20"><Area/>
        <Slider min="1" max="5" value="9" whole="yes" fill="fill"/><o name="fill" at="fill"/></o></o></template>)");
    Slider& slider = *object.Find("bar")->Get<Slider>();
    slider.changed.Add(object, [](float value) { s_heard += fmt::format("{} ", value); });
    EXPECT_EQ(slider.Value(), 5);
    Press({26, 10});
    Move({27, 10});
    Move({-50, 10});
    Release({-50, 10});
    EXPECT_EQ(Heard(), "2 1 ");
    EXPECT_EQ(object.Find("fill")->GetRect()->Width(), 0);
    slider.SetLimits(3, 3);
    EXPECT_EQ(Heard(), "3 ");
    EXPECT_EQ(slider.Part(), 0);
}

TEST_F(PointerTest, AnEditEndsBeforeTheClickThatTookTheFocus)
{
    Object& object = Make(R"(<template name="s"><o at="fill"><Canvas order="5"/>
        <o name="field" at="bottom-left" size="100 20"><Area/><InputField limit="4" shown="typed" placeholder="hint"/>
         <o name="typed" at="fill"><Text hits="no"/></o><o name="hint"/></o>
        <o name="confirm" at="bottom-right" size="100 20"><Area/><Button/></o></o></template>)");
    InputField& field = *object.Find("field")->Get<InputField>();
    field.ended.Add(object, [](std::string text) { s_heard += "ended:" + text + ' '; });
    object.Find("confirm")->Get<Button>()->clicked.Add(object, [] { s_heard += "confirmed "; });

    Press({50, 10});
    Release({50, 10});
    for (const char* text : {"水壶", "x\n", "yz"})
        input::Push(input::TextInput{text});
    input::Push(input::KeyInput{input::Key::Left});
    input::Push(input::KeyInput{input::Key::Backspace});
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(field.Content(), "水壶y");
    field.SetContent("<color=#FF0000>x");
    EXPECT_EQ(field.Characters(), 16) << "what a player types has no tags";
    field.SetContent("水壶y");
    EXPECT_FALSE(object.Find("hint")->IsActive());
    Press({1300, 10});
    Release({1300, 10});
    EXPECT_EQ(Heard(), "ended:水壶y confirmed ");

    Press({50, 10});
    Release({50, 10});
    Heard();
    object.SetActive(false);
    EXPECT_EQ(std::exchange(s_heard, {}), "ended:水壶y ");

    Tracked window; // it outlives what it shows
    field.ended.Add(window, [](const std::string&) { s_heard += "ended without its window"; });
    object.SetActive(true);
    Press({90, 10});
    Release({90, 10});
    Heard();
    object.DestroyNow();
    EXPECT_EQ(std::exchange(s_heard, {}), "");
}

TEST_F(PointerTest, AScrollViewKnowsItsEndsAndGoesBackToThem)
{
    ScrollView& view = *screen->Find("view")->Get<ScrollView>();
    EXPECT_EQ(view.Position().y, 1);
    view.SetPosition({0, 0});
    EXPECT_NEAR(screen->Find("list")->Position().y, 375 - 200 + 900, 0.1);
    EXPECT_NEAR(view.Position().y, 0, 1e-4);

    for (const float notches : {2.0f, -1.0f}) {
        input::Push(input::WheelInput{{100, 375}, notches});
        Frames();
    }
    EXPECT_NEAR(screen->Find("list")->Position().y, 375 - 200 + 900 - 90, 0.1);
    input::Push(input::WheelInput{{100, 375}, -50});
    Frames();

    Press({100, 375});
    Move({100, 400});
    Move({100, 500});
    Heard();
    EXPECT_LT(view.Position().y, 0) << "it gives way a little";
    Release({100, 500});
    Seconds(2);
    EXPECT_NEAR(view.Position().y, 0, 1e-3);

    for (const bool rests : {false, true}) {
        view.ScrollToTop();
        for (float y : {300.0f, 320.0f, 340.0f, 360.0f}) {
            y == 300 ? Press({100, y}) : Move({100, y});
            Frames();
        }
        Frames(rests ? 20 : 0);
        const float before = view.Position().y;
        Release({100, 360});
        Frames(10);
        EXPECT_EQ(view.Position().y < before - 0.01f, !rests) << "it glides on after a finger that moved";
    }

    screen->Find("list")->GetRect()->SetHeight(50);
    Seconds(2);
    EXPECT_EQ(view.Position().y, 1) << "what is short rests at the top";
}

TEST_F(PointerTest, AScrollViewGlidesToWhatItIsToShow)
{
    ScrollView& view = *screen->Find("view")->Get<ScrollView>();
    view.SetPosition({0, 0});
    view.ScrollTo(*slot, {view, [] { s_heard += "there "; }});
    Seconds(0.1f);
    EXPECT_LT(view.Position().y, 1);
    EXPECT_EQ(Heard(), "");
    Seconds(0.1f);
    EXPECT_NEAR(view.Position().y, 1, 1e-4);
    EXPECT_EQ(Heard(), "there ");

    view.ScrollTo(*slot, {view, [] { s_heard += "elsewhere "; }});
    view.SetPosition({0, 0});
    Seconds(0.2f);
    view.ScrollTo(*slot, {view, [] { s_heard += "at once "; }}, 0);
    Frames();
    EXPECT_NEAR(view.Position().y, 1, 1e-4);
    EXPECT_EQ(Heard(), "at once ");
}

} // namespace
