#include "ui/game/shortcut_confirm.h"

#include "core/ui/ui_mgr.h"
#include "support/played_test.h"

namespace {

class ShortcutConfirmTest : public PlayedTest {
protected:
    engine::Tracked m_listener;
};

TEST_F(ShortcutConfirmTest, TellsThePlaceThatWasChosenOnce)
{
    constexpr int CROWBAR = 1102;
    std::vector<int32_t> listChosen;
    const auto ask = [&] {
        ShowWnd(sShortcutConfirmData{{m_listener, [&](int32_t nIndex) { listChosen.push_back(nIndex); }}});
        Frames(2);
    };
    Equip(CROWBAR);
    ask();
    EXPECT_TRUE(IsSeen("UI_Game_ShortcutConfirm/Item_0/Img_Icon"));
    EXPECT_FALSE(IsSeen("UI_Game_ShortcutConfirm/Item_1/Img_Icon"));
    Tap("UI_Game_ShortcutConfirm/Item_1");
    EXPECT_FALSE(IsSeen("UI_Game_ShortcutConfirm"));
    ask();
    Tap("UI_Game_ShortcutConfirm/Bt_Close");
    EXPECT_EQ(listChosen, std::vector{1});
}

} // namespace
