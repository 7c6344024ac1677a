#include "core/space/graph.h"
#include "core/space/wayfen.h"
#include "core/space/wayfen_agent.h"
#include "support/arena_test.h"

namespace {

class Unit : public engine::Component, public IUnitRoot, public IWayfenUnit {
public:
    float GetWalkSpeed() const override { return 1.3f; }
    float GetRunSpeed() const override { return 2.6f; }
    void PlayWalk(float fRate) override { plays = fmt::format("walk {:.2f}", fRate); }
    void PlayRun(float fRate) override { plays = fmt::format("run {:.2f}", fRate); }
    void PlayIdle() override { plays = "idle"; }

    std::string plays;
};

class WayfenTest : public ArenaTest {
protected:
    using sAgentData = WayfenAgent::sAgentData;

    WayfenAgent& Monster(glm::vec2 v2Pos)
    {
        engine::Object& object = Put("arena_walker", v2Pos);
        engine::Object::Make("AI", &object).Add<Unit>();
        return object.Add<WayfenAgent>();
    }
    engine::Callback<void(bool)> Hear()
    {
        return {m_listener, [this](bool bArrived) { m_heard += bArrived ? 'a' : 'x'; }};
    }

    engine::Tracked m_listener;
    std::string m_heard;
};

TEST_F(WayfenTest, AMonsterWalksRunsAndStandsStill)
{
    Enter("arena_open");
    WayfenAgent& agent = Monster({4, 4});
    Unit& unit = *agent.GetObject().GetBelow<Unit>();
    struct Case {
        sAgentData data;
        const char* plays;
        float fAngle;
        float fWay; // after a second
    };
    const Case cases[] = {
        {{.v2TargetPos = {4, 8}}, "walk 1.00", 90, 1.3f},
        {{.v2TargetPos = {4, 8}, .eType = sAgentData::eMoveType::Run}, "run 2.00", 90, 2.6f},
        {{.v2TargetPos = {4, 8}, .bRotateBackward = true}, "walk 1.00", 270, 1.3f},
        {{.v2TargetPos = {4, 8}, .bBlockRotation = true}, "walk 1.00", 0, 1.3f},
        {{.v2TargetPos = {11, 4}, .bMoveByTime = true, .fMoveTime = 2}, "walk 2.69", 0, 3.5f},
    };
    for (const Case& one : cases) {
        agent.GetObject().SetPosition({4, 4});
        agent.GetObject().SetRotation(0);
        ASSERT_TRUE(agent.SetDestination(one.data));
        Seconds(1);
        EXPECT_EQ(unit.plays, one.plays);
        EXPECT_NEAR(std::remainder(agent.GetObject().Rotation() - one.fAngle, 360), 0, 1);
        EXPECT_NEAR(glm::distance(agent.GetObject().Position(), {4, 4}), one.fWay, 0.15f);
        agent.Stop();
        EXPECT_EQ(unit.plays, "idle");
        Frames(10);
        EXPECT_NEAR(glm::distance(agent.GetObject().Position(), {4, 4}), one.fWay, 0.15f);
    }
}

TEST_F(WayfenTest, AMoveTellsOnceHowItEnded)
{
    Enter("arena_open");
    WayfenAgent& agent = Monster({4, 4});
    const auto go = [&](glm::vec2 v2Pos) { agent.SetDestination({.v2TargetPos = v2Pos, .onFinfishCallback = Hear()}); };
    go({4, 4});
    EXPECT_EQ(m_heard, "") << "not inside the request";
    Frames(3);
    go({4.5f, 4});
    Seconds(1);
    go({90, 90});
    Frames(3);
    EXPECT_EQ(m_heard, "aax");
    go({8, 4});
    agent.Stop();
    go({8, 4});
    agent.SetDestination({.v2TargetPos = {8, 8}});
    Seconds(5);
    EXPECT_EQ(m_heard, "aax");
    agent.SetDestination({.v2TargetPos = {4, 4}, .onFinfishCallback = Hear(), .bMoveByTime = true, .fMoveTime = 0});
    Frames(3);
    EXPECT_EQ(m_heard, "aaxa") << "no time at all";

    // A state that ends begins the next one, and that may ask for the same.
    int nMoves = 0;
    const std::function<void()> seek = [&] {
        if (++nMoves < 5)
            agent.SetDestination({.v2TargetPos = agent.GetObject().Position(),
                                  .onFinfishCallback = {m_listener, [&](bool) { seek(); }}});
    };
    seek();
    EXPECT_EQ(nMoves, 1);
    Frames(10);
    EXPECT_EQ(nMoves, 5);

    EXPECT_FALSE(engine::Object::Make("stone").Add<WayfenAgent>().SetDestination({})) << "it has no legs";
}

TEST_F(WayfenTest, WhoWasPushedWhereNobodyWalksComesBack)
{
    Enter("arena_open");
    WayfenAgent& agent = Monster({-1.5f, 4});
    agent.SetDestination({.v2TargetPos = {3, 4}, .onFinfishCallback = Hear()});
    Seconds(5);
    EXPECT_EQ(m_heard, "a");
    ExpectAt(agent.GetObject(), {3, 4}, 0.3f);
}

TEST_F(WayfenTest, OnlyWallsBlockTheSight)
{
    Enter("arena_room");
    const Wayfen2D& space = Wayfen2D::current();
    Monster({11, 4.5f}).GetObject().Add<Unit>();
    EXPECT_FALSE(space.CheckLOS({5, 4.5f}, {14, 4.5f})) << "a door";
    Open("Door");
    EXPECT_TRUE(space.CheckLOS({5, 4.5f}, {14, 4.5f})) << "a monster";
    EXPECT_FALSE(space.CheckLOS({5, 4.5f}, {5, 8}));
    EXPECT_TRUE(space.CheckLOS({5, 4.5f}, {5, 4.5f}));
    EXPECT_TRUE(space.PointIsValid({5, 4.5f}, {14, 4.5f}));
    Open("Door", false);
    EXPECT_FALSE(space.PointIsValid({5, 4.5f}, {14, 4.5f}));
    space.FindPath({5, 4.5f}, {5, 6}, [&](const engine::Path& path, bool bComplete) {
        EXPECT_TRUE(bComplete);
        EXPECT_FLOAT_EQ(space.CalculatePathLength(path.corners), 1.5f);
    });
}

TEST_F(WayfenTest, AShotCrossesTheWater)
{
    Enter("arena_room");
    const Wayfen2D& space = Wayfen2D::current();
    EXPECT_LT(space.ShotReach({5, 4.5f}, {1, 0}, 9), 5) << "a door";
    m_arena->Find("Door")->Find("Leaf")->Add<CGap>();
    EXPECT_EQ(space.ShotReach({5, 4.5f}, {1, 0}, 9), 9);
    EXPECT_LT(space.DistanceToWall({5, 4.5f}, {1, 0}, 9), 5);
}

TEST_F(WayfenTest, ThePlayerIsKnownByHisTrigger)
{
    engine::Object& player = Make("<template name='p'><o><Circle/><Circle trigger='yes'/><o name='hand'><Circle "
                                  "trigger='yes'/></o></o></template>");
    const auto colliders = player.GetAllBelow<engine::Collider>();
    const auto isPlayer = [&](int i) { return Wayfen2D::current().IsPlayerCollider(*colliders.at(size_t(i))); };
    EXPECT_FALSE(isPlayer(1)) << "nobody plays yet";
    Wayfen2D::current().SetPlayerRoot(player);
    EXPECT_FALSE(isPlayer(0));
    EXPECT_TRUE(isPlayer(1));
    EXPECT_FALSE(isPlayer(2));
}

TEST(GraphTest, TheShortestWayIsFound)
{
    constexpr int A = 100, B = 200, C = 300, D = 400;
    for (const auto& [nDirect, nDistance, way] :
         {std::tuple{10, 8, std::vector{A, B, C}}, std::tuple{8, 8, std::vector{A, C}}}) {
        CGraphDijkstra graph(4);
        graph.FillData(A, {{B, 5}, {C, nDirect}});
        graph.FillData(B, {{C, 3}});
        graph.FillData(D, {{A, 1}});
        graph.CulPath(A);
        CGraphDijkstra::sDijkstraResult result;
        EXPECT_TRUE(graph.GetPath(C, result));
        EXPECT_EQ(result.nDistance, nDistance);
        EXPECT_EQ(result.listPath, way);
        EXPECT_FALSE(graph.GetPath(D, result)) << "a way back there is not";
        EXPECT_TRUE(result.listPath.empty());

        const engine::log::Recorder log;
        EXPECT_EQ(graph.GetIndexByID(500), 0);
        EXPECT_TRUE(log.Has("传入ID 个数超过了分配的空间"));
    }
}

} // namespace
