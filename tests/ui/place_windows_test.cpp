#include "core/ui/ui_mgr.h"
#include "engine/ui/button.h"
#include "parts/pack_part.h"
#include "sceneobj/scene_obj_root.h"
#include "support/played_test.h"

namespace {

constexpr int PELL = 10005, ILL = 10019, RESTS = 10020, OUT = 10035, AMPOULE = 6203;

// Who has the cure heals Pell, who rests a little and then goes out to talk. Without it nothing happens.
TEST_F(PlayedTest, AFriendIsHealedAndGoesOut)
{
    const auto& pell = *EntitySystem().FindFirst<CSceneObj>(CEntitySystem::SceneObj, PELL);
    const auto heal = [&] {
        pell.GetGameObjRoot()->GetPointView()->OnClick();
        CUIBase* window = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_SaveBodeng);
        ASSERT_TRUE(window->IsVisable());
        window->GetNode<engine::Button>("Bt_Solve")->clicked();
        Seconds(4.2f);
        window->Hide();
    };
    heal();
    EXPECT_EQ(pell.GetCurStateID(), ILL);
    auto& pack = *Director().GetPart<CPackPart_Director>();
    pack.AddMateriel(ePackType::Warehouse, AMPOULE, 1);
    heal();
    EXPECT_EQ(pell.GetCurStateID(), RESTS);
    EXPECT_EQ(pack.GetMaterielNum(ePackType::Warehouse, AMPOULE), 0);
    Seconds(5.2f);
    EXPECT_EQ(pell.GetCurStateID(), OUT);
}

} // namespace
