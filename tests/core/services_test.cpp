#include "core/event/event_engine.h"
#include "core/event/frame_engine.h"
#include "core/event/timer_axis.h"

#include <gtest/gtest.h>

namespace {

using namespace BaseCore;

std::string s_heard;

struct Listener : IEventExecuteSink, IEventVoteSink, IEventInterceptSink, ITimerHandler, IFrameHandler {
    explicit Listener(std::string given) : name(std::move(given)) {}

    void Hear()
    {
        s_heard += name;
        if (then)
            then();
    }
    void OnExecute(eMSG::EVENT, int32_t, const CEventData&) override { Hear(); }
    bool OnVote(eMSG::EVENT, int32_t, const CEventData&) override { return Hear(), answer; }
    bool OnIntercept(eMSG::EVENT, int32_t, const CEventData&) override { return Hear(), answer; }
    void OnTimer(int32_t) override { Hear(); }
    void OnFrameCallback(float) override { Hear(); }

    std::string name;
    std::function<void()> then;
    bool answer = true;
};

std::string Heard()
{
    return std::exchange(s_heard, {});
}

constexpr eMSG::EVENT EVENT = eMSG::Game_Scene_Refresh;

class EventEngineTest : public testing::Test {
protected:
    EventEngineTest() { Heard(); }
    CEventEngine engine;
    Listener a{"a"}, b{"b"}, c{"c"};
};

TEST_F(EventEngineTest, TheNewestListenerHearsFirstAndASourceBeforeAll)
{
    EXPECT_TRUE(engine.SubExecoute(&a, EVENT, 0));
    EXPECT_TRUE(engine.SubExecoute(&b, EVENT, 0));
    EXPECT_TRUE(engine.SubExecoute(&c, EVENT, 5));
    EXPECT_FALSE(engine.SubExecoute(&a, EVENT, 0));
    engine.FireExecoute(EVENT, 0);
    EXPECT_EQ(Heard(), "ba");
    engine.FireExecoute(EVENT, 5);
    EXPECT_EQ(Heard(), "cba");
    EXPECT_TRUE(engine.UnSubExecoute(&b, EVENT, 0));
    EXPECT_FALSE(engine.UnSubExecoute(&b, EVENT, 0));
    engine.FireExecoute(EVENT, 0);
    EXPECT_EQ(Heard(), "a");
}

TEST_F(EventEngineTest, ListenersMayComeAndGoWhileTheyAreCalled)
{
    auto gone = std::make_unique<Listener>("x");
    for (Listener* one : {gone.get(), &a, &b, &c})
        engine.SubExecoute(one, EVENT, 0);
    Listener d("d");
    c.then = [&] {
        engine.UnSubExecoute(&b, EVENT, 0);
        engine.UnSubExecoute(&c, EVENT, 0);
        engine.SubExecoute(&d, EVENT, 0);
        gone.reset();
    };
    engine.FireExecoute(EVENT, 0);
    EXPECT_EQ(Heard(), "ca");
    engine.FireExecoute(EVENT, 0);
    EXPECT_EQ(Heard(), "da");
}

TEST_F(EventEngineTest, VotesStopAtAVetoAndInterceptorsComeByPriority)
{
    engine.SubVote(&a, EVENT, 0);
    engine.SubVote(&b, EVENT, 0);
    EXPECT_TRUE(engine.FireVote(EVENT, 0));
    b.answer = false;
    EXPECT_FALSE(engine.FireVote(EVENT, 0));
    EXPECT_EQ(Heard(), "bab");

    engine.SubIntercept(eMSG::PRIORITY(2), &c, EVENT, 0);
    engine.SubIntercept(eMSG::PRIORITY(1), &a, EVENT, 0);
    engine.SubIntercept(eMSG::PRIORITY(1), &b, EVENT, 0);
    engine.FireIntercept(EVENT, 0);
    EXPECT_EQ(Heard(), "ab");
}

TEST_F(EventEngineTest, AListenerGetsTheRecordThatItExpectsOrNone)
{
    const eMSG::sScene_Refresh record{7};
    const CEventData data(record);
    EXPECT_EQ(data.As<eMSG::sScene_Refresh>()->nSceneID, 7);
    EXPECT_EQ(data.As<eMSG::sSceneExit>(), nullptr);
    EXPECT_EQ(CEventData().As<int>(), nullptr);
}

class TimerTest : public testing::Test {
protected:
    TimerTest()
    {
        Heard();
        axis.Create();
    }
    std::string After(float fSeconds)
    {
        for (int i = 0; i < int(std::lround(fSeconds * 100)); ++i)
            axis.CheckTimer(0.0101f);
        return Heard();
    }
    CTimerAxis axis;
    Listener a{"a"}, b{"b"};
};

TEST_F(TimerTest, CallsAsOftenAsAskedAndLongTimesNotATurnEarly)
{
    EXPECT_TRUE(axis.SubTimer(1, 0.1f, &a, 2));
    EXPECT_FALSE(axis.SubTimer(1, 0.5f, &a, 1));
    EXPECT_TRUE(axis.SubTimer(1, 1000, &b, 1));
    EXPECT_EQ(After(1), "aa");
    EXPECT_EQ(After(990), "");
    EXPECT_EQ(After(20), "b");
    EXPECT_FALSE(axis.UnSubTimer(1, std::make_unique<Listener>("").get()));
}

TEST_F(TimerTest, OneThatFailsOrStopsOthersHoldsNobodyUp)
{
    auto gone = std::make_unique<Listener>("x");
    axis.SubTimer(1, 0.1f, gone.get());
    axis.SubTimer(1, 0.1f, &b);
    axis.SubTimer(1, 0.1f, &a);
    axis.SubTimer(2, 0.1f, &a, 1);
    gone.reset();
    a.then = [&] {
        axis.UnSubTimer(1, &a);
        EXPECT_FALSE(axis.SubTimer(2, 1, &a));
        throw std::runtime_error("oops");
    };
    EXPECT_EQ(After(0.15f), "ab");
    EXPECT_EQ(After(0.1f), "b");
    b.then = [&] { axis.Release(); };
    EXPECT_EQ(After(1), "b");
}

TEST(FrameEngine, CallsTheNewestFirstForAsLongAsAsked)
{
    Heard();
    CFrameEngine frames;
    Listener a("a"), b("b"), c("c");
    frames.SubEngineCallback(&a);
    frames.SubEngineCallback(&b, 2);
    frames.SubEngineCallback(&c);
    c.then = [&] {
        frames.UnSubEngineCallback(&c);
        throw std::runtime_error("oops");
    };
    for (int i = 0; i < 3; ++i)
        frames.OnFrame(0.016f);
    EXPECT_EQ(Heard(), "cbabaa");

    frames.UnSubEngineCallback(&a);
    frames.SubEngineCallback(&a, 1); // anew, with its own count
    for (int i = 0; i < 3; ++i)
        frames.OnFrame(0.016f);
    EXPECT_EQ(Heard(), "a");
}

} // namespace
