/*
 * Runs walkers through small arenas to check the path search and the agents that follow its paths.
 * Find asks for a path directly, while the other tests send agents off with WalkTo, let time pass
 * and look at where they stand. The end of a walk is told through a callback, which Hear turns
 * into a letter in m_heard and Heard takes out again. Doors are opened and shut on the way, since
 * they decide which paths are whole.
 */
#include "engine/nav/ground.h"
#include "support/arena_test.h"

namespace {

using namespace engine;

class NavTest : public ArenaTest {
protected:
    Path Find(glm::vec2 from, glm::vec2 to) { return Paths::Here()->Find(from, to); }
    Agent& Walker(glm::vec2 position) { return *Put("arena_walker", position).Get<Agent>(); }
    // What a walker's end will tell: a letter each time.
    Agent::Finished Hear()
    {
        // 'a' is for arrived and 'x' for a walk that failed. A dropped walk adds no letter at all.
        return {m_listener, [this](bool hasArrived) { m_heard += hasArrived ? 'a' : 'x'; }};
    }
    // Empties the string as well, so each check sees only what came since the one before.
    std::string Heard() { return std::exchange(m_heard, {}); }

    Tracked m_listener;
    std::string m_heard;
};

TEST_F(NavTest, PathsLeadRoundWallsAndThroughOpenDoors)
{
    Enter("arena_corner");
    const glm::vec2 left(4, 2), below(10, 2);
    EXPECT_EQ(Find(left, below).status, Path::Partial) << "both doors are shut";
    Open("Door_1");
    const Path partial = Find(left, below);
    EXPECT_EQ(partial.status, Path::Partial);
    // With only the first door open the path ends beyond it, near the second, and not where it
    // began.
    EXPECT_GT(partial.corners.back().y, 4.8f) << "as near as one can come";
    Open("Door_2");
    const Path whole = Find(left, below);
    ASSERT_EQ(whole.status, Path::Complete);
    EXPECT_EQ(whole.corners.front(), left);
    EXPECT_EQ(whole.corners.back(), below);
    // The two points are 6 apart in a straight line, so a length over 14 shows that the path goes
    // round the walls.
    EXPECT_GT(whole.Length(), 14);
    EXPECT_LT(whole.Length(), 20);
    Open("Door_1", false);
    EXPECT_EQ(Find(left, below).status, Path::Partial);

    EXPECT_EQ(Find(left, left).status, Path::Complete);
    EXPECT_EQ(Find(left, {8, 3}).status, Path::Complete) << "a little off the mesh";
    // Unlike a shut door, which still gives a partial path, an end far off the mesh gives none.
    // That holds for either end and for a coordinate that is no number.
    EXPECT_EQ(Find(left, {50, 3}).status, Path::Invalid);
    EXPECT_EQ(Find({50, 3}, left).status, Path::Invalid);
    EXPECT_EQ(Find(left, {NAN, 3}).status, Path::Invalid);
}

TEST_F(NavTest, AnAgentArrivesOnceAndNeverInsideTheRequest)
{
    Enter("arena_corner");
    Open("Door_1");
    Open("Door_2");
    struct Case {
        const char* what;
        glm::vec2 goal;
        float stopping;
        const char* heard;
        glm::vec2 end;
    };
    // A goal slightly off the mesh is moved to the nearest ground: y = 0.2 ends at 0.7, and that
    // counts as arriving.
    const Case cases[] = {
        {"through both doors", {10, 2}, 0, "a", {10, 2}},
        {"where it stands", {4, 2}, 0.2f, "a", {4, 2}},
        {"a little off the mesh", {4, 0.2f}, 0, "a", {4, 0.7f}},
        {"where no way leads", {50, 50}, 0, "x", {4, 2}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        Agent& agent = Walker({4, 2});
        agent.WalkTo(one.goal, one.stopping, Hear());
        // Even a walker that already stands at its goal says nothing within WalkTo, so a caller
        // can finish its own work first.
        EXPECT_EQ(Heard(), "");
        Seconds(7);
        EXPECT_EQ(Heard(), one.heard);
        ExpectAt(agent.GetObject(), one.end, 0.12f);
        EXPECT_FALSE(agent.IsWalking());
        // The next walker starts at the same place and must not be pushed aside by this one.
        agent.GetObject().DestroyNow();
    }
}

TEST_F(NavTest, AnotherRequestOrAStopDropsTheFirst)
{
    Enter("arena_open");
    Agent& agent = Walker({4, 2});
    // This walk would end in the next frame, as the goal is where the agent stands. Stop has to
    // drop its callback too.
    agent.WalkTo({4, 2}, 0, Hear());
    agent.Stop();
    agent.WalkTo({4, 2}, 0, Hear());
    // Takes the place of the walk before, whose letter must not come. Stopping 1 short of x = 8
    // leaves the agent at 7.
    agent.WalkTo({8, 2}, 1, {});
    Seconds(3);
    EXPECT_EQ(Heard(), "");
    ExpectAt(agent.GetObject(), {7, 2}, 0.1f);

    // The end of one walk is the beginning of the next.
    agent.WalkTo({7, 2}, 0.2f, {m_listener, [&](bool) { agent.WalkTo({7, 2}, 0.2f, Hear()); }});
    // This frame ends the first walk, whose callback asks for the second. The second is heard one
    // frame later, not in the same one.
    Frames();
    EXPECT_EQ(Heard(), "");
    Frames();
    EXPECT_EQ(Heard(), "a");
    // The agent is destroyed inside its own callback, and the frame has to get through that.
    agent.WalkTo({7, 2}, 0.2f, {m_listener, [&](bool) { agent.GetObject().DestroyNow(); }});
    Frames();
}

TEST_F(NavTest, AnAgentTakesThePlaceThatOthersGiveIt)
{
    Enter("arena_room");
    Open("Door");
    Agent& agent = Walker({5, 4});
    agent.GetObject().SetPosition({14, 8});
    Seconds(1);
    EXPECT_EQ(agent.GetObject().Position(), glm::vec2(14, 8)) << "it has nothing to do";

    agent.WalkTo({12, 2}, 0, Hear());
    Seconds(0.5f);
    // The walk goes on after the move, so the agent has to find a way from its new place.
    agent.GetObject().SetPosition({4, 3}); // behind a wall
    Seconds(5);
    EXPECT_EQ(Heard(), "a");
    ExpectAt(agent.GetObject(), {12, 2});

    agent.GetObject().SetPosition({20, 4}); // where nobody can walk
    agent.WalkTo({12, 2}, 0, Hear());
    Seconds(3);
    EXPECT_EQ(Heard(), "a");
}

TEST_F(NavTest, AnAgentTurnsBackFromADoorThatShuts)
{
    Enter("arena_corner");
    Open("Door_1");
    Open("Door_2");
    Agent& agent = Walker({4, 5});
    agent.WalkTo({10, 2}, 0.2f, Hear());
    Seconds(2);
    // The way is cut while the agent is on it. It still hears 'a', not 'x', because it reaches the
    // end of a partial path.
    Open("Door_2", false);
    Seconds(4);
    EXPECT_EQ(Heard(), "a") << "at the end of what is left of its way";
    EXPECT_GT(agent.GetObject().Position().y, 4.7f);
}

TEST_F(NavTest, AFatOneGetsAsNearAsItCan)
{
    Enter("arena_corner");
    Open("Door_1");
    Agent& agent = Walker({4, 3});
    agent.GetObject().SetLocalScale({2.9f, 2.9f}); // it just fits through the door
    Frames();
    agent.WalkTo({8.8f, 5.1f}, 0.2f, Hear());
    Seconds(7);
    EXPECT_EQ(Heard(), "a");
    // The goal is about 0.45 away from here, more than the stopping distance of 0.2, yet the walk
    // ends as arrived because a body this wide gets no nearer.
    ExpectAt(agent.GetObject(), {9, 5.5f}, 0.2f);
}

TEST_F(NavTest, WhoMeetHeadOnPassEachOther)
{
    Enter("arena_room");
    Agent &left = Walker({4, 3}), &right = Walker({8, 3});
    left.WalkTo({8, 3}, 0.2f, Hear());
    right.WalkTo({4, 3}, 0.2f, Hear());
    Seconds(6);
    // Both share one listener, so the letters don't tell who came first.
    EXPECT_EQ(Heard(), "aa");
    ExpectAt(left.GetObject(), {8, 3}, 0.3f);
    ExpectAt(right.GetObject(), {4, 3}, 0.3f);
}

TEST_F(NavTest, ACrowdGetsThroughTheDoors)
{
    Enter("arena_corner");
    Open("Door_1");
    Open("Door_2");
    std::vector<Agent*> crowd;
    // Five rows of six, 0.8 apart: the last, i = 29, stands at (5.5, 4.7).
    for (int i = 0; i < 30; ++i)
        crowd.push_back(&Walker({1.5f + 0.8f * float(i % 6), 1.5f + 0.8f * float(i / 6)}));
    for (Agent* agent : crowd)
        agent->WalkTo({10, 2}, 0.2f, {});
    Seconds(20);
    // Thirty bodies can't share one point, so standing in a ring around the goal is enough.
    const auto isThere = [](const Agent* agent) {
        return glm::distance(agent->GetObject().Position(), {10, 2}) < 2.6f;
    };
    EXPECT_EQ(std::count_if(crowd.begin(), crowd.end(), isThere), 30);
}

} // namespace
