#include "core/ui/ui_stage.h"
#include "engine/app/random.h"
#include "engine/draw/camera.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "support/played_test.h"

namespace {

using HudTest = PlayedTest;

TEST_F(HudTest, BloodSplashesWhereThereIsNone)
{
    auto& effect = *CUIMgr::GetInstance().GetWnd<IScreenEffect>(CUIDefine::UI_Game_ScreenEffect);
    const auto* fog = engine::FindShown("Panel_Blood")->Get<engine::CanvasGroup>();
    const auto splashes = engine::FindShown("Panel_SideBlood")->GetAllBelow<engine::Image>();
    const auto seen = [&] { return std::ranges::count_if(splashes, [](auto* one) { return one->Alpha() > 0; }); };
    EXPECT_EQ(seen(), 0);
    for (int i = 1; i <= int(splashes.size()); ++i) {
        effect.ShowBloodEffect(IScreenEffect::Heavy);
        EXPECT_EQ(seen(), i);
    }
    EXPECT_EQ(fog->Alpha(), 1);
    effect.ShowBloodEffect(IScreenEffect::Slight);
    EXPECT_FLOAT_EQ(fog->Alpha(), 1 / 3.0f);
    Seconds(0.7f);
    EXPECT_EQ(fog->Alpha(), 0);
    Seconds(4);
    EXPECT_EQ(seen(), 0);
}

TEST_F(HudTest, ArrowsPointToWhatLiesBeyondTheScreen)
{
    engine::Camera& camera = engine::Object::Make("camera").Add<engine::Camera>();
    camera.SetSize(5);
    auto& track = *CUIMgr::GetInstance().GetWnd<ITrackPosition>(CUIDefine::UI_Game_TrackPosition);
    const int right = track.InsertNode({50, 0}, "new_ui_caozuo_bodeng.png");
    const int above = track.InsertNode({0, 50}, "new_ui_caozuo_bodeng.png");
    const int here = track.InsertNode({1, 1}, "new_ui_caozuo_bodeng.png");
    EXPECT_EQ((std::array{right, above, here}), (std::array{1, 2, 3}));
    Frames();
    const engine::Object& window = *CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_TrackPosition)->GetRootNode();
    const glm::vec2 half = window.GetRect()->Size() / 2.0f;
    const engine::Rect& arrow = *window.Child(0)->GetRect();
    EXPECT_NEAR(arrow.AnchoredPosition().x, half.x - arrow.Width() / 2, 1);
    EXPECT_NEAR(window.Child(1)->GetRect()->AnchoredPosition().y, half.y - arrow.Width() / 2, 1);
    EXPECT_NEAR(window.Child(1)->Find("Img_Arrow")->LocalRotation(), 90, 0.1f);
    EXPECT_FALSE(window.Child(2)->IsActive());

    track.RemoveNode(right);
    EXPECT_EQ(track.InsertNode({0, 0}, ""), right);
}

} // namespace
