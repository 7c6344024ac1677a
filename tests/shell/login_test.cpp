#include "core/platform/account_util.h"
#include "core/platform/real_time_util.h"
#include "data/save_records.h"
#include "engine/app/app.h"
#include "engine/object/message.h"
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
        if (CClientGlobal* global = CClientGlobal::Current())
            global->Release();
        CAndroidJni::SetLayer(nullptr);
        for (auto* set : {&CAccountUtil::SetServerIP_Enter, &CAccountUtil::SetServerIP_Login, &CAccountUtil::SetServerIP_Game,
                          &CAccountUtil::SetServerIP_DB})
            set("");
        fs::remove_all(data);
    }

    void Begin(const std::string& enterUrl, std::string_view scene = "SplashScene")
    {
        CAndroidJni::SetLayer(std::make_unique<CDesktopLayer>(
            sStartupProfile{.szServerIP_Enter = enterUrl, .nChannel = 3, .szLoginType = "Guest", .szToken = "token"}));
        engine::World::Get().LoadScene(scene);
        EXPECT_TRUE(Until("Panel_LoginButton"));
    }
    static bool IsSeen(std::string_view path)
    {
        const engine::Object* object = engine::FindShown(path);
        return object && object->IsActiveInTree();
    }
    static std::string Text(std::string_view path)
    {
        return engine::FindShown(path)->GetBelow<engine::Text>()->GetText();
    }
    // Frames go by until it holds; the answers come over real sockets.
    bool Until(const std::function<bool()>& condition)
    {
        return test::RunPostedUntil([&] {
            Frames();
            return condition();
        });
    }
    bool Until(std::string_view seen)
    {
        return Until([seen] { return IsSeen(seen); });
    }
    static bool IsInGame() { return engine::World::Get().SceneName() == "GameScene"; }
    static int32_t Diamonds() { return CClientGlobal::Current()->GetEntitySystem()->GetPlayer()->GetDiamondNum(); }

    const fs::path data = fs::temp_directory_path() / fmt::format("login_test_{}", getpid());
};

TEST_F(Login, LeadsIntoTheGameWithoutServers)
{
    Begin("");
    Tap("Panel_LoginButton");
    ASSERT_TRUE(Until("Panel_StartButton"));
    EXPECT_FALSE(IsSeen("Panel_LoginButton"));
    EXPECT_FALSE(IsSeen("Panel_UserCenter"));
    Tap("Panel_StartButton");
    ASSERT_TRUE(Until(&IsInGame));
    ASSERT_TRUE(Until("Bt_Start"));
    EXPECT_EQ(Diamonds(), 100);
}

} // namespace
