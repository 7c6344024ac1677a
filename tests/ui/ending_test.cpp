#include "core/ui/ui_mgr.h"
#include "data/condition_config.h"
#include "data/fields/unit.h"
#include "data/promise_config.h"
#include "parts/task_part.h"
#include "support/played_test.h"
#include "support/tables.h"

namespace {

constexpr int GOOD_DEED = 1101, A_PROMISE = 1005, ANOTHER = 1006;

class EndingTest : public PlayedTest {
protected:
    EndingTest()
    {
        SetTable<CPromiseConfigLoader>("ID,Name_Text,Condition_Accept,Condition_Finish", "1,,,1\n2,,,2\n");
        SetTable<CConditionConfigLoader>("GroupID,Type,Param_1,Param_2,Param_3,Destroy,FailReason",
                                         "1,2,1005,,,,\n2,2,1006,,,,\n");
    }
    static std::string EndingAfter(int task)
    {
        Director().GetPart<CTaskPart>()->FinishTask(task, true);
        CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Common_Final);
        std::string ending = TextOf("UI_Game_Final/Lb_Text_1");
        for (const std::string picture : {"Voice", "Names", "Arriving"})
            ending += IsSeen("UI_Game_Final/" + picture) ? " " + picture : "";
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Final);
        return ending;
    }
};

TEST_F(EndingTest, HelpAndPromisesDecideHowItEnds)
{
    EXPECT_EQ(EndingAfter(0), "A voice from the Kettle Voice");
    EXPECT_EQ(EndingAfter(GOOD_DEED), "The names Names") << "no promise was kept";
    EXPECT_EQ(EndingAfter(A_PROMISE), "A voice from the Kettle Voice") << "one was";
    EXPECT_EQ(EndingAfter(ANOTHER), "The 12:04, arriving Arriving") << "all were";
}

TEST_F(EndingTest, TheQuestionStaysAtTheTransmitter)
{
    constexpr int HOME = 1, ARRIVAL = 999;
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_End));
    CGameWorld::Active()->GoToScene(HOME, ARRIVAL);
    EXPECT_FALSE(IsSeen("UI_Game_End"));
}

// The question saves the world and leads to the last picture, and that back to the main menu.
TEST_F(EndingTest, WhoSpeaksAtTheTransmitterLeavesTheValley)
{
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_End);
    Tap("UI_Game_End/Bt_Yes");
    Seconds(6);
    EXPECT_TRUE(m_save.record);
    ASSERT_TRUE(IsSeen("UI_Game_Final"));
    Tap("UI_Game_Final/Bt_Close");
    Seconds(8);
    EXPECT_FALSE(EntitySystem().GetDirector());
    EXPECT_FALSE(IsSeen("UI_Game_Final"));
    EXPECT_TRUE(IsSeen("UI_Main"));
}

TEST_F(EndingTest, WhoDiesOverTheQuestionDoesntSpeak)
{
    const int32_t nHP = Ines().GetPropNum(CPropValue::Original, UnitField_Hp_Cur);
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_End);
    Ines().SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    Tap("UI_Game_End/Bt_Yes");
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Dead);
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);
    Ines().SetPropNum(CPropValue::Original, UnitField_Hp_Cur, nHP);
    Seconds(6);
    EXPECT_TRUE(m_save.record);
    EXPECT_FALSE(IsSeen("UI_Game_Final"));
}

} // namespace
