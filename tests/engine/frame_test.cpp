#include "engine/app/posted.h"
#include "engine/app/time.h"
#include "engine/object/message.h"
#include "engine/tween/tween_to.h"
#include "support/world_test.h"

namespace {

using namespace engine;

std::string s_heard;

class Clock : public Component {
public:
    void OnStart() override { s_heard += "start "; }
    void OnFrame() override { s_heard += "frame "; }
    void OnLate() override { s_heard += "late "; }
    void Strike(std::string_view text) { s_heard += fmt::format("strike{} ", text); }
    Routine Tick()
    {
        co_await NextFrame();
        s_heard += "routine ";
    }
    friend void Register(ClassOf<Clock>& c) { c.Operation("Strike", &Clock::Strike); }
};
const Registered<Clock> s_clock;

class FrameTest : public WorldTest {
protected:
    FrameTest() { s_heard.clear(); }
    ~FrameTest() override
    {
        time::SetScale(1);
        SetPaused(false);
    }
    static std::string Heard() { return std::exchange(s_heard, {}); }

    Clock& m_clock = MakeClock();
    Tracked m_listener;

private:
    static Clock& MakeClock()
    {
        RunFrame(1); // nothing is left of a frame before
        return Object::Make("clock").Add<Clock>();
    }
};

TEST_F(FrameTest, TheStepsComeInTheirOrder)
{
    FrameSteps& steps = Frame();
    const std::pair<Event<>*, const char*> named[] = {
        {&steps.physics, "physics "}, {&steps.input, "input "},   {&steps.animators, "animators "},
        {&steps.root, "root "},       {&steps.layout, "layout "}, {&steps.sound, "sound "},
        {&steps.draw, "draw "}};
    for (const auto& [step, name] : named)
        step->Add(m_listener, [text = name] { s_heard += text; });
    m_clock.StartRoutine(m_clock.Tick());
    m_clock.CallLater("Strike", 0);
    TweenTo(m_clock.GetObject(), TweenKind::Scale, 2, 0).Then(m_listener, [] { s_heard += "tween "; });
    SendMessage("clock", "Strike", " one");
    SendMessage("nobody", "Strike", " two");
    Post([] { throw std::runtime_error("the next piece comes all the same"); });
    SendMessage("clock", "Strike", " three");
    Frames();
    EXPECT_EQ(Heard(),
              "strike one strike three physics input start frame routine strike tween animators late root layout "
              "sound draw ");
}

TEST_F(FrameTest, AStepNearASixtiethCountsAsOneAndAHitchIsNoLeap)
{
    constexpr float STEP = 1 / 60.0f;
    for (const auto& [measured, told] : {std::pair{0.0155f, STEP}, {0.0199f, STEP}, {0.05f, 0.05f}, {7.0f, 1 / 3.0f}}) {
        RunFrame(1); // nothing is left of the one before
        const double before = time::Now();
        RunFrame(measured);
        EXPECT_EQ(time::Delta(), told);
        EXPECT_NEAR(time::Now() - before, told, 1e-6);
    }
}

TEST_F(FrameTest, ASecondIsASecondHoweverManyFramesItHas)
{
    for (const int frames : {45, 50, 55, 60, 70}) {
        const double before = time::Now();
        for (int i = 0; i < frames * 10; ++i)
            RunFrame(1 / float(frames));
        EXPECT_NEAR(time::Now() - before, 10, 0.01) << frames;
    }
}

class Walker : public Component {
public:
    void OnPhysicsStep() override { ++steps; }
    int steps = 0;
};

TEST_F(FrameTest, PhysicsTakesAsManyStepsAsAreDue)
{
    Walker& walker = Object::Make("walker").Add<Walker>();
    struct Case {
        float measured;
        float scale;
        int frames;
        int steps;
    };
    for (const Case& one : {Case{1 / 60.0f, 1, 60, 60}, {0.05f, 1, 2, 6}, {1 / 60.0f, 0.25f, 8, 2}, {0.1f, 0, 5, 0}}) {
        time::SetScale(one.scale);
        for (int i = 0; i < one.frames; ++i)
            RunFrame(one.measured);
        EXPECT_EQ(std::exchange(walker.steps, 0), one.steps) << one.measured << " x " << one.scale;
    }
    walker.SetEnabled(false);
    Frames();
    EXPECT_EQ(walker.steps, 0);
}

TEST_F(FrameTest, TheGamesTimeIsScaledAndStandsStillWhileItIsPaused)
{
    const Ref<Object> object = m_clock.GetObject();
    object->DestroyAfter(0.5f);
    time::SetScale(0.5f);
    Seconds(0.9f);
    EXPECT_TRUE(object);
    EXPECT_EQ(time::RealDelta(), 1 / 60.0f);

    Heard();
    SetPaused(true);
    const double now = time::Now();
    SendMessage("clock", "Strike");
    Seconds(1);
    EXPECT_EQ(time::Now(), now);
    EXPECT_EQ(Heard(), "strike ");

    SetPaused(false);
    Seconds(0.2f);
    EXPECT_FALSE(object);
}

TEST(Log, TellsWhereAFaultWasFound)
{
    const log::Recorder log;
    log::Warning("{} is empty", "the well");
    EXPECT_EQ(log.Lines().front().text, "the well is empty");
    EXPECT_TRUE(log.Lines().front().place.starts_with("frame_test.cpp:"));
}

} // namespace
