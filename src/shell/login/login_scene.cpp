#include "shell/login/login_scene.h"

#include "core/files/asset_mgr.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "engine/app/guard.h"
#include "engine/app/input.h"
#include "engine/object/register.h"
#include "engine/object/world.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/button.h"
#include "shell/login/message_panels.h"
#include "shell/login/request_panels.h"
#include "shell/login/texts.h"
#include "shell/login_scene_access.h"
#include "shell/nodes.h"
#include "shell/send_message_helper.h"
#include "shell/wren_sdk_callback.h"

namespace {

constexpr float SPLASH_SECONDS = 3.5f;

// Shown when there are no texts to look it up in.
constexpr const char* NO_TEXTS = "The game's files can't be read. Please install it again.\n"
                                 "游戏文件无法读取，请重新安装。";

// Nobody collects crash reports here: what goes wrong is in the log.
void InitCrashReport()
{
    if (const std::string szAppID = CPlatformUtil::GetCrashReportAppID(); !szAppID.empty())
        engine::log::Info("crash reports of application {} stay in this log", szAppID);
}

} // namespace

void CSplashScene::OnStart()
{
    engine::World::Get().LoadScene(LoginScene::Name);
}

void CStartScene::OnCreated()
{
    engine::World::Get().LoadScene(LoginScene::Name);
}

void CLoginScene::OnCreated()
{
    engine::Guard("the start of the login scene", [] {
        InitCrashReport();
        CSendMessageHelper::Instance()->Create();
        WrenSDKCallbackForTolv::DoInstance();
        CAssetMgr::Instance()->Create();
        CLanguageMgr::Instance().Create();
    });
    MakeButtonsHeard();
    CallLater("Launch", SPLASH_SECONDS);
}

void CLoginScene::MakeButtonsHeard()
{
    for (engine::Button* pButton : GetObject().GetAllBelow<engine::Button>()) {
        pButton->clicked.Add(*this, [this] {
            if (pClickSound)
                pClickSound->Play();
        });
    }
}

void CLoginScene::Launch()
{
    CAccountUtil::SetChannel(CPlatformUtil::GetChannel());
    CAccountUtil::SetServerVersion(CPlatformUtil::GetServerVersion());
    CAccountUtil::SetServerIP_Enter(CPlatformUtil::GetServerIP_Enter());
    CAccountUtil::SetServerIP_Login(CPlatformUtil::GetServerIP_Enter());
    if (!TextOf(eLoginText::CouldNotStart).empty())
        ShowFirstPanel();
    else if (pLoginScene_Panel_StartError)
        pLoginScene_Panel_StartError->Show("", NO_TEXTS);
}

void CLoginScene::ShowFirstPanel()
{
    const bool bHasSwitches = CLoginScene_Panel_RequestDataAfterLaunch::IsForThisPlatform();
    Nodes::Show(bHasSwitches ? Panel_RequestDataAfterLaunch : Panel_Login, true);
}

void CLoginScene::ShowPanel_ExitGame()
{
    Nodes::Show(Panel_ExitGame, true);
}

void CLoginScene::OnFrame()
{
    const bool bSplash = IsCallPending("Launch");
    if (!bSplash && engine::input::WentDown(engine::input::Key::Escape))
        OnEscape();
}

void CLoginScene::OnEscape()
{
    const auto listSheet = GetObject().GetAllBelow<CLoginScene_Sheet>(engine::Search::ActiveOnly);
    if (!listSheet.empty() && listSheet.back()->ClosesOnEscape())
        listSheet.back()->GetObject().SetActive(false);
    else
        CPlatformUtil::RequestExit();
}

void CLoginScene_Sheet::OnEnabled()
{
    constexpr float RISE = 60, RISE_SECONDS = 0.2f;
    engine::Object* pPanel = GetObject().Find("Widget_OpenEffect");
    if (!pPanel)
        return;
    engine::KillTweens(*pPanel);
    pPanel->GetRect()->SetAnchoredPosition({0, -RISE});
    engine::TweenTo(*pPanel, engine::TweenKind::AnchoredY, 0, RISE_SECONDS);
}

void Register(engine::ClassOf<CLoginScene>& c)
{
    c.Field("Panel_ExitGame", &CLoginScene::Panel_ExitGame);
    c.Field("Panel_RequestDataAfterLaunch", &CLoginScene::Panel_RequestDataAfterLaunch);
    c.Field("Panel_Login", &CLoginScene::Panel_Login);
    c.Field("pLoginScene_Panel_StartError", &CLoginScene::pLoginScene_Panel_StartError);
    c.Field("pClickSound", &CLoginScene::pClickSound);
    c.Operation("Launch", &CLoginScene::Launch);
}
void Register(engine::ClassOf<CLoginScene_Sheet>& c)
{
    c.Field("escape", &CLoginScene_Sheet::m_bEscape);
}
static const engine::Registered<CSplashScene> s_splashScene;
static const engine::Registered<CStartScene> s_startScene;
static const engine::Registered<CLoginScene> s_loginScene;
static const engine::Registered<CLoginScene_Sheet> s_sheet;
