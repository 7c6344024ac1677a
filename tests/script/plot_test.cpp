#include "core/event/listen.h"
#include "script/plot.h"
#include "support/world_test.h"

namespace {

std::string s_played; // a letter for every moment

struct Say {
    char letter;
    void OnTrigger() const { s_played += letter; }
};
struct Kept {
    char letter;
    void OnTrigger() const { s_played += letter; }
    void OnMissed() const { s_played += char(std::toupper(letter)); }
};
struct Last {
    float fTimeLength;
    void OnTrigger() const { s_played += '<'; }
    void OnUpdate(float) const { s_played += '.'; }
    void OnEnd() const { s_played += '>'; }
};
engine::Callback<void()> s_goOn, s_hold;
struct Wait {
    void OnTrigger(CPlotCommandGroup& plot) const
    {
        s_hold = s_goOn;
        s_goOn = plot.Hold();
    }
};
struct PlayOther {
    int32_t id;
    void OnTrigger() const { CPlotCommandMgr::Play(id); }
};

enum : int32_t { ORDER = 9001001, WAITING, LONG, LEADS_ON };

struct Order : CPlotCommandGroup {
    Order() : CPlotCommandGroup(1)
    {
        Add<Say>(1, 'z');
        Add<Say>(0, 'a');
        Add<Last>(0.5, 0);
        Add<Say>(0, 'b');
        Add<Say>(2, 'x');
    }
};
struct Waiting : CPlotCommandGroup {
    Waiting() : CPlotCommandGroup(1)
    {
        Add<Wait>(0);
        Add<Wait>(0);
        Add<Say>(0, 'a');
        Add<Say>(0.5, 'b');
    }
};
struct LeadsOn : CPlotCommandGroup {
    LeadsOn() : CPlotCommandGroup(1)
    {
        Add<Kept>(0, 'a');
        Add<Kept>(1, 'b');
    }
};
struct Long : CPlotCommandGroup {
    Long() : CPlotCommandGroup(60)
    {
        Add<Last>(0, 30);
        Add<Last>(40, 1);
        Add<PlayOther>(1, ORDER);
        Add<Say>(1, 'x');
    }
};
struct GiveBack : CPlotCommandGroup {
    GiveBack() : CPlotCommandGroup(0) { Add<Say>(0, '!'); }
};
const CPlotMaker<GiveBack> s_giveBack(CPlotGroupFactory::GIVE_BACK);
const CPlotMaker<Order> s_order(ORDER);
const CPlotMaker<Waiting> s_waiting(WAITING);
const CPlotMaker<Long> s_long(LONG);
const CPlotMaker<LeadsOn> s_leadsOn(LEADS_ON);

class PlotTest : public WorldTest {
protected:
    PlotTest()
    {
        s_played.clear();
        CClientGlobal::CreateClientGlobal();
    }
    ~PlotTest() override { CPlotCommandMgr::Leave(); }
    bool Play(int32_t id)
    {
        return CPlotCommandMgr::Play(id, {m_owner, [] { s_played += '|'; }});
    }

    engine::Tracked m_owner;
};

TEST_F(PlotTest, RowsComeAtTheirTimesAndInTheirOrder)
{
    EXPECT_FALSE(Play(4711));
    EXPECT_TRUE(Play(ORDER));
    EXPECT_EQ(s_played, "");
    Frames(2);
    EXPECT_EQ(s_played, "ab");
    Seconds(2);
    EXPECT_EQ(s_played, "ab<.>z|") << "a row at the very end comes, one beyond it doesn't";
    EXPECT_TRUE(m_log.Has("comes after its end"));
    EXPECT_FALSE(CPlotCommandMgr::IsPlaying());
}

TEST_F(PlotTest, StandsStillUntilAllWhoHoldItLetGo)
{
    Play(WAITING);
    Seconds(2);
    EXPECT_EQ(s_played, "a") << "what comes in the same frame still comes";
    const auto first = s_goOn;
    first();
    first();
    Seconds(2);
    EXPECT_EQ(s_played, "a") << "there were two";
    CPlotCommandMgr::PauseCurPlot();
    s_hold();
    Seconds(2);
    EXPECT_EQ(s_played, "a") << "somebody else holds it, too";
    CPlotCommandMgr::ResumeCurPlot();
    Seconds(2);
    EXPECT_EQ(s_played, "ab|");
}

TEST_F(PlotTest, NobodyHasToWaitAfterTheLastRow)
{
    Play(WAITING);
    Frames(2);
    s_hold();
    s_goOn();
    CPlotCommandMgr::EndIfOver();
    EXPECT_EQ(s_played, "a");
    Seconds(0.6f); // of one
    EXPECT_EQ(s_played, "ab");
    CPlotCommandMgr::EndIfOver();
    EXPECT_EQ(s_played, "ab|");
}

TEST_F(PlotTest, WhatAnInterruptedOneTookIsGivenBackWhenNoneFollows)
{
    Play(LONG);
    Seconds(1.8f);
    std::erase(s_played, '.');
    EXPECT_EQ(s_played, "<>>|ab<>")
        << "it ends where it plays another: each row that takes time, once, then whoever waits";
    Seconds(1);
    std::erase(s_played, '.');
    EXPECT_EQ(s_played, "<>>|ab<>z!");

    s_played.clear();
    Play(WAITING);
    Frames(2);
    CPlotCommandMgr::BreakOffCurPlot();
    EXPECT_EQ(s_played, "a|!");
    CPlotCommandMgr::BreakOffCurPlot();
    EXPECT_EQ(s_played, "a|!") << "once";
}

TEST_F(PlotTest, WhatTheStoryBuildsOnComesEvenIfItsTimeNeverDoes)
{
    Play(LEADS_ON);
    Seconds(0.5f);
    CPlotCommandMgr::BreakOffCurPlot();
    EXPECT_EQ(std::exchange(s_played, {}), "aB|!");
    Play(LEADS_ON);
    Seconds(2);
    EXPECT_EQ(s_played, "ab|");
}

// The end of one may play the next, also when it ends because another one begins.
TEST_F(PlotTest, EachEndsOnceWhateverItsEndPlays)
{
    CPlotCommandMgr::Play(WAITING, {m_owner, [this] {
                                        s_played += '1';
                                        CPlotCommandMgr::Play(WAITING, {m_owner, [] { s_played += '2'; }});
                                    }});
    CPlotCommandMgr::Play(ORDER);
    Seconds(2);
    std::erase(s_played, '.');
    EXPECT_EQ(s_played, "12ab<>z!");
}

TEST_F(PlotTest, NobodyHearsOfOneWhoseWorldIsLeft)
{
    Play(WAITING);
    Frames(2);
    CPlotCommandMgr::Leave();
    s_goOn();
    Seconds(2);
    EXPECT_EQ(s_played, "a!");
}

} // namespace
