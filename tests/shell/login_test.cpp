#include "core/files/path_util.h"
#include "core/platform/platform_util.h"
#include "core/platform/real_time_util.h"
#include "data/save_records.h"
#include "engine/app/app.h"
#include "engine/audio/mixer.h"
#include "engine/object/message.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "entity/player.h"
#include "persistence/db_server.h"
#include "persistence/net/file_util.h"
#include "persistence/net/zip_util.h"
#include "shell/desktop_layer.h"
#include "shell/enter_account.h"
#include "support/sample_world.h"
#include "support/test_server.h"
#include "support/window_test.h"

namespace {

namespace fs = std::filesystem;
using Command = Server::eNetworkCommand;
using test::Mood;

// A player in front of the splash.
struct Login : WindowTest {
    Login()
    {
        engine::outside::OpenDataFolder(data);
        CAccountUtil::ForgetLogin();
        CAccountUtil::SetPlayerDBData(nullptr);
    }
    ~Login() override
    {
        EXPECT_EQ(engine::World::Get().Missing(), std::vector<std::string>());
        if (CClientGlobal* global = CClientGlobal::Instance())
            global->Release();
        CAndroidJni::SetLayer(nullptr);
        for (auto* set : {&CAccountUtil::SetServerIP_Enter, &CAccountUtil::SetServerIP_Login,
                          &CAccountUtil::SetServerIP_Game, &CAccountUtil::SetServerIP_DB})
            set("");
        fs::remove_all(data);
    }

    void Begin(const std::string& enterUrl)
    {
        CAndroidJni::SetLayer(std::make_unique<CDesktopLayer>(
            sStartupProfile{.szServerIP_Enter = enterUrl, .nChannel = 3, .szLoginType = "Guest", .szToken = "token"}));
        engine::World::Get().LoadScene("SplashScene");
        EXPECT_TRUE(ComesUp("Panel_LoginButton"));
    }
    bool ComesUp(std::string_view path)
    {
        return Until([path] { return IsSeen(path); });
    }
    static bool IsInGame() { return engine::World::Get().SceneName() == "GameScene"; }
    static int32_t Diamonds() { return CClientGlobal::Instance()->GetEntitySystem()->GetPlayer()->GetDiamondNum(); }

    const fs::path data = fs::temp_directory_path() / fmt::format("login_test_{}", getpid());
};

TEST_F(Login, LeadsIntoTheGameWithoutServers)
{
    engine::Mixer::Get().ForgetPlayed();
    Begin("");
    Tap("Panel_LoginButton");
    ASSERT_TRUE(ComesUp("Panel_StartButton"));
    EXPECT_EQ(std::ranges::count(engine::Mixer::Get().Played(), "music_menu.mp3", &engine::PlayedSound::sound), 1);
    EXPECT_FALSE(IsSeen("Panel_LoginButton"));
    EXPECT_FALSE(IsSeen("Panel_UserCenter"));
    Tap("Panel_StartButton");
    ASSERT_TRUE(Until(&IsInGame));
    ASSERT_TRUE(ComesUp("Bt_Start"));
    EXPECT_EQ(Diamonds(), 100);
}

TEST_F(Login, GoesOnWhenThePlatformHasLoggedInDuringTheSplash)
{
    engine::World::Get().LoadScene("SplashScene");
    Seconds(1);
    engine::SendMessage("WrenSDKCallbackForTolv", "onLoginSuccess",
                        R"({"name": "", "type": "t", "login_type": "t", "token": "token"})");
    EXPECT_TRUE(ComesUp("Panel_StartButton"));
    EXPECT_FALSE(IsSeen("Panel_LoginButton"));
}

TEST_F(Login, SpeaksThePlayersLanguage)
{
    CLanguageMgr::isOnlyEnglish = false;
    Begin("");
    Tap("Panel_LoginButton");
    ComesUp("Panel_StartButton");
    const std::string guest = TextOf("Panel_AccountTips");
    Tap("Panel_Language");
    Tap("Bt_CN");
    Seconds(0.3f);
    EXPECT_EQ(TextOf("Panel_StartButton"), "开始");
    EXPECT_NE(TextOf("Panel_AccountTips"), guest);
    Tap("Bt_EN");
    Seconds(0.3f);
    EXPECT_EQ(TextOf("Panel_AccountTips"), guest);

    Press(engine::input::Key::Escape);
    EXPECT_FALSE(IsSeen("Panel_LanguageSelect"));
    CLanguageMgr::isOnlyEnglish = true;
    Tap("Panel_Language");
    EXPECT_TRUE(IsSeen("Bt_EN"));
    EXPECT_FALSE(IsSeen("Bt_CN"));
}

TEST_F(Login, SaysThatTheGamesFilesCantBeRead)
{
    engine::World::Get().LoadScene("LoginScene");
    Frames(2);
    CAssetMgr* assets = CAssetMgr::Instance();
    assets->GetAssetBundleLoader(assets->GetABNameByResName("en.xml")).UnLoadAssetBundle(false);
    CPathUtil::SetAssetBundlePath("nowhere");
    CLanguageMgr::Instance().LoadLanguageDic();
    ASSERT_TRUE(ComesUp("Panel_StartError"));
    EXPECT_NE(TextOf("Panel_StartError/Lb_Text"), "");
    EXPECT_FALSE(IsSeen("Panel_LoginButton"));
}

struct LoginWithServers : Login {
    void SignIn()
    {
        Begin(server.EnterUrl());
        Tap("Panel_LoginButton");
        ASSERT_TRUE(ComesUp("Panel_StartButton"));
    }
    // The player has this save in the cloud, and none here.
    void MakeCloudSave(int32_t usedDiamonds)
    {
        EnterAccount(server.Get().userId);
        auto world = SampleWorld(1);
        world->pDBDirector->PropTable["DirectorField_UseDiamond"] = usedDiamonds;
        CDBServer& saves = CDBServer::Instance();
        saves.SaveGameWorldDB(CDBServer::szDBName_GameWorld, nullptr, std::move(world), 0);
        ASSERT_TRUE(test::RunPostedUntil([&] { return !saves.IsDBLocked(); }));
        const std::string archive = data / "cloud.zip";
        CZipUtil::Zip({Save()}, archive, Server::CNetWorkDefine::szPassword_ZIP);
        server.Change([&](test::Account& account) { account.save = CFileUtil::File2Bytes(archive); });
        ASSERT_TRUE(saves.DeleteDB(CDBServer::szDBName_GameWorld));
    }
    static std::string Save() { return CAccountUtil::GetDBPath() + CDBServer::szDBName_GameWorld; }

    test::TestServer server;
};

TEST_F(LoginWithServers, AsksEachForItsPartOfTheAccount)
{
    MakeCloudSave(10);
    server.Change([](test::Account& account) {
        account.isTester = true;
        account.loginTicks = 86400 * 10'000'000ull;
    });
    SignIn();
    Tap("Panel_StartButton");
    ASSERT_TRUE(Until(&IsInGame));
    ASSERT_TRUE(ComesUp("UI_Common_Board"));
    const std::vector<Command> road = {Command::RequestDataAfterLaunch, Command::Login_v2, Command::RequestPlayerData,
                                       Command::RequestDownLoadDB, Command::RequestBoard};
    EXPECT_EQ(server.Heard(), road);
    EXPECT_EQ(server.Faults(), std::vector<std::string>());
    EXPECT_EQ(CAccountUtil::user_id(), 1024);
    EXPECT_TRUE(CAccountUtil::GetIsTester());
    EXPECT_TRUE(CAccountUtil::GetSwitchState(1));
    EXPECT_FALSE(CAccountUtil::GetSwitchState(2));
    EXPECT_NEAR(CRealTimeUtil::Instance().GetSecondFromStartTime(Server::CNetWorkDefine::timeStart), 86400, 60);
    EXPECT_EQ(Diamonds(), 20) << "those of the account, less what the downloaded save has spent";
}

TEST_F(LoginWithServers, TakesNoForAnAnswer)
{
    MakeCloudSave(0);
    server.Change([&](test::Account& account) { account.errorText = "<CR>Closed<CEND><R>until nine"; });
    const std::string refused = "<color=#880000>Closed</color>\nuntil nine", damaged = TextOf(27);
    const std::string noAnswer = TextOf(30), noSense = TextOf(31);
    struct {
        Mood mood;
        std::string signedAnswer, save; // what the player reads
    } const cases[] = {
        {Mood::Refuse, refused, refused},   {Mood::Lie, "", damaged},           {Mood::CutShort, "", damaged},
        {Mood::HangUp, noAnswer, noAnswer}, {Mood::Noise, "", damaged},         {Mood::Flood, noAnswer, noAnswer},
        {Mood::Fail, noSense, noSense},     {Mood::Silent, noAnswer, noAnswer},
    };
    SignIn();
    for (const Command command : {Command::Login_v2, Command::RequestPlayerData, Command::RequestDownLoadDB}) {
        for (const auto& [mood, signedAnswer, save] : cases) {
            SCOPED_TRACE(fmt::format("command {}, mood {}", int(command), int(mood)));
            server.SetMood(Mood::Honest);
            server.SetMood(mood, command);
            Tap("Panel_StartButton");
            ASSERT_TRUE(ComesUp("Panel_StartError"));
            const auto* said = engine::FindShown("Panel_StartError/Lb_Text")->Get<engine::Text>();
            EXPECT_EQ(said->GetText(), command == Command::RequestDownLoadDB ? save : signedAnswer);
            EXPECT_EQ(said->PreferredWidth() > 0, !said->GetText().empty());
            EXPECT_FALSE(fs::exists(Save()));
            EXPECT_EQ(CAccountUtil::GetServerIP_Game().empty(), command == Command::Login_v2);
            Press(engine::input::Key::Escape);
            ASSERT_TRUE(IsSeen("Panel_StartButton"));
        }
    }
    server.SetMood(Mood::Honest);
    server.Change([](test::Account& account) { account.boughtCount = 0x40000001; }); // ids of four bytes
    Tap("Panel_StartButton");
    ASSERT_TRUE(ComesUp("Panel_StartError"));
    Press(engine::input::Key::Escape);

    server.Change([](test::Account& account) { account.boughtCount.reset(); });
    Tap("Panel_StartButton");
    ASSERT_TRUE(Until(&IsInGame));
    EXPECT_TRUE(fs::exists(Save()));
}

TEST_F(LoginWithServers, GoesOnWithoutACloudSaveThatDoesntOpen)
{
    EnterAccount(server.Get().userId);
    const std::string archive = data / "cloud.zip";
    CFileUtil::Bytes2File(Save(), test::Bytes(1000, 'x'));
    CZipUtil::Zip({Save()}, archive, Server::CNetWorkDefine::szPassword_ZIP);
    fs::remove(Save());
    const auto foreign = CFileUtil::File2Bytes(archive);
    server.Change([&](test::Account& account) { account.save = foreign; });

    SignIn();
    Tap("Panel_StartButton");
    ASSERT_TRUE(ComesUp("Panel_StartError"));
    EXPECT_EQ(TextOf("Panel_StartError/Lb_Text"), TextOf(28));
    Press(engine::input::Key::Escape);
    Tap("Panel_StartButton");
    ASSERT_TRUE(Until(&IsInGame));
    EXPECT_FALSE(fs::exists(Save()));
    EXPECT_EQ(server.Get().save, foreign);
    const auto kept = CAccountUtil::GetDBPath() + "cloud_" + CFileUtil::GetMD5HashFromBytes(foreign) + ".zip";
    EXPECT_EQ(CFileUtil::File2Bytes(kept), foreign);
}

TEST_F(LoginWithServers, BelievesThatThereIsNoSaveWhateverElseTheAnswerHolds)
{
    server.SetMood(Mood::Lie, Command::RequestDownLoadDB);
    SignIn();
    Tap("Panel_StartButton");
    EXPECT_TRUE(Until(&IsInGame));
}

TEST_F(LoginWithServers, MovesTheAccountOnlyWhenThePlayerWants)
{
    server.Change([](test::Account& account) { account.device = "another"; });
    SignIn();
    Tap("Panel_StartButton");
    ASSERT_TRUE(ComesUp("Panel_ChangeDevice"));
    EXPECT_EQ(TextOf("Panel_ChangeDevice/Lb_Text"), "Move your account<R>to this device?") << "as the server wrote it";
    Press(engine::input::Key::Escape);
    EXPECT_TRUE(IsSeen("Panel_StartButton"));

    Tap("Panel_StartButton");
    ASSERT_TRUE(ComesUp("Panel_ChangeDevice"));
    Tap("Panel_ChangeDevice/Bt_Confirm");
    ASSERT_TRUE(Until(&IsInGame));
    const auto heard = server.Heard();
    EXPECT_EQ(std::count(heard.begin(), heard.end(), Command::Login_v2), 3);
}

TEST_F(LoginWithServers, EndsTheRoadWithTheLogin)
{
    SignIn();
    for (const auto& [command, panel] : {std::pair(Command::Login_v2, "Panel_StartLogin"),
                                         std::pair(Command::RequestPlayerData, "Panel_StartRequestPlayerData"),
                                         std::pair(Command::RequestDownLoadDB, "Panel_RequestDownloadDB")}) {
        server.SetMood(Mood::Honest);
        server.SetMood(Mood::Silent, command);
        Tap("Panel_StartButton");
        ASSERT_TRUE(ComesUp(panel));
        CPlatformUtil::RequestSDKLogout();
        Frames();
        EXPECT_TRUE(IsSeen("Panel_LoginButton"));
        EXPECT_FALSE(IsSeen("Panel_Start"));
        const auto timeOut = std::chrono::steady_clock::now() + std::chrono::milliseconds(600);
        Until([timeOut] { return std::chrono::steady_clock::now() > timeOut; });
        EXPECT_FALSE(IsSeen("Panel_StartError")) << "an answer to a road that was left";
        Tap("Panel_LoginButton");
        ASSERT_TRUE(ComesUp("Panel_StartButton"));
    }

    // Another login while the curtain falls.
    server.SetMood(Mood::Honest);
    Tap("Panel_StartButton");
    ASSERT_TRUE(ComesUp("Panel_EndMubu"));
    engine::SendMessage("CSendMessageHelper", "OnSDKLoginCallback", "token");
    Seconds(3);
    EXPECT_FALSE(IsInGame());
    Tap("Panel_StartButton");
    EXPECT_TRUE(Until(&IsInGame));
}

} // namespace
