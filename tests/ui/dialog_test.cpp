#include "core/event/listen.h"
#include "data/reply_config.h"
#include "engine/draw/camera_control.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"
#include "script/dialog.h"
#include "support/tables.h"
#include "support/window_test.h"

namespace {

// Counts how often a talk lets go of whom it holds.
struct Held : engine::Tracked {
    Held() { On<eMSG::Game_Fight_Resume>(*this, &Held::LetGo); }
    void LetGo() { ++free; }
    int free = 0;
};

class DialogTest : public WindowTest {
protected:
    DialogTest()
    {
        SetTable<CReplyConfigLoader>("Id,Slot,SpeakerImg,Type,Param,Next,Importent",
                                     "1,1,portrait_ines.png,0,190000,2,\n"
                                     "2,2,portrait_pell.png,3,190003+190004,3+4,\n"
                                     "3,,,24,1,,\n"
                                     "4,2,,0,190001,,1\n"
                                     "5,,,10,,6,\n"
                                     "6,,,10,,5,\n"
                                     "7,,,12,8+8,,\n"
                                     "8,1,,11,1+4,,\n"
                                     "9,,,14,,10,\n"
                                     "10,2,,0,190001,11,\n"
                                     "11,1,,3,190003+190004,4+4,\n"
                                     "12,,,32,,13,\n"
                                     "13,1,,3,190003+190004,14+4,\n"
                                     "14,,,32,,,\n"
                                     "15,1,,3,190003+190004,16+16,\n"
                                     "16,1,,3,190003+190004,5+4,\n"
                                     "17,,,12,14,1,\n"
                                     "18,,,21,1.5=30+-6,3,\n");
        CLayoutMgr::GetInstance().Open<CCommonLayout>();
    }
    bool Talk(int32_t head, char name)
    {
        return ShowWnd(sDialogData{head, {m_owner, [this, name] { m_told += name; }}, false});
    }
    void TapThrough()
    {
        TapAt({20, 20});
        Frames();
    }
    static size_t Said() { return Wnd()->GetNode("Content")->GetAllBelow<engine::Text>().size(); }
    static bool IsOver() { return Wnd()->GetNode("Bt_Close")->IsActive(); }
    static CUIBase* Wnd() { return CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_Dialog); }

    engine::Tracked m_owner;
    std::string m_told;
};

TEST_F(DialogTest, WithoutABackgroundOneSpeaksBesideOnesHeadAndItIsKept)
{
    const auto Beside = [](const char* side) { return Wnd()->GetNode(side)->ChildCount(); };
    Talk(9, 'a');
    Seconds(0.3f);
    EXPECT_EQ(Beside("NoBG_Right"), 1);
    TapThrough();
    TapThrough();
    EXPECT_EQ(Beside("NoBG_Right"), 0);
    EXPECT_EQ(Said(), 1u);
    EXPECT_EQ(Beside("NoBG_Left"), 2);
    Seconds(0.7f);
    Tap("NoBG_Left/ui_dialog_choose_important");
    EXPECT_EQ(Beside("NoBG_Left"), 0);

    // Who is interrupted there leaves nothing to the next one.
    Wnd()->Hide();
    Talk(9, 'a');
    Seconds(0.6f);
    Wnd()->Hide();
    Talk(1, 'b');
    Frames();
    EXPECT_EQ(Beside("NoBG_Right"), 0);
    EXPECT_EQ(Wnd()->GetNode("SV_Content")->GetRect()->AnchoredPosition().y, 0);
}

TEST_F(DialogTest, WhoComesAfterTheLastWordBeginsAtOnce)
{
    Talk(5, 'a');
    ASSERT_TRUE(IsOver());
    Talk(4, 'b');
    EXPECT_FALSE(IsOver());
    EXPECT_EQ(Said(), 1u);
    EXPECT_EQ(m_told, "");
    Wnd()->Hide();
    EXPECT_EQ(m_told, "ab");
}

TEST_F(DialogTest, WhatATalkDoesHappensOnceThoughItEndsTheTalk)
{
    struct Ends : engine::Tracked {
        void OnResume()
        {
            ++done;
            CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
        }
        int done = 0;
    } ends;
    On<eMSG::Game_Fight_Resume>(ends, &Ends::OnResume);
    Talk(12, 'a');
    EXPECT_EQ(ends.done, 2) << "its own row, and the one that nobody heard";
    EXPECT_EQ(m_told, "a");
}

TEST_F(DialogTest, WhomATalkHoldsItLetsGoWhenItIsClosed)
{
    Held held;
    Talk(14, 'a');
    ASSERT_TRUE(IsOver());
    Talk(5, 'b');
    EXPECT_EQ(held.free, 0) << "nobody strikes over the last words";
    Wnd()->Hide();
    EXPECT_EQ(held.free, 1);
}

TEST_F(DialogTest, WhoBeginsAnotherTalkAtTheEndOfOneIsHeard)
{
    ShowWnd(sDialogData{5, {m_owner, [this] { Talk(1, 'b'); }}, false});
    TapThrough();
    EXPECT_TRUE(Wnd()->IsVisable());
    EXPECT_EQ(Said(), 1u);
}

TEST_F(DialogTest, ARowInARowLetsGoAtOnce)
{
    Held held;
    Talk(17, 'a');
    EXPECT_EQ(held.free, 1);
}

TEST_F(DialogTest, TheCameraStopsWhereItIsTold)
{
    engine::Object& camera = engine::Object::Make("camera");
    camera.Add<engine::Camera>();
    camera.Add<engine::CameraControl>();
    Talk(18, 'a');
    Seconds(2);
    EXPECT_EQ(camera.Position(), glm::vec2(30, -6));
}

// A tap completes a line, the next one leads on, and after the last one closes. A choice waits for its answer, and only that
// counts.
TEST_F(DialogTest, LeadsFromRowToRowToTheEnd)
{
    EXPECT_FALSE(Talk(4711, 'x'));
    ASSERT_TRUE(Talk(1, 'a'));
    Seconds(0.3f);
    EXPECT_EQ(Said(), 1u);
    TapThrough();
    EXPECT_EQ(Said(), 1u);
    TapThrough();
    ASSERT_EQ(Said(), 5u) << "two answers, with their numbers";
    TapThrough();
    EXPECT_EQ(Said(), 5u);
    Seconds(0.7f);
    Tap("UI_Game_Dialog/ui_dialog_choose_important");
    EXPECT_EQ(Said(), 6u);
    EXPECT_EQ(engine::FindSeen("ui_dialog_choose_item/Panel_Content")->Get<engine::CanvasGroup>()->Alpha(), 0.5f)
        << "what wasn't said";
    Tap("UI_Game_Dialog/ui_dialog_choose_important");
    EXPECT_EQ(Said(), 6u);
    EXPECT_FALSE(IsOver());
    TapThrough();
    EXPECT_TRUE(IsOver());
    EXPECT_EQ(m_told, "");
    TapThrough();
    EXPECT_EQ(m_told, "a");
    EXPECT_FALSE(Wnd()->IsVisable());
}

TEST_F(DialogTest, WhoComesInTheMiddleTalksAfterwardsAndHearsOfTheEndToo)
{
    Talk(3, 'a');
    Talk(4, 'b');
    EXPECT_EQ(Said(), 0u);
    Seconds(1.1f);
    EXPECT_EQ(Said(), 1u);
    Wnd()->Hide();
    EXPECT_EQ(m_told, "ab");
    Talk(3, 'c');
    Fire<eMSG::Game_Director_ShutDown>();
    EXPECT_FALSE(Wnd()->IsVisable());
    EXPECT_EQ(m_told, "ab") << "whose world is gone";
}

TEST_F(DialogTest, RowsOfRowsEndWithTheLastOfThem)
{
    Talk(7, 'a');
    Seconds(0.3f);
    EXPECT_EQ(Said(), 2u) << "at once";
    for (int i = 0; i < 2; ++i)
        TapThrough();
    EXPECT_EQ(Said(), 4u) << "then again";
    for (int i = 0; i < 2; ++i)
        TapThrough();
    EXPECT_TRUE(IsOver());
}

TEST_F(DialogTest, AKeyAnswersTheQuestionThatIsAskedNow)
{
    Talk(15, 'a');
    const size_t nAsked = Said();
    Press(engine::input::Key::Two);
    EXPECT_EQ(Said(), nAsked) << "who presses to hear on hasn't read them yet";
    Seconds(1);
    Press(engine::input::Key::Two);
    EXPECT_EQ(Said(), 8u) << "the same question again";
    Seconds(1);
    Press(engine::input::Key::Two);
    EXPECT_EQ(Said(), 9u);
    Seconds(1);
    Press(engine::input::Key::E);
    EXPECT_TRUE(IsOver());
}

TEST_F(DialogTest, ACircleHoldsNobody)
{
    Talk(5, 'a');
    EXPECT_TRUE(IsOver());
    EXPECT_TRUE(m_log.Has("go round in a circle"));
}

} // namespace
