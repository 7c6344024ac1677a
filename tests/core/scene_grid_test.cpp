#include "core/event/listen.h"
#include "core/space/scene_grid_mgr.h"
#include "support/world_test.h"

namespace {

class SceneGridTest : public WorldTest {
protected:
    SceneGridTest()
    {
        CClientGlobal::CreateClientGlobal();
        MoveTo({0, 0});
    }

    engine::Object& Put(glm::ivec2 cell, bool removeWhenWakeUp = false)
    {
        engine::Object& object = engine::Object::Make(fmt::format("{} {}", cell.x, cell.y));
        object.SetActive(abs(cell.x) <= 1 && abs(cell.y) <= 1);
        const auto note = [this, &object](char what) {
            return engine::Callback<void()>(
                object, [=, this, &object] { m_heard += fmt::format("{}{} ", what, object.Name()); });
        };
        m_grid.InsertGameObj(cell, {object, removeWhenWakeUp, note('+'), note('-')});
        return object;
    }
    void MoveTo(glm::vec2 position) { Fire<eMSG::Game_Character_MovePos>(position); }
    std::string Heard() { return std::exchange(m_heard, {}); }

    CSceneGridMgr& m_grid = CSceneGridMgr::Instance();
    std::string m_heard;
};

TEST_F(SceneGridTest, WhatIsNearThePlayerIsAwake)
{
    for (const glm::ivec2 cell : {glm::ivec2(-1, 1), {-1, -1}, {0, 0}, {2, 1}, {2, -1}, {3, 0}})
        Put(cell);
    MoveTo({14.9f, 14.9f});
    EXPECT_EQ(Heard(), "");
    MoveTo({15, 0});
    EXPECT_EQ(Heard(), "--1 1 --1 -1 +2 1 +2 -1 ");
    EXPECT_TRUE(m_grid.GetVisibleState({44, -14}));
    EXPECT_FALSE(m_grid.GetVisibleState({45, 0}));
    MoveTo({-500, 0});
    EXPECT_EQ(Heard(), "-2 1 -0 0 -2 -1 ");
}

TEST_F(SceneGridTest, CellsBelowZero)
{
    for (const auto& [x, cell] : {std::pair(0.f, 0), {14.9f, 0}, {15.f, 1}, {-0.1f, -1}, {-15.f, -2}, {-15.1f, -2}})
        EXPECT_EQ(m_grid.WorldPos2Grid({x, 0}).x, cell) << x;
}

TEST_F(SceneGridTest, WakesOnceWhoWantsItOnceAndSkipsWhatOthersDid)
{
    Put({2, 0}, true);
    engine::Object& plain = Put({2, 0});
    Put({2, 0}).DestroyNow();
    MoveTo({15, 0});
    EXPECT_EQ(Heard(), "+2 0 +2 0 ");
    EXPECT_EQ(m_grid.GetGridObjList({2, 0}).size(), 2u);
    plain.SetActive(false);
    MoveTo({0, 0});
    EXPECT_EQ(Heard(), "");
    plain.SetActive(true);
    m_grid.ForceCalculateCurGrid();
    EXPECT_EQ(Heard(), "-2 0 ");
}

} // namespace
