#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/platform/platform_util.h"
#include "core/ui/ui_stage.h"
#include "engine/audio/mixer.h"
#include "engine/draw/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "support/window_test.h"
#include "ui/common/board.h"
#include "ui/common/flow_information.h"
#include "ui/common/net_block.h"

#include <gmock/gmock.h>

namespace {

using engine::input::Key;
using Wnd = CUIDefine;

// The windows of the common layout, with their templates.
class CommonWindowsTest : public WindowTest {
protected:
    CommonWindowsTest() { CClientGlobal::CreateClientGlobal(); }
    ~CommonWindowsTest() override { EXPECT_THAT(engine::World::Get().Missing(), testing::IsEmpty()); }

    static void Hide(Wnd::eUIWnd eWnd) { CUIMgr::GetInstance().HideWnd(eWnd); }
    static bool IsVisable(Wnd::eUIWnd eWnd) { return CUIMgr::GetInstance().GetWnd(eWnd)->IsVisable(); }
    template <class T>
    static T* Node(Wnd::eUIWnd eWnd, std::string_view szName)
    {
        return CUIMgr::GetInstance().GetWnd(eWnd)->GetNode<T>(szName);
    }
    // Seconds until the window hides by itself.
    float SecondsOf(Wnd::eUIWnd eWnd)
    {
        int nFrames = 0;
        for (; IsVisable(eWnd) && nFrames < 1000; ++nFrames)
            Frames();
        return float(nFrames) / 60;
    }
    // Notes a word when it is called.
    engine::Callback<void()> Hear(std::string szWord)
    {
        return {m_listener, [this, szWord] { m_heard += szWord + " "; }};
    }

    engine::Tracked m_listener;
    std::string m_heard;
};

TEST_F(CommonWindowsTest, WhatIsShownForNothingStaysClosed)
{
    for (const auto eWnd : {Wnd::UI_Common_Loading, Wnd::UI_Common_FlowInformation, Wnd::UI_Common_Plot,
                            Wnd::UI_Common_ScreenFader, Wnd::UI_Common_TextIntro}) {
        EXPECT_FALSE(CUIMgr::GetInstance().ShowWnd(eWnd));
        EXPECT_FALSE(IsVisable(eWnd)) << eWnd;
    }
}

// --- Loading

TEST_F(CommonWindowsTest, WorkIsDoneBehindTheLoadingWindowInTheOrderInWhichItCame)
{
    const auto Covered = [this](std::string szWord) {
        return sLoadingData{{m_listener, [this, szWord] {
                                 EXPECT_EQ(Node<engine::Image>(Wnd::UI_Common_Loading, "Img_Back")->Alpha(), 1);
                                 m_heard += szWord + " ";
                             }}};
    };
    ShowWnd(sLoadingData{{m_listener, [&] {
                              Covered("first").onExLoading();
                              ShowWnd(Covered("third"));
                              throw std::runtime_error("this one fails");
                          }}});
    ShowWnd(Covered("second"));
    EXPECT_EQ(m_heard, "");
    EXPECT_TRUE(CUIMgr::GetInstance().IsEscapeBlocked());

    while (m_heard.empty())
        Frames();
    EXPECT_EQ(m_heard, "first second third ");
    Frames();
    EXPECT_TRUE(IsVisable(Wnd::UI_Common_Loading));
    ShowWnd(Covered("late")); // while it uncovers the screen
    SecondsOf(Wnd::UI_Common_Loading);
    EXPECT_EQ(m_heard, "first second third late ");
    EXPECT_FALSE(CUIMgr::GetInstance().IsEscapeBlocked());

    ShowWnd(sLoadingData{Hear("at-once"), true});
    EXPECT_EQ(m_heard, "first second third late at-once ");
    EXPECT_LT(SecondsOf(Wnd::UI_Common_Loading), 0.5);
    ShowWnd(sLoadingData{Hear("soon")});
    EXPECT_LT(SecondsOf(Wnd::UI_Common_Loading), 1); // who travels doesn't wait for nothing
}

TEST_F(CommonWindowsTest, TheWorkMayFreeTheLoadingWindowItself)
{
    ShowWnd(sLoadingData{{m_listener, [this] {
                              CLayoutMgr::GetInstance().Open<CCommonLayout>();
                              m_heard += "opened ";
                          }}});
    while (m_heard.empty())
        Frames();
    Frames(60);
    EXPECT_FALSE(IsVisable(Wnd::UI_Common_Loading));
}

// --- Locks

TEST_F(CommonWindowsTest, TheNetworkMaskShowsWhileAnyoneHoldsALock)
{
    auto* pNetBlock = CUIMgr::GetInstance().GetWnd<CUI_Common_NetBlock>(Wnd::UI_Common_NetBlock);
    engine::Object* pMask = pNetBlock->GetNode("Panel_Mask");
    const struct {
        void (CUIBlockWnd::*change)();
        bool bLocked;
    } steps[] = {
        {&CUIBlockWnd::SubLock, false}, {&CUIBlockWnd::AddLock, true},  {&CUIBlockWnd::AddLock, true},
        {&CUIBlockWnd::SubLock, true},  {&CUIBlockWnd::SubLock, false}, {&CUIBlockWnd::SubLock, false},
        {&CUIBlockWnd::AddLock, true},
    };
    for (const auto& [change, bLocked] : steps) {
        (pNetBlock->*change)();
        EXPECT_EQ(pMask->IsActiveInTree(), bLocked);
        EXPECT_EQ(CUIMgr::GetInstance().IsEscapeBlocked(), bLocked);
    }
    pNetBlock->SetText("asking");
    EXPECT_EQ(pNetBlock->GetNode<engine::Text>("Lb_Text")->GetText(), "asking");
    pNetBlock->ClearText();
    EXPECT_EQ(pNetBlock->GetNode<engine::Text>("Lb_Text")->GetText(), "");
}

// --- Questions and notices

TEST_F(CommonWindowsTest, AQuestionIsAnsweredOnceAndTheNextOneStays)
{
    CTipsSystem& tips = CClientGlobal::CreateClientGlobal()->GetTipsSystem();
    const auto Ask = [&] { tips.ShowWndTips(eTipsUrgentType::Warning, "Really?", "Think.", Hear("yes"), Hear("no")); };
    engine::Mixer::Get().ForgetPlayed();
    Ask();
    EXPECT_EQ(Node<engine::Text>(Wnd::UI_Common_TipsWnd, "Lb_Content")->GetText(), "Think.");
    Tap("Bt_Yes");
    EXPECT_FALSE(IsVisable(Wnd::UI_Common_TipsWnd));
    ASSERT_EQ(engine::Mixer::Get().Played().size(), 2u);
    EXPECT_EQ(engine::Mixer::Get().Played()[0].sound, "sound_ui_dialog.mp3");
    EXPECT_EQ(engine::Mixer::Get().Played()[1].sound, "sound_ui_clickitem.mp3");

    Ask();
    Press(Key::Escape);
    EXPECT_FALSE(IsVisable(Wnd::UI_Common_TipsWnd));
    EXPECT_EQ(engine::Mixer::Get().Played().back().sound, "sound_ui_clickitem.mp3");
    EXPECT_EQ(m_heard, "yes no ");

    tips.ShowWndTips(eTipsUrgentType::Normal, "First", "", {m_listener, Ask}, Hear("first-no"));
    Tap("Bt_Yes");
    EXPECT_EQ(Node<engine::Text>(Wnd::UI_Common_TipsWnd, "Lb_Title")->GetText(), "Really?");
    Tap("Bt_No");
    EXPECT_FALSE(IsVisable(Wnd::UI_Common_TipsWnd));
    EXPECT_EQ(m_heard, "yes no no ");

    tips.ShowWndTips(eTipsUrgentType::Error, "Only", "to read");
    EXPECT_FALSE(Node<engine::Button>(Wnd::UI_Common_TipsWnd, "Bt_No")->IsRunning());
    Tap("Bt_Yes");
    EXPECT_FALSE(IsVisable(Wnd::UI_Common_TipsWnd));
}

TEST_F(CommonWindowsTest, TheBoardWorksOutMarksAndClosesWithASound)
{
    for (int i = 0; i < 2; ++i) {
        ShowWnd(sBoardData{"<CR>New<CEND><R>bridge"});
        EXPECT_EQ(Node<engine::Text>(Wnd::UI_Common_Board, "Lb_Content")->GetText(),
                  "<color=#880000>New</color>\nbridge");
        Frames(30);
        engine::Mixer::Get().ForgetPlayed();
        CAudioUtil::Instance().Hush(); // as a film does
        if (i == 0)
            Tap("UI_Common_Board/Bt_Close");
        else
            Press(Key::Escape);
        EXPECT_FALSE(IsVisable(Wnd::UI_Common_Board));
        ASSERT_EQ(engine::Mixer::Get().Played().size(), 1u);
        EXPECT_EQ(engine::Mixer::Get().Played()[0].sound, "sound_ui_clickitem.mp3");
        EXPECT_GT(engine::Mixer::Get().Played()[0].loudness, 0);
        CAudioUtil::Instance().ComeBack();
        Seconds(4);
    }
}

TEST_F(CommonWindowsTest, AGuestChoosesTheAccountToLink)
{
    struct CDevice : IPlatformLayer {
        explicit CDevice(std::string& szHeard) : heard(szHeard) {}
        PlatformValue Call(const sPlatformCall& call, const PlatformValue& argument) override
        {
            heard += fmt::format("{} {} ", call.szMethod, std::get<int32_t>(argument));
            return {};
        }
        std::string& heard;
    };
    CAndroidJni::SetLayer(std::make_unique<CDevice>(m_heard));
    for (const char* szButton : {"Bt_Pavrin", "Bt_Facebook"}) {
        CUIMgr::GetInstance().ShowWnd(Wnd::UI_Common_BindAccountType);
        Tap(szButton);
        EXPECT_FALSE(IsVisable(Wnd::UI_Common_BindAccountType));
    }
    CUIMgr::GetInstance().ShowWnd(Wnd::UI_Common_BindAccountType);
    TapAt({5, 5}); // beside it
    EXPECT_FALSE(IsVisable(Wnd::UI_Common_BindAccountType));
    CAndroidJni::SetLayer(nullptr);
    EXPECT_EQ(m_heard, "RequestBindAccount_Pavrin 0 RequestBindAccount_Pavrin 1 ");
}

// --- The floating text

TEST_F(CommonWindowsTest, TheFloatingTextStandsBesideItsNodeAndGoesWithIt)
{
    const auto Place = [&](glm::vec2 v2Node, sFlowInformationData::eContentAnchor eAnchor, float fPivot = 0.5f) {
        engine::Object& node = engine::Object::Make("node", engine::Object::FindRoot("LayoutMgr"));
        node.Add<engine::Rect>().SetSize({100, 40});
        node.GetRect()->SetPivot({fPivot, fPivot});
        node.GetRect()->SetAnchoredPosition(v2Node);
        ShowWnd(sFlowInformationData{"Axe", "Splits wood.", node, eAnchor});
        const engine::Rect& panel = *Node<engine::Rect>(Wnd::UI_Common_FlowInformation, "Panel_Infomation");
        const glm::vec2 v2Place = panel.AnchoredPosition();
        const glm::vec2 v2Size = panel.Size();
        node.Destroy();
        Frames();
        EXPECT_FALSE(IsVisable(Wnd::UI_Common_FlowInformation));
        return std::pair(v2Place, v2Size);
    };
    const auto [v2Place, v2Size] = Place({0, 0}, sFlowInformationData::Right);
    EXPECT_EQ(v2Place, glm::vec2(-50 - v2Size.x / 2, 20));
    EXPECT_EQ(Place({50, 20}, sFlowInformationData::Right, 1).first, v2Place); // wherever the node is held
    EXPECT_EQ(Place({0, 0}, sFlowInformationData::Left).first, glm::vec2(50 + v2Size.x / 2, 20));
    EXPECT_EQ(Place({0, 370}, sFlowInformationData::Left).first.y, 375 - v2Size.y);
    EXPECT_EQ(Place({-600, 0}, sFlowInformationData::Right).first.x, (v2Size.x - 1334) / 2);
}

// --- Setting a scene

TEST_F(CommonWindowsTest, TheBarsComeFromOutsideAndLeaveAgain)
{
    auto* pBars = CUIMgr::GetInstance().GetWnd<ICinematicBars>(Wnd::UI_Common_Cinematic);
    const engine::Rect& up = *Node<engine::Rect>(Wnd::UI_Common_Cinematic, "Img_Up");
    const engine::Rect& down = *Node<engine::Rect>(Wnd::UI_Common_Cinematic, "Img_Down");
    EXPECT_FALSE(up.GetObject().IsActive());
    for (int i = 0; i < 2; ++i) {
        pBars->FadeIn(false);
        EXPECT_EQ(up.AnchoredPosition().y, 50);
        EXPECT_EQ(down.AnchoredPosition().y, -50);
        Seconds(1.1f);
        EXPECT_EQ(up.AnchoredPosition().y, 0);
        pBars->FadeOut(false);
        Seconds(0.5f);
        EXPECT_TRUE(up.GetObject().IsActive());
        Seconds(0.6f);
        EXPECT_FALSE(up.GetObject().IsActive());
    }
    pBars->FadeOut(false);
    pBars->FadeIn(true); // the fade-out is forgotten
    Seconds(1.1f);
    EXPECT_TRUE(up.GetObject().IsActive());
    EXPECT_EQ(up.AnchoredPosition().y, 0);
    pBars->FadeOut(true);
    EXPECT_FALSE(down.GetObject().IsActive());
}

TEST_F(CommonWindowsTest, TheFaderAndTheIntroKeepTheirTimes)
{
    ShowWnd(sScreenFaderData{1, 2, 0.5f});
    EXPECT_NEAR(SecondsOf(Wnd::UI_Common_ScreenFader), 3.5f, 0.1f);
    ShowWnd(sScreenFaderData{});
    EXPECT_EQ(Node<engine::Image>(Wnd::UI_Common_ScreenFader, "BG")->Alpha(), 1);
    EXPECT_LT(SecondsOf(Wnd::UI_Common_ScreenFader), 0.1f);
    // Hidden in the middle of a fade and shown again, it begins anew.
    ShowWnd(sScreenFaderData{1, 0, 0});
    Seconds(0.9f);
    Hide(Wnd::UI_Common_ScreenFader);
    ShowWnd(sScreenFaderData{1, 0, 0});
    EXPECT_NEAR(SecondsOf(Wnd::UI_Common_ScreenFader), 1, 0.1f);

    for (const bool bFadeIn : {true, false}) {
        ShowWnd(sTextIntroData{1, 5, 1, "A year later", bFadeIn});
        EXPECT_EQ(Node<engine::Text>(Wnd::UI_Common_TextIntro, "Lb_Text")->Alpha(), bFadeIn ? 0 : 1);
        EXPECT_NEAR(SecondsOf(Wnd::UI_Common_TextIntro), 5, 0.2f); // timers count whole milliseconds
    }
    // Hidden while its text drifts up, it still begins and ends in the same place.
    const engine::Rect& text = *Node<engine::Rect>(Wnd::UI_Common_TextIntro, "Lb_Text");
    const float fPlace = text.AnchoredPosition().y;
    for (int i = 0; i < 2; ++i) {
        ShowWnd(sTextIntroData{.fKeepTime = 5});
        EXPECT_EQ(text.AnchoredPosition().y, fPlace - 20);
        Seconds(0.5f);
        Hide(Wnd::UI_Common_TextIntro);
    }
}

TEST_F(CommonWindowsTest, APlotSceneTakesTheGamesPlaceForAWhile)
{
    struct CFight : engine::Tracked {
        explicit CFight(std::string& szHeard) : heard(szHeard) {}
        void OnPause() { heard += "pause "; }
        void OnResume() { heard += "resume "; }
        std::string& heard;
    } fight(m_heard);
    On<eMSG::Game_Fight_Pause>(fight, &CFight::OnPause);
    On<eMSG::Game_Fight_Resume>(fight, &CFight::OnResume);
    engine::Object& camera = Make("<template name='camera'><o><Camera/></o></template>");
    CLayoutMgr::GetInstance().Open<CGameLayout>();
    const CLayoutBase& game = *CLayoutMgr::GetInstance().GetLayout(Wnd::GameLayout);

    const sPlotSceneData plot{"mainscene_bg_1", 2, Hear("end")};
    ShowWnd(plot);
    EXPECT_FALSE(game.IsVisable());
    Seconds(0.5f);
    Hide(Wnd::UI_Common_Plot);
    Seconds(5);
    EXPECT_EQ(m_heard, "pause resume ");
    EXPECT_TRUE(game.IsVisable() && camera.IsActive());
    EXPECT_FALSE(engine::Object::FindRoot("mainscene_bg_1"));

    ShowWnd(plot);
    Seconds(1.1f);
    EXPECT_FALSE(camera.IsActive());
    EXPECT_TRUE(engine::Object::FindRoot("mainscene_bg_1"));
    Seconds(2.1f);
    EXPECT_EQ(m_heard, "pause resume pause end ");
    EXPECT_TRUE(IsVisable(Wnd::UI_Common_Plot));
    Hide(Wnd::UI_Common_Plot);
    Frames();
    EXPECT_TRUE(game.IsVisable() && camera.IsActive());
    EXPECT_FALSE(engine::Object::FindRoot("mainscene_bg_1"));
}

} // namespace
