#include "core/event/listen.h"
#include "entity/game_world.h"
#include "parts/fog_part.h"
#include "support/game_test.h"

namespace {

constexpr int STEEPWOOD = 4; // 78 x 56 units: 16 x 12 cells of 4.875 x 4.667

class FogTest : public GameTest {
protected:
    FogTest()
    {
        CClientGlobal::CreateClientGlobal();
        sEntitySceneBuild build(STEEPWOOD);
        build.pGameWorld = &m_world;
        m_scene = CScene::create(build);
        m_fog = m_scene->GetPart<CFogPart>();
        m_fog->Active();
    }

    CGameWorld m_world{1};
    CScene* m_scene;
    CFogPart* m_fog;
};

TEST_F(FogTest, ClearsUpWhereThePlayerGoesAndStaysClear)
{
    Fire<eMSG::Game_Character_MovePos>({6, 6}); // sees 2 x 2 cells from (3, 3) on
    const float seen = m_fog->GetGridVisibility({1, 1});
    EXPECT_NEAR(seen, std::hypot(6 - 4.875f, 6 - 4.667f) / 3, 0.01f);
    EXPECT_EQ(m_fog->GetGridVisibility({0, 0}), 1);
    EXPECT_EQ(m_fog->GetGridVisibility({2, 2}), 0);
    EXPECT_EQ(m_fog->GetGridVisibility({-1, 0}), 0);
    Fire<eMSG::Game_Character_MovePos>({5, 5}); // in the same cell nothing new is seen
    EXPECT_EQ(m_fog->GetGridVisibility({1, 1}), seen);

    sDBScene saved;
    m_fog->OnExportDataToDB(saved);
    EXPECT_EQ(saved.arrayFogGrid.size(), 16u * 12);
    EXPECT_EQ(saved.arrayFogGrid[0], 255);
    saved.arrayFogGrid.resize(20);
    saved.arrayFogGrid[19] = 255;
    m_fog->OnSetDataFromDB(saved);
    EXPECT_EQ(m_fog->GetGridVisibility({1, 7}), 1) << "column after column";

    const engine::Texture& mask = m_fog->GetMaskFogTexture();
    EXPECT_EQ(mask.Size(), glm::ivec2(128, 96));
    EXPECT_EQ(mask.AlphaAt({0.01f, 0.01f}), 0);
    EXPECT_NEAR(mask.AlphaAt({0.9f, 0.9f}), 0.65f * 255, 1);
}

TEST_F(FogTest, CellsCanBeUncoveredFromOutside)
{
    using eStatus = CFogPart::eGridStatus;
    m_fog->SetGridStatus({15, 5}, eStatus::Visible);
    m_fog->SetGridStatus({16, 5}, eStatus::Visible);
    EXPECT_EQ(m_fog->GetGridVisibility({15, 5}), 1);
    EXPECT_EQ(m_fog->GetGridStatus({16, 5}), eStatus::Invisible) << "there is no such cell";
    EXPECT_EQ(m_fog->GetGridAlphaAround({16, 6}, 1), 0.25f);
    EXPECT_EQ(m_fog->GetGridAlphaAround({15, 5}, 1), 0.25f);
    EXPECT_EQ(m_fog->GetGridAlphaAround({14, 4}, 1), 0);
    Fire<eMSG::Game_Character_MovePos>({6, 6}); // sees a part of some
    EXPECT_EQ(m_fog->GetGridStatus({1, 1}), eStatus::Visible);
    m_fog->SetGridStatus({1, 1}, eStatus::Invisible);
    EXPECT_EQ(m_fog->GetGridVisibility({1, 1}), 0);
}

} // namespace
