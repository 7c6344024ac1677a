#include "support/window_test.h"

#include "core/platform/android_jni.h"
#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/ui/draw_frame.h"

#include <gmock/gmock.h>

namespace {

using engine::input::Key;

// Ids that no window of the game has.
constexpr auto PAPER = CUIDefine::eUIWnd(71);
constexpr auto LETTER = CUIDefine::eUIWnd(69);
constexpr auto IN_GAME = CUIDefine::UI_Game_Finish;
constexpr auto JUST_ABOVE = CUIDefine::eUIWnd(IN_GAME + 100);
constexpr auto COMMON = CUIDefine::eUIWnd(72);

std::string s_heard;

// Notes its hooks, and refuses page 13.
struct sPaperData {
    static constexpr auto WND = PAPER;
    int nPage = 0;
};

template <class Base>
class CPaper : public CUIWindow<sPaperData, Base> {
public:
    explicit CPaper(CUIDefine::eUIWnd eWnd = PAPER, const char* szTemplate = "paper")
    {
        this->m_eWnd = eWnd;
        this->m_szWndTemplateName = szTemplate;
    }
    bool Show() override { return CPaper::CUIWindow::Show({}); }
    bool BlocksEscape() const override { return bBlocksEscape; }

    bool bBlocksEscape = false;

protected:
    bool OnLoadWidget() override
    {
        this->OnClick("Bt_Free", &CPaper::FreeWidget);
        return true;
    }
    void OnFreeWidget() override { s_heard += "free "; }
    bool OnShowPre(const sPaperData& data) override
    {
        s_heard += fmt::format("show {} ", data.nPage);
        return data.nPage != 13;
    }
    void OnHideEnd(const sPaperData& data) override { s_heard += fmt::format("hide {} ", data.nPage); }
};
using CPlainPaper = CPaper<CUIBase>;

// Windows of the layouts.
class CGamePaper : public CPlainPaper {
    void OnClickClose() override
    {
        CLayoutMgr::GetInstance().Close(CUIDefine::GameLayout);
        s_heard += IsGone() ? "left " : "";
    }
};
const CWndMaker<CGamePaper> s_gameMaker(IN_GAME, "paper");
const CWndMaker<CPlainPaper> s_aboveMaker(JUST_ABOVE, "paper");
const CWndMaker<CPlainPaper> s_commonMaker(COMMON, "paper");

class WindowsTest : public WindowTest {
protected:
    WindowsTest()
        : WindowTest({R"(<template name="paper"><use t="second_window"><use t="close_button"/>
                          <use t="button" name="Bt_Free" at="bottom"/></use></template>)",
                      R"(<template name="roll"><use t="scroll_window" height="400"><use t="close_button"/>
                          <use t="button" name="Bt_Free" at="bottom"/></use></template>)"})
    {
        s_heard.clear();
    }
    ~WindowsTest() override
    {
        CLayoutMgr::GetInstance().Release();
        CUIMgr::GetInstance().Release();
    }

    void Load(CUIBase& wnd)
    {
        EXPECT_TRUE(wnd.Create());
        EXPECT_TRUE(wnd.LoadWidget(CLayoutMgr::GetInstance().GetCanvasRoot(), wnd.GetWndID()));
    }
    std::string Heard() { return std::exchange(s_heard, {}); }

    CUIMgr& mgr = CUIMgr::GetInstance();
};

TEST_F(WindowsTest, AWindowHearsOfItsDataOnceAndClosesByItsButton)
{
    CPlainPaper paper;
    EXPECT_FALSE(mgr.ShowWnd(PAPER));
    Load(paper);
    EXPECT_FALSE(paper.IsVisable());
    EXPECT_TRUE(ShowWnd(sPaperData{7}));
    EXPECT_TRUE(ShowWnd(sPaperData{8}));
    EXPECT_EQ(Heard(), "show 7 ");
    Tap("Bt_Close");
    EXPECT_FALSE(paper.IsVisable());
    paper.Hide();
    EXPECT_EQ(Heard(), "hide 7 ");

    Load(paper); // again: the old widget goes
    EXPECT_EQ(Heard(), "free ");
    Seconds(1);
    EXPECT_EQ(paper.GetRootNode()->Parent()->ChildCount(), 1);
    mgr.ShowWnd(PAPER);
    Tap("Bt_Free");
    EXPECT_EQ(Heard(), "show 0 free ");
    EXPECT_FALSE(paper.Show());
}

TEST_F(WindowsTest, ARefusedWindowIsNeverOnTheScreen)
{
    CPlainPaper paper;
    Load(paper);
    EXPECT_FALSE(ShowWnd(sPaperData{13}));
    EXPECT_FALSE(paper.IsVisable());
    EXPECT_FALSE(mgr.HaveEscapeAction());
    EXPECT_TRUE(ShowWnd(sPaperData{14}));
    EXPECT_EQ(Heard(), "show 13 show 14 ");
    TapAt({5, 5}); // beside the sheet
    EXPECT_EQ(Heard(), "hide 14 ");
}

// What is told of its end may ask for it again at once.
TEST_F(WindowsTest, AWindowThatIsShownAgainWhileItHidesStays)
{
    struct CChain : CPlainPaper {
        void OnHideEnd(const sPaperData& data) override
        {
            if (data.nPage < 3)
                ShowWnd(sPaperData{data.nPage + 1});
            s_heard += fmt::format("after {} ", data.nPage);
        }
    } paper;
    Load(paper);
    ShowWnd(sPaperData{2});
    paper.Hide();
    EXPECT_TRUE(paper.IsVisable());
    paper.Hide();
    EXPECT_FALSE(paper.IsVisable());
    EXPECT_EQ(Heard(), "show 2 show 3 after 2 after 3 ");
}

TEST_F(WindowsTest, EscapeClosesTheWindowInFront)
{
    CClientGlobal::CreateClientGlobal();
    CPlainPaper paper, letter(LETTER);
    Load(paper);
    Load(letter);
    paper.Show();
    letter.Show(); // comes late, and stands behind it

    paper.bBlocksEscape = true;
    Press(Key::Escape);
    EXPECT_TRUE(paper.IsVisable());
    paper.bBlocksEscape = false;
    Press(Key::Escape);
    EXPECT_FALSE(paper.IsVisable());
    EXPECT_TRUE(letter.IsVisable());

    paper.Show();
    paper.Release();
    Press(Key::Escape); // finds out that it is gone
    EXPECT_TRUE(letter.IsVisable());
    Press(Key::Escape);
    EXPECT_FALSE(letter.IsVisable());
    EXPECT_FALSE(mgr.HaveEscapeAction());

    struct Platform : IPlatformLayer {
        PlatformValue Call(const sPlatformCall& call, const PlatformValue&) override
        {
            return s_heard = call.szMethod, true;
        }
    };
    CAndroidJni::SetLayer(std::make_unique<Platform>());
    Press(Key::Escape); // nothing left to close
    CAndroidJni::SetLayer(nullptr);
    EXPECT_EQ(Heard(), "RequestExit");

    letter.Show();
    letter.FreeWidget();
    EXPECT_TRUE(letter.LoadWidget(CLayoutMgr::GetInstance().GetCanvasRoot(), LETTER));
    EXPECT_FALSE(mgr.HaveEscapeAction());
    letter.Show();
    letter.Release();
    CPlainPaper next(LETTER);
    EXPECT_TRUE(next.Create());
    EXPECT_FALSE(mgr.HaveEscapeAction());
}

TEST_F(WindowsTest, TwoOfOneIdLeaveEachOtherAlone)
{
    CPlainPaper first;
    first.Create();
    {
        CPlainPaper second;
        second.Create();
        EXPECT_EQ(mgr.GetWnd(PAPER), &first);
        second.Release();
    }
    EXPECT_EQ(mgr.GetWnd(PAPER), &first);
    EXPECT_FALSE(CPlainPaper(CUIDefine::Null).Create());
    EXPECT_TRUE(m_log.Has("窗口名参数未初始化"));
}

TEST_F(WindowsTest, ASecondWindowEndsInItsPlaceHoweverQuicklyItComesAgain)
{
    CPaper<CUIBase_SecondWnd> paper;
    Load(paper);
    const engine::Rect& panel = *paper.GetNode("Widget_OpenEffect")->GetRect();
    const float fPlace = panel.AnchoredPosition().y;
    for (const float fSeconds : {0.1f, 0.0f, 1.0f}) {
        paper.Show();
        EXPECT_FLOAT_EQ(panel.AnchoredPosition().y, fPlace - 50);
        Seconds(fSeconds);
        paper.Hide();
    }
    EXPECT_FLOAT_EQ(panel.AnchoredPosition().y, fPlace);
}

// It is gone for everything but the eye. What was never seen leaves nothing.
TEST_F(WindowsTest, WhatWasHiddenFades)
{
    const auto Seen = [] {
        engine::Batch batch;
        engine::CollectFrame(batch);
        uint32_t nStrongest = 0;
        for (const auto& vertex : batch.Vertices())
            nStrongest = std::max(nStrongest, vertex.color >> 24);
        return nStrongest;
    };
    CPlainPaper paper;
    Load(paper);
    paper.Show();
    paper.Hide();
    EXPECT_EQ(Seen(), 0);
    paper.Show();
    Frames();
    EXPECT_EQ(Seen(), 255);
    paper.Hide();
    EXPECT_TRUE(engine::HitTest(engine::Screen::Size() / 2.0f).empty());
    EXPECT_EQ(Seen(), 255);
    Frames(4);
    EXPECT_GT(Seen(), 0);
    EXPECT_LT(Seen(), 200);
    Frames(5);
    EXPECT_EQ(Seen(), 0);
}

TEST_F(WindowsTest, SomeWindowsComeALittleLater)
{
    CPaper<CUIBase_Scroll> roll(PAPER, "roll");
    CPaper<CUIBase_FullScreenWndNextFrame> late(LETTER);
    Load(roll);
    Load(late);
    Frames();
    const std::pair<CUIBase&, int> cases[] = {{roll, 1}, {late, 2}};
    for (const auto& [wnd, nFrames] : cases) {
        wnd.Show();
        wnd.Hide();
        Frames(3);
        EXPECT_FALSE(wnd.IsVisable()); // and never comes
        wnd.Show();
        for (int i = 0; i < nFrames; ++i) {
            EXPECT_FALSE(wnd.IsVisable());
            Frames();
        }
        EXPECT_TRUE(wnd.IsVisable());
    }
    Seconds(1);
    EXPECT_FLOAT_EQ(roll.GetNode("Widget_OpenEffect")->GetRect()->Height(), 400);
    roll.Hide();
    roll.Show();
    roll.FreeWidget();
    Frames(3); // nothing comes of it
}

TEST_F(WindowsTest, TheWorldIsDrawnUnlessAWindowThatShowsCoversIt)
{
    engine::Camera& camera = engine::Object::Make("camera").Add<engine::Camera>();
    CPaper<CUIBase_FullScreenWnd> first, second(LETTER);
    Load(first);
    Load(second);
    first.Show();
    second.Show();
    EXPECT_EQ(camera.Far(), 0);
    first.Hide();
    EXPECT_EQ(camera.Far(), 0);
    second.FreeWidget();
    EXPECT_EQ(camera.Far(), 1000);
}

TEST_F(WindowsTest, LayoutsMakeTheirWindowsAndTakeTurns)
{
    CLayoutMgr& layouts = CLayoutMgr::GetInstance();
    ASSERT_TRUE(CClientGlobal::CreateClientGlobal()); // it opens the common one
    EXPECT_TRUE(layouts.Open<CMainLayout>());
    EXPECT_TRUE(layouts.Open<CGameLayout>());
    EXPECT_FALSE(layouts.GetLayout(CUIDefine::MainLayout)->IsVisable());
    EXPECT_TRUE(layouts.GetLayout(CUIDefine::CommonLayout)->IsVisable());
    Heard(); // the main menu needs the root, whose common layout has taken the first one's place

    // A game window that leaves the game in its own click.
    engine::Ref<CUIBase> wnd = mgr.GetWnd(IN_GAME);
    ASSERT_TRUE(wnd);
    mgr.ShowWnd(JUST_ABOVE);
    wnd->Show();
    EXPECT_LT(wnd->GetRootNode()->Get<engine::Canvas>()->Order(),
              mgr.GetWnd(COMMON)->GetRootNode()->Get<engine::Canvas>()->Order());
    Tap("GameLayout/paper/Bt_Close");
    EXPECT_FALSE(mgr.GetWnd(JUST_ABOVE)->IsVisable());
    EXPECT_EQ(Heard(), "show 0 show 0 hide 0 ");
    Tap("GameLayout/paper/Bt_Close");
    EXPECT_EQ(Heard(), "free free left ");
    EXPECT_FALSE(wnd);
    EXPECT_EQ(layouts.GetLayout(CUIDefine::GameLayout), nullptr);
    EXPECT_EQ(mgr.GetWnd(IN_GAME), nullptr);
    EXPECT_TRUE(layouts.GetLayout(CUIDefine::MainLayout)->Show());
}

TEST_F(WindowsTest, TheRootComesAgainWithTheCommonWindows)
{
    const std::string szBefore = engine::DumpWorld();
    for (int i = 0; i < 2; ++i) {
        ASSERT_NE(CClientGlobal::CreateClientGlobal(), nullptr);
        ASSERT_NE(mgr.GetWnd(COMMON), nullptr);
        EXPECT_TRUE(mgr.ShowWnd(COMMON));
        Seconds(1);
        CClientGlobal::CreateClientGlobal()->Release();
        EXPECT_EQ(mgr.GetWnd(COMMON), nullptr);
        EXPECT_EQ(CLayoutMgr::GetInstance().GetLayout(CUIDefine::CommonLayout), nullptr);
        EXPECT_FALSE(mgr.HaveEscapeAction());
        Seconds(1);
        EXPECT_EQ(engine::DumpWorld(), szBefore); // no object is left
    }
}

// Every window that there is, in its layout, with all the nodes that it asks for.
TEST_F(WindowsTest, EveryWindowLoads)
{
    CClientGlobal::CreateClientGlobal();
    CLayoutMgr::GetInstance().Open<CMainLayout>();
    CLayoutMgr::GetInstance().Open<CGameLayout>();
    for (const auto eLayout : {CUIDefine::MainLayout, CUIDefine::GameLayout, CUIDefine::CommonLayout}) {
        for (const sWndMaker& maker : sWndMaker::Of(eLayout)) {
            const CUIBase* pWnd = mgr.GetWnd(maker.eWnd);
            EXPECT_TRUE(pWnd && pWnd->GetRootNode()) << maker.szTemplateName;
        }
    }
    EXPECT_THAT(engine::World::Get().Missing(), testing::IsEmpty());
    EXPECT_FALSE(m_log.Has("there are two windows"));
}

} // namespace
