#include "shell/video_crl.h"

#include "core/event/listen.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "sceneobj/scene_windows.h"
#include "support/window_test.h"

namespace {

class Film : public WindowTest {
protected:
    Film()
    {
        m_pWindow = CAssetMgr::Load<engine::Object>("LocalAD");
        m_pWindow->SetParent(CLayoutMgr::GetInstance().GetCanvasRoot());
    }
    bool Play()
    {
        return VideoCrl::Play({*m_pWindow, [this] { ++m_nRewards; }});
    }
    std::string OffText() { return m_pWindow->FindPath("offBtn/Text")->Get<engine::Text>()->GetText(); }

    engine::Ref<engine::Object> m_pWindow;
    int m_nRewards = 0;
};

TEST_F(Film, RewardsWhoSawItToTheEnd)
{
    ASSERT_TRUE(Play());
    Frames();
    EXPECT_TRUE(m_pWindow->IsActive());
    EXPECT_EQ(OffText(), "11"); // of 11.8 seconds
    Tap("soundBtn");
    Tap("offBtn");
    EXPECT_TRUE(m_pWindow->IsActive());
    Seconds(12);
    EXPECT_EQ(OffText(), "X");
    EXPECT_EQ(m_nRewards, 0);
    Tap("offBtn");
    EXPECT_FALSE(m_pWindow->IsActive());
    EXPECT_EQ(m_nRewards, 1);

    ASSERT_TRUE(Play()); // still muted
    const engine::Object& screen = *m_pWindow->FindPath("LocalAD");
    EXPECT_EQ(screen.Get<engine::AudioSource>()->Volume(), 0);
}

TEST_F(Film, IsWatchedForAGift)
{
    struct : engine::Tracked {
        void OnReward(const eMSG::sGame_AD_Reward& reward) { szHeard += reward.szADFlag + reward.param; }
        std::string szHeard;
    } ear;
    CClientGlobal::CreateClientGlobal();
    CLayoutMgr::GetInstance().Open<CGameLayout>();
    On<eMSG::Game_AD_Reward>(ear, &decltype(ear)::OnReward);
    for (const char* szButton : {"UI_Game_AD/Bt_No", "UI_Game_AD/Bt_Yes"}) {
        ASSERT_TRUE(ShowWnd(sADData{"ad_zb", "icon_yingbi_10.png", "Tickets"}));
        Seconds(0.5f);
        Tap(szButton);
        EXPECT_FALSE(IsSeen("UI_Game_AD"));
    }
    Seconds(12);
    Tap("offBtn");
    EXPECT_EQ(ear.szHeard, "ad_zb500");
}

TEST_F(Film, ClosesAtOnceWithoutAFilm)
{
    m_pWindow->GetBelow<engine::VideoPlayer>()->SetClip(nullptr);
    EXPECT_FALSE(Play());
    Frames();
    Tap("offBtn");
    EXPECT_FALSE(m_pWindow->IsActive());
    EXPECT_EQ(m_nRewards, 0);
}

} // namespace
