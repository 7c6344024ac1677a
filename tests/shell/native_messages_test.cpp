#include "core/client_global.h"
#include "core/platform/platform_util.h"
#include "engine/app/app.h"
#include "engine/app/preferences.h"
#include "engine/object/message.h"
#include "engine/object/register.h"
#include "engine/ui/text.h"
#include "shell/desktop_layer.h"
#include "shell/login_scene_access.h"
#include "shell/send_message_helper.h"
#include "shell/wren_sdk_callback.h"
#include "support/window_test.h"

// Stands in for the login scene's panel of that name, and writes down what it is told.
class CLoginScene_Login : public engine::Component {
public:
    void OnEnabled() override { heard += "ready "; }
    void OnLoginCallback() { heard += "login "; }
    void OnLogoutCallback() { heard += "logout "; }

    std::string heard;

private:
    friend void Register(engine::ClassOf<CLoginScene_Login>& c)
    {
        c.Operation("OnLoginCallback", &CLoginScene_Login::OnLoginCallback);
        c.Operation("OnLogoutCallback", &CLoginScene_Login::OnLogoutCallback);
    }
};
static const engine::Registered<CLoginScene_Login> s_registered;

namespace {

struct EventLog : BaseCore::IEventExecuteSink {
    std::string heard;
    void OnExecute(eMSG::EVENT eEvent, int32_t, const BaseCore::CEventData& data) override
    {
        heard += std::to_string(eEvent) + " ";
        if (const auto* reward = data.As<eMSG::sGame_AD_Reward>())
            heard += reward->szADFlag + "=" + reward->param + " ";
        if (const auto* bind = data.As<eMSG::sAccount_BindWithChangeToken>())
            heard += bind->szToken + " ";
    }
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
        panel = &engine::Object::Make("Panel_Login", &engine::Object::Make("Canvas")).Add<CLoginScene_Login>();
        panel->heard.clear();
    }
    ~NativeMessages() override { CAndroidJni::SetLayer(nullptr); }

    engine::Ref<CLoginScene_Login> panel;
};

TEST_F(NativeMessages, ADesktopLogsInAndOut)
{
    CPlatformUtil::RequestSDKLogin(false);
    EXPECT_EQ(panel->heard, "") << "an answer inside the call";
    Frames();
    EXPECT_EQ(panel->heard, "login ");
    EXPECT_EQ(CAccountUtil::GetLoginToken(), "secret");
    EXPECT_EQ(CAccountUtil::GetLoginName(), "Ann");
    EXPECT_TRUE(m_log.Has("af_complete_registration"));

    engine::SendMessage("CSendMessageHelper", "OnSDKLogoutCallback");
    Frames();
    EXPECT_EQ(panel->heard, "login logout ");
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_EQ(CAccountUtil::GetLoginName(), "");
    EXPECT_FALSE(m_log.Has("secret"));
}

TEST_F(NativeMessages, BadLoginsChangeNothing)
{
    for (const char* text : {"", "{", "[]", R"({"name": "x", "token": "secret"})",
                             R"({"name": "x", "type": "t", "login_type": 3, "token": "secret"})"})
        engine::SendMessage("WrenSDKCallbackForTolv", "onLoginSuccess", text);
    engine::SendMessage("CSendMessageHelper", "OnSDKLoginCallback", "");
    Frames();
    EXPECT_EQ(panel->heard, "");
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_FALSE(m_log.Has("secret"));

    engine::SendMessage("WrenSDKCallbackForTolv", "onLoginCancel");
    Frames();
    EXPECT_EQ(panel->heard, "ready ");
}

TEST_F(NativeMessages, BecomeEventsOfTheGame)
{
    EventLog log;
    auto& events = CClientGlobal::Instance()->GetEventSystem();
    for (const auto event : {eMSG::Game_AD_Reward, eMSG::Account_Bind_Succ, eMSG::Account_BindWithChangeToken})
        events.SubExecoute(&log, event, 0);
    engine::SendMessage("CSendMessageHelper", "OnADReward", "ad_hp+1000000+more");
    engine::SendMessage("CSendMessageHelper", "OnADReward", "ad_hp");
    engine::SendMessage("CSendMessageHelper", "OnSDKBindAccountCallback");
    engine::SendMessage("CSendMessageHelper", "OnSDKBindAccountOverride", "token");
    Frames();
    EXPECT_EQ(log.heard, "72 ad_hp=1000000 76 77 token ");
}

TEST_F(NativeMessages, ShowTipsAndAskBeforeQuitting)
{
    CClientGlobal::Instance();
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
    CClientGlobal::Instance();
    CAccountUtil::SetLoginToken("secret");
    CPlatformUtil::RequestSDKLogout();
    Frames();
    EXPECT_FALSE(CAccountUtil::IsSDKLogined());
    EXPECT_TRUE(CClientGlobal::Current()) << "the screen isn't covered yet";
    Seconds(3);
    EXPECT_FALSE(CClientGlobal::Current());
    EXPECT_TRUE(LoginScene::IsActive());
}

} // namespace
