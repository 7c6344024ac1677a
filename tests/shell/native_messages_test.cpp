#include "core/client_global.h"
#include "core/event/listen.h"
#include "core/platform/platform_util.h"
#include "engine/app/app.h"
#include "engine/app/preferences.h"
#include "engine/object/message.h"
#include "engine/object/register.h"
#include "engine/ui/text.h"
#include "entity/game_world_system.h"
#include "shell/desktop_layer.h"
#include "shell/login_scene_access.h"
#include "shell/send_message_helper.h"
#include "shell/wren_sdk_callback.h"
#include "support/window_test.h"

namespace {

struct EventLog : engine::Tracked {
    std::string heard;
    void OnReward(const eMSG::sGame_AD_Reward& reward) { heard += reward.szADFlag + "=" + reward.param + " "; }
    void OnBind() { heard += "bound "; }
    void OnChange(const eMSG::sAccount_BindWithChangeToken& bind) { heard += bind.szToken + " "; }
};

struct NativeMessages : WindowTest {
    NativeMessages()
    {
        engine::preferences::Open("");
        CAccountUtil::ForgetLogin();
        CSendMessageHelper::Instance()->Create();
        WrenSDKCallbackForTolv::DoInstance();
        CAndroidJni::SetLayer(
            std::make_unique<CDesktopLayer>(sStartupProfile{.szLoginName = "Ann", .szToken = "secret"}));
        scene = Make(R"(<template name='Canvas'><o><o name='Panel_Login'>
                          <CLoginScene_Login Panel_LoginButton='Button' Panel_Start='Start'/>
                          <o name='Button' active='no'/><o name='Start' active='no'/></o></o></template>)");
        scene->Find("Button")->SetActive(false);
    }
    ~NativeMessages() override { CAndroidJni::SetLayer(nullptr); }

    // What the login panel shows: the way to sign in, or the way on.
    std::string Shown() const
    {
        return std::string(scene->Find("Button")->IsActive() ? "login" : "") +
               (scene->Find("Start")->IsActive() ? "start" : "");
    }

    engine::Ref<engine::Object> scene;
};

TEST_F(NativeMessages, ADesktopLogsInAndOut)
{
    CPlatformUtil::RequestSDKLogin(false);
    EXPECT_EQ(Shown(), "") << "an answer inside the call";
    Frames();
    EXPECT_EQ(Shown(), "start");
    EXPECT_EQ(CAccountUtil::GetLoginToken(), "secret");
    EXPECT_EQ(CAccountUtil::GetLoginName(), "Ann");
    EXPECT_TRUE(m_log.Has("af_complete_registration"));

    engine::SendMessage("CSendMessageHelper", "OnSDKLogoutCallback");
    Frames();
    EXPECT_EQ(Shown(), "login");
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_EQ(CAccountUtil::GetLoginName(), "");
    EXPECT_FALSE(m_log.Has("secret"));
}

TEST_F(NativeMessages, ADeviceKeepsItsIdWhenThePreferencesAreLost)
{
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("native_test_{}", getpid());
    engine::outside::OpenDataFolder(folder);
    const std::string device = CPlatformUtil::GetIMEI();
    engine::preferences::SetInt("any", 1);
    std::filesystem::resize_file(folder / "preferences.json", 3);
    engine::outside::OpenDataFolder(folder);
    EXPECT_FALSE(engine::preferences::Has("any"));
    EXPECT_EQ(CPlatformUtil::GetIMEI(), device);
    engine::outside::OpenDataFolder(folder / "another installation");
    EXPECT_NE(CPlatformUtil::GetIMEI(), device);
    engine::preferences::Open("");
    std::filesystem::remove_all(folder);
}

TEST_F(NativeMessages, BadLoginsChangeNothing)
{
    for (const char* text : {"", "{", "[]", R"({"name": "x", "token": "secret"})",
                             R"({"name": "x", "type": "t", "login_type": [], "token": "secret"})"})
        engine::SendMessage("WrenSDKCallbackForTolv", "onLoginSuccess", text);
    engine::SendMessage("CSendMessageHelper", "OnSDKLoginCallback", "");
    Frames();
    EXPECT_EQ(Shown(), "");
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_FALSE(m_log.Has("secret"));

    engine::SendMessage("WrenSDKCallbackForTolv", "onLoginCancel");
    Frames();
    EXPECT_EQ(Shown(), "login");
}

TEST_F(NativeMessages, ALoginMayHaveNumbersAndNoName)
{
    engine::SendMessage("WrenSDKCallbackForTolv", "onLoginSuccess",
                        R"({"name": null, "type": 1, "login_type": 3, "token": 5000000001})");
    Frames();
    EXPECT_EQ(Shown(), "start");
    EXPECT_EQ(CAccountUtil::GetLoginName(), "");
    EXPECT_EQ(CAccountUtil::GetLoginType(), "3");
    EXPECT_EQ(CAccountUtil::GetLoginToken(), "5000000001");
}

TEST_F(NativeMessages, BecomeEventsOfTheGame)
{
    EventLog log;
    CClientGlobal::CreateClientGlobal();
    On<eMSG::Game_AD_Reward>(log, &EventLog::OnReward);
    On<eMSG::Account_Bind_Succ>(log, &EventLog::OnBind);
    On<eMSG::Account_BindWithChangeToken>(log, &EventLog::OnChange);
    engine::SendMessage("CSendMessageHelper", "OnADReward", "ad_hp+1000000+more");
    engine::SendMessage("CSendMessageHelper", "OnADReward", "ad_hp");
    engine::SendMessage("CSendMessageHelper", "OnSDKBindAccountCallback");
    engine::SendMessage("CSendMessageHelper", "OnSDKBindAccountOverride", "token");
    Frames();
    EXPECT_EQ(log.heard, "ad_hp=1000000 bound token ");
}

TEST_F(NativeMessages, MayBeAnsweredLater)
{
    bool answered = false;
    auto* receiver = engine::Object::FindRoot("WrenSDKCallbackForTolv")->Get<WrenSDKCallbackForTolv>();
    receiver->DoDelayMethod({*receiver, [&answered] { answered = true; }}, 1);
    Frames(55);
    EXPECT_FALSE(answered);
    Frames(10);
    EXPECT_TRUE(answered);
}

TEST_F(NativeMessages, ShowTipsAndAskBeforeQuitting)
{
    CClientGlobal::CreateClientGlobal();
    CUIBase* tips = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_TipsWnd);
    for (const char* text : {"", "1+19", "3+19+26", "-1+19+26", "1+x+26"})
        engine::SendMessage("CSendMessageHelper", "ShowWndTips", text);
    Frames();
    EXPECT_FALSE(tips->IsVisable());
    engine::SendMessage("CSendMessageHelper", "ShowWndTips", "1+19+26");
    Frames();
    EXPECT_EQ(tips->GetNode<engine::Text>("Lb_Content")->GetText(), CLanguageMgr::Instance().GetString(26));
    Tap("Bt_Yes");

    CPlatformUtil::RequestExit();
    Frames();
    EXPECT_EQ(tips->GetNode<engine::Text>("Lb_Content")->GetText(), CLanguageMgr::Instance().GetString(9));
    EXPECT_FALSE(engine::App::IsQuitting());
    Tap("Bt_Yes");
    EXPECT_TRUE(engine::App::IsQuitting());
}

TEST_F(NativeMessages, ALogoutInTheGameLeadsBackToTheLogin)
{
    struct sWorld : IGameWorld {
        bool OnActive(bool, eGameDiffculty) override { return true; }
        void OnShutDown() override { engine::log::Info("the world has ended"); }
    };
    CGameWorldSystem::SetMaker([](int32_t) { return std::make_unique<sWorld>(); });
    ASSERT_TRUE(CClientGlobal::CreateClientGlobal()->GetGameWorldSystem()->LaunchGameWorld(1, true, {}));
    CGameWorldSystem::SetMaker({});
    CUIBase* tips = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_TipsWnd);
    CPlatformUtil::RequestExit();
    Frames();
    EXPECT_EQ(tips->GetNode<engine::Text>("Lb_Content")->GetText(), ::TextOf(26, TextOf(113)));

    CAccountUtil::SetLoginToken("secret");
    CPlatformUtil::RequestSDKLogout();
    Frames();
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_TRUE(CClientGlobal::Instance()) << "the screen isn't covered yet";
    Seconds(4);
    EXPECT_TRUE(m_log.Has("the world has ended"));
    EXPECT_FALSE(CClientGlobal::Instance());
    EXPECT_TRUE(LoginScene::IsActive()) << "it waits for no answer";
}

} // namespace
