#include "support/menu_test.h"

#include "engine/ui/image.h"
#include "persistence/folder_claim.h"
#include "persistence/net/server_records.h"
#include "persistence/net/stream_util.h"
#include "shell/menu/setting_window.h"

namespace {

using Wnd = CUIDefine;

// A world that can be entered, or not, and tells how it was.
struct sWorld : IGameWorld {
    sWorld(std::vector<std::string>& list, bool bGood) : listTold(list), bCanEnter(bGood) {}

    bool OnActive(bool bReBuild, eGameDiffculty eDiffculty) override
    {
        listTold.push_back(fmt::format("{} {}", bReBuild ? "new" : "saved", int(eDiffculty)));
        return bCanEnter;
    }
    void OnShutDown() override { listTold.push_back("left"); }

    std::vector<std::string>& listTold;
    bool bCanEnter;
};

class MainMenu : public MenuTest {
protected:
    void LetWorldsBe(bool bGood)
    {
        CGameWorldSystem::SetMaker([=, this](int32_t) { return std::make_unique<sWorld>(m_told, bGood); });
    }
    // Until the loading window has done its work.
    void WaitForLoading()
    {
        ASSERT_TRUE(IsShown(Wnd::UI_Common_Loading));
        Seconds(LOADING);
        ASSERT_FALSE(IsShown(Wnd::UI_Common_Loading));
    }
    void ShowMenuAgain()
    {
        CLayoutMgr::GetInstance().Open<CMainLayout>();
        Seconds(1);
    }

    std::vector<std::string> m_told;
};

TEST_F(MainMenu, OffersWhatThePlayerLooksFor)
{
    EXPECT_TRUE(IsSeen("Bt_Start/Img_First"));
    EXPECT_FALSE(IsSeen("Bt_Continue/Img_First"));
    const auto* pRed = engine::FindShown("Bt_Start/Img_First")->Get<engine::Image>();
    engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Down, 0, {1100, 370}});
    Frames();
    EXPECT_LT(pRed->Tint().r, 1); // it looks pressed
    engine::input::Push(engine::input::FocusLost());
    Frames();
    EXPECT_FLOAT_EQ(engine::FindShown("Bt_Continue/Lb_Text")->Get<engine::Text>()->GetColor().a, 0.3f);
    Tap("Bt_Continue"); // there is nothing to continue
    EXPECT_FALSE(IsShown(Wnd::UI_Common_Loading));

    MakeSave();
    ShowMenuAgain();
    EXPECT_FALSE(IsSeen("Bt_Start/Img_First"));
    EXPECT_TRUE(IsSeen("Bt_Continue/Img_First"));
    EXPECT_EQ(TextOf("Bt_Continue/Lb_Intro"), "1d 01h 01m");
}

TEST_F(MainMenu, OffersTheFirstSaveAlsoWhileItIsWritten)
{
    // A busy machine takes its time.
    const auto usual = std::exchange(CDBServer::s_longestWait, std::chrono::minutes(1));
    CDBServer::Instance().SaveGameWorldDB(CDBServer::szDBName_GameWorld, nullptr, SampleWorld(3000), 0);
    CLayoutMgr::GetInstance().Open<CMainLayout>();
    EXPECT_TRUE(IsSeen("Bt_Continue/Img_First"));
    CDBServer::s_longestWait = usual;
}

TEST_F(MainMenu, OffersASaveThatHasComeMeanwhile)
{
    MakeSave();
    Tap("Bt_Start");
    ASSERT_TRUE(IsShown(Wnd::UI_Main_StartConfirm));
    Press(engine::input::Key::Escape);
    EXPECT_EQ(TextOf("Bt_Continue/Lb_Intro"), "1d 01h 01m");
    EXPECT_TRUE(IsSeen("Bt_Continue/Img_First"));

    std::filesystem::resize_file(CAccountUtil::GetDBPath() + CDBServer::szDBName_GameWorld, 9); // damaged
    ShowMenuAgain();
    EXPECT_EQ(TextOf("Bt_Continue/Lb_Intro"), "") << "nobody knows when it was";
}

TEST_F(MainMenu, SaysAtOnceThatTheGameRunsAlready)
{
    EXPECT_FALSE(IsShown(Wnd::UI_Common_TipsWnd));
    CClientGlobal::Instance()->Release();
    CDBServer::Instance().SetSettings({});
    const CFolderClaim otherGame(CAccountUtil::GetDBPath());
    OpenGame();
    for (int i = 0; i < 2; ++i) { // and whenever one would begin a new world there
        EXPECT_TRUE(IsShown(Wnd::UI_Common_TipsWnd));
        Tap("UI_Common_TipsWnd/Bt_No");
        Seconds(0.5f);
        EXPECT_FALSE(IsShown(Wnd::UI_Common_TipsWnd));
        Tap("Bt_Start");
    }
    EXPECT_FALSE(IsShown(Wnd::UI_Common_Loading));
}

TEST_F(MainMenu, TellsNoNewsToWhoIsOnTheWayIntoTheGame)
{
    LetWorldsBe(true);
    const auto hearNews = [] {
        Server::sNetwork_RequestBoard_Res news;
        news.bExist = true;
        Server::INetworkHandler& asker = *engine::Object::FindRoot("AppDelegate")->Get<AppDelegate>();
        asker.OnHttpRequestSucc(Server::eNetworkCommand::RequestBoard, CStreamUtil::StructToBytes(news), {});
    };
    hearNews();
    ASSERT_TRUE(IsShown(Wnd::UI_Common_Board));
    CUIMgr::GetInstance().HideWnd(Wnd::UI_Common_Board);
    Tap("Bt_Start");
    hearNews();
    EXPECT_FALSE(IsShown(Wnd::UI_Common_Board));
}

TEST_F(MainMenu, ComesBackWhenTheWorldCannotBeEntered)
{
    MakeSave();
    engine::preferences::SetFloat("MusicVolume", 0.25f);
    ShowMenuAgain();
    for (const bool bHasWorld : {false, true}) {
        if (bHasWorld)
            LetWorldsBe(false);
        Tap("Bt_Continue");
        WaitForLoading();
        EXPECT_EQ(CLayoutMgr::GetInstance().GetLayout(Wnd::GameLayout), nullptr);
        ASSERT_TRUE(IsShown(Wnd::UI_Main) && IsShown(Wnd::UI_Common_TipsWnd));
        Tap("UI_Common_TipsWnd/Bt_Yes");
        EXPECT_TRUE(HasSave());
    }
    EXPECT_EQ(m_told, (std::vector<std::string>{"saved 1", "left"}));

    Tap("Bt_Start");
    Seconds(11);
    Tap("UI_Main_StartConfirm/Bt_Confirm");
    WaitForLoading();
    EXPECT_TRUE(IsShown(Wnd::UI_Common_TipsWnd));
    EXPECT_TRUE(HasSave());
    EXPECT_EQ(engine::preferences::GetFloat("MusicVolume"), 0.25f);
}

TEST_F(MainMenu, ForgetsTheOldGameWhenTheNewOneStands)
{
    LetWorldsBe(true);
    MakeSave();
    engine::preferences::SetInt("OperateType", 2);
    engine::preferences::SetInt("LanguageType", 41);
    Tap("Bt_Start");
    ASSERT_TRUE(IsShown(Wnd::UI_Main_StartConfirm));
    EXPECT_EQ(TextOf("UI_Main_StartConfirm/Lb_Num"), "x30");
    Press(engine::input::Key::Escape);
    EXPECT_FALSE(IsShown(Wnd::UI_Main_StartConfirm));

    Tap("Bt_Start"); // the ten seconds begin anew
    Seconds(8.5f);
    EXPECT_EQ(TextOf("UI_Main_StartConfirm/Bt_Confirm"), "2");
    Tap("UI_Main_StartConfirm/Bt_Confirm");
    EXPECT_TRUE(IsShown(Wnd::UI_Main_StartConfirm));
    Seconds(2);
    EXPECT_EQ(TextOf("UI_Main_StartConfirm/Bt_Confirm"), "Start over");
    Tap("UI_Main_StartConfirm/Bt_Confirm");
    EXPECT_TRUE(HasSave());
    WaitForLoading();

    EXPECT_EQ(m_told, std::vector<std::string>{"new 1"});
    EXPECT_NE(CLayoutMgr::GetInstance().GetLayout(Wnd::GameLayout), nullptr);
    EXPECT_EQ(CLayoutMgr::GetInstance().GetLayout(Wnd::MainLayout), nullptr);
    EXPECT_FALSE(HasSave());
    EXPECT_FALSE(engine::preferences::Has("create_role"));
    EXPECT_EQ(int(CClientGlobal::CreateClientGlobal()->GetEntitySystem()->GetPlayer()->GetJoystickOperateType()), 0);
    EXPECT_EQ(engine::preferences::GetInt("LanguageType"), 41);
}

TEST_F(MainMenu, IsWhereTheGameLeadsBackTo)
{
    LetWorldsBe(true);
    Tap("Bt_Start");
    WaitForLoading();
    ASSERT_TRUE(ShowWnd(sSettingData{sSettingData::AboutUs}, Wnd::UI_Game_Setting));
    EXPECT_TRUE(IsSeen("Panel_AboutUs"));
    Tap("Bt_BaseSetting");
    EXPECT_FALSE(IsSeen("Panel_DBOption") || IsSeen("Panel_LanguageOption"));
    for (const char* answer : {"Bt_No", "Bt_Yes"}) {
        Tap("Bt_Main");
        Seconds(0.5f);
        Tap(fmt::format("UI_Common_TipsWnd/{}", answer));
    }
    WaitForLoading();
    EXPECT_EQ(m_told, (std::vector<std::string>{"new 1", "left"}));
    EXPECT_TRUE(IsShown(Wnd::UI_Main));
    EXPECT_EQ(CLayoutMgr::GetInstance().GetLayout(Wnd::GameLayout), nullptr);
}

TEST_F(MainMenu, LetsThePlayerSignOutWithoutAPlatformLayer)
{
    CAccountUtil::SetLoginToken("token");
    Tap("Bt_Option");
    Tap("Bt_Account");
    Tap("Bt_Logout");
    EXPECT_FALSE(IsShown(Wnd::UI_Common_TipsWnd)); // nothing would be lost
    Seconds(LOADING);
    EXPECT_EQ(engine::World::Get().SceneName(), "LoginScene");
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_EQ(CClientGlobal::Instance(), nullptr);
}

TEST_F(MainMenu, BeginsAsHardAsThePlayerWants)
{
    LetWorldsBe(true);
    ASSERT_TRUE(CUIMgr::GetInstance().ShowWnd(Wnd::UI_Main_DiffcultySelect));
    Seconds(0.5f);
    Tap("UI_Main_DiffcultySelect/Bt_Survival");
    ASSERT_TRUE(IsShown(Wnd::UI_Main_DiffcultyConfirm));
    EXPECT_EQ(TextOf("UI_Main_DifficultyConfirm/Lb_Title"), "Survival");
    Seconds(0.5f);
    Tap("UI_Main_DifficultyConfirm/Bt_Confirm");
    WaitForLoading();
    EXPECT_EQ(m_told, std::vector<std::string>{"new 2"});
}

// The save on the server goes first. While it can't, nothing does.
TEST_F(MainMenu, AsksTheServerBeforeItStartsOver)
{
    test::TestServer server;
    CAccountUtil::SetServerIP_Enter(server.EnterUrl());
    CAccountUtil::SetServerIP_DB(server.DBUrl());
    server.Change([](test::Account& account) {
        account.userId = USER;
        account.save = test::Bytes{1, 2, 3};
    });
    server.SetMood(test::Mood::Refuse);
    LetWorldsBe(true);
    MakeSave();
    for (const bool bRefused : {true, false}) {
        Tap("Bt_Start");
        Seconds(11);
        Tap("UI_Main_StartConfirm/Bt_Confirm");
        EXPECT_TRUE(CUIMgr::GetInstance().IsEscapeBlocked());
        ASSERT_TRUE(test::RunPostedUntil([] { return !IsShown(Wnd::UI_Main_StartConfirm); }));
        EXPECT_EQ(IsShown(Wnd::UI_Common_TipsWnd), bRefused);
        EXPECT_EQ(IsShown(Wnd::UI_Common_Loading), !bRefused);
        if (bRefused) {
            Seconds(0.5f);
            Tap("UI_Common_TipsWnd/Bt_Yes");
            server.SetMood(test::Mood::Honest);
        }
    }
    EXPECT_FALSE(server.Get().save);
    EXPECT_EQ(server.Faults(), std::vector<std::string>());
}

} // namespace
