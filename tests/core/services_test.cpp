#include "core/event/own_event.h"
#include "support/world_test.h"

namespace {

using namespace BaseCore;

std::string s_heard;

std::string Heard()
{
    return std::exchange(s_heard, {});
}

struct Listener : engine::Tracked {
    explicit Listener(std::string given) : name(std::move(given)) {}

    void Hear()
    {
        s_heard += name;
        if (then)
            then();
    }
    void OnRefresh(const eMSG::sScene_Refresh& refresh) { s_heard += fmt::format("{}{} ", name, refresh.nSceneID); }
    void OnAny(const CEventData& data)
    {
        const auto* refresh = data.Get<eMSG::Game_Scene_Refresh>();
        s_heard += refresh ? fmt::format("{} ", refresh->nSceneID) : "other ";
    }
    void Leave() { DropRefs(); }

    std::string name;
    std::function<void()> then;
};

// The root with its services, made as the game's scene makes it.
class ServicesTest : public WorldTest {
protected:
    ServicesTest()
    {
        Heard();
        CClientGlobal::CreateClientGlobal();
    }
    ~ServicesTest() override
    {
        if (CClientGlobal* global = CClientGlobal::Instance())
            global->Release();
    }
    std::string FireAndHear(int32_t source = 0)
    {
        Fire<eMSG::Game_Scene_Refresh>({7}, source);
        return Heard();
    }
    std::string HearFor(float seconds)
    {
        Seconds(seconds);
        return Heard();
    }
    template <class... Args>
    static engine::Token Sub(Listener& listener, Args... args)
    {
        return On<eMSG::Game_Scene_Refresh>(listener, &Listener::Hear, args...);
    }

    Listener a{"a"}, b{"b"}, c{"c"};
};

TEST_F(ServicesTest, TheNewestListenerHearsFirstAndASourceBeforeAll)
{
    Sub(a);
    engine::Token second = Sub(b);
    Sub(c, 5);
    Sub(a); // once more
    EXPECT_EQ(FireAndHear(), "ba");
    EXPECT_EQ(FireAndHear(5), "cba");
    second.End();
    EXPECT_EQ(FireAndHear(), "a");
}

TEST_F(ServicesTest, AListenerGetsItsRecord)
{
    On<eMSG::Game_Scene_Refresh>(a, &Listener::OnRefresh);
    On(eMSG::Game_Scene_Refresh, b, &Listener::OnAny);
    On(eMSG::Game_Fight_Pause, b, &Listener::OnAny);
    EXPECT_EQ(FireAndHear(), "7 a7 ");
    Fire<eMSG::Game_Fight_Pause>();
    EXPECT_EQ(Heard(), "other ");
}

TEST_F(ServicesTest, AnEventCanBeOnlyARecord)
{
    struct sBellRung {
        int32_t nTimes;
    };
    struct sLightsOut {};
    struct Porter : engine::Tracked {
        void OnRung(const sBellRung& rung) { s_heard += fmt::format("{} times ", rung.nTimes); }
        void OnDark() { s_heard += "dark "; }
    } porter;
    On<sBellRung>(porter, &Porter::OnRung);
    On<sLightsOut>(porter, &Porter::OnDark, 5);
    Fire(sBellRung{3});
    Fire(sLightsOut());
    EXPECT_EQ(Heard(), "3 times ");
    Fire(sLightsOut(), 5);
    EXPECT_EQ(Heard(), "dark ");
}

TEST_F(ServicesTest, ListenersMayComeGoAndFailWhileTheyAreCalled)
{
    Listener gone("x"), d("d");
    Sub(gone);
    Sub(a);
    engine::Token second = Sub(b);
    engine::Token third = Sub(c);
    c.then = [&] {
        second.End();
        gone.Leave(); // destroyed, though its memory is still there
        Sub(d);
        third.End();
        third = Sub(c); // the newest now
        throw std::runtime_error("oops");
    };
    EXPECT_EQ(FireAndHear(), "ca");
    EXPECT_TRUE(m_log.Has("oops"));
    c.then = {};
    EXPECT_EQ(FireAndHear(), "cda");
}

TEST_F(ServicesTest, AnEventMayBeToldWhileItIsTold)
{
    Sub(a);
    Sub(b);
    Sub(c);
    b.then = [told = false]() mutable {
        if (!std::exchange(told, true))
            Fire<eMSG::Game_Scene_Refresh>({7});
    };
    EXPECT_EQ(FireAndHear(), "cbcbaa");
}

TEST_F(ServicesTest, VotesStopAtAVetoAndInterceptorsComeByPriority)
{
    CEventEngine events;
    bool answer = true;
    const auto hear = [&](Listener& listener) { return [&](const CEventData&) { return listener.Hear(), answer; }; };
    const auto id = [](Listener& listener) { return CHandlerID(listener, &Listener::Hear); };
    const CEventData data(eMSG::Game_Scene_Refresh, 0);
    events.SubVote(id(a), data.GetEvent(), 0, hear(a));
    events.SubVote(id(b), data.GetEvent(), 0, hear(b));
    EXPECT_TRUE(events.FireVote(data));
    answer = false;
    EXPECT_FALSE(events.FireVote(data));
    EXPECT_EQ(Heard(), "bab");

    answer = true;
    events.SubIntercept(eMSG::PRIORITY(2), id(c), data.GetEvent(), 0, hear(c));
    events.SubIntercept(eMSG::PRIORITY(1), id(a), data.GetEvent(), 0, hear(a));
    events.SubIntercept(eMSG::PRIORITY(1), id(b), data.GetEvent(), 0, hear(b));
    events.FireIntercept(data);
    EXPECT_EQ(Heard(), "abc");
}

TEST_F(ServicesTest, TimersCallAsOftenAsAskedAndLongOnesNotATurnEarly)
{
    Every(0.1f, a, &Listener::Hear, 2);
    Every(0.5f, a, &Listener::Hear); // waits already
    After(1000, b, &Listener::Hear);
    EXPECT_EQ(HearFor(1), "aa");
    CTimerAxis& axis = CClientGlobal::Instance()->GetTimerAxis();
    axis.CheckTimer(990);
    EXPECT_EQ(Heard(), "");
    axis.CheckTimer(20);
    EXPECT_EQ(Heard(), "b");
}

TEST_F(ServicesTest, ATimerMayBeginAnewInItsOwnCall)
{
    int left = 3;
    a.then = [&] {
        if (--left > 0)
            After(0.1f, a, &Listener::Hear);
    };
    After(0.1f, a, &Listener::Hear);
    engine::Token token;
    b.then = [&] {
        token.End();
        token = Every(0.3f, b, &Listener::Hear);
    };
    token = Every(0.1f, b, &Listener::Hear);
    EXPECT_EQ(HearFor(1), "baaabb");
}

TEST_F(ServicesTest, WhoFailsOrStopsOthersHoldsNobodyUp)
{
    Listener gone("x");
    for (Listener* one : {&gone, &b, &a})
        Every(0.1f, *one, &Listener::Hear);
    gone.Leave();
    a.then = [] { throw std::runtime_error("oops"); };
    EXPECT_EQ(HearFor(0.15f), "ab");
    b.then = [&] { CClientGlobal::Instance()->GetTimerAxis().Release(); };
    EXPECT_EQ(HearFor(1), "ab");
}

TEST_F(ServicesTest, FramesCallTheNewestFirstForAsLongAsAsked)
{
    EachFrame(a, &Listener::Hear);
    EachFrame(b, &Listener::Hear, 2);
    engine::Token third = EachFrame(c, &Listener::Hear);
    c.then = [&] {
        third.End();
        throw std::runtime_error("oops");
    };
    Frames(2);
    EXPECT_EQ(Heard(), "cbaba");
    Frames();
    EXPECT_EQ(Heard(), "a");
}

TEST_F(ServicesTest, WithoutAGameNothingHappens)
{
    CClientGlobal::Instance()->Release();
    EXPECT_FALSE(Sub(a).IsActive());
    EXPECT_FALSE(After(1, a, &Listener::Hear).IsActive());
    EXPECT_EQ(FireAndHear(), "");
    EXPECT_EQ(CClientGlobal::Instance(), nullptr);
}

} // namespace
