#include "shell/send_message_helper.h"

#include "core/event/listen.h"
#include "core/platform/account_util.h"
#include "core/platform/attribution.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/cell.h"
#include "engine/app/app.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "entity/game_world_system.h"
#include "shell/leaving.h"
#include "shell/login/login_panel.h"
#include "shell/login/login_scene.h"
#include "shell/login/update_panels.h"
#include "shell/login_scene_access.h"

namespace {

constexpr int Text_Quit = 19;
constexpr int Text_QuitMenu = 9;
constexpr int Text_QuitGame = 26;

void ShowTips(eTipsUrgentType eType, int nTitleID, const std::string& szText, engine::Callback<void()> onClickYes = {})
{
    if (CClientGlobal* client = CClientGlobal::Instance())
        client->GetTipsSystem().ShowWndTips(eType, TextOf(nTitleID), szText, onClickYes);
}

} // namespace

void CSendMessageHelper::OnSDKLoginCallback(std::string_view szToken)
{
    if (szToken.empty())
        return;
    CAccountUtil::SetLoginToken(std::string(szToken));
    LoginScene::Tell(&CLoginScene_Login::OnLoginCallback);
}

void CSendMessageHelper::OnSDKLogoutCallback()
{
    CAccountUtil::ForgetLogin();
    LoginScene::Tell(&CLoginScene_Login::OnLogoutCallback);
}

void CSendMessageHelper::OnSDKSwitchAccountCallback()
{
    SaveAtHome(); // the publisher's own screen has asked nothing
    CAccountUtil::ForgetLogin();
    if (LoginScene::IsActive())
        return LoginScene::Tell(&CLoginScene_Login::OnLogoutCallback);
    const auto onCovered = [] {
        SaveAtHome(); // who was on the way there has arrived
        LoginScene::Return();
    };
    if (!ShowWnd(sLoadingData{{*this, onCovered}}))
        LoginScene::Return();
}

void CSendMessageHelper::OnSDKBindAccountCallback()
{
    if (!LoginScene::IsActive())
        Fire<eMSG::Account_Bind_Succ>();
}

void CSendMessageHelper::OnSDKBindAccountOverride(std::string_view szToken)
{
    Fire<eMSG::Account_BindWithChangeToken>({std::string(szToken)});
}

void CSendMessageHelper::OnNoVersionCallback()
{
    LoginScene::Tell(&CLoginScene_HotFix::OnNoVersionCallback);
}

void CSendMessageHelper::OnHotFixErrorCallback()
{
    LoginScene::Tell(&CLoginScene_HotFix::OnHotFixErrorCallback);
}

void CSendMessageHelper::OnRequestExitGameByGame()
{
    if (LoginScene::IsActive())
        return LoginScene::Tell(&CLoginScene::ShowPanel_ExitGame);
    const CClientGlobal* client = CClientGlobal::Instance();
    if (!client || !client->GetGameWorldSystem()->GetCurActiveWorld())
        return ShowTips(eTipsUrgentType::Normal, Text_Quit, TextOf(Text_QuitMenu), {*this, engine::App::Quit});
    AskToLeave(Text_Quit, Text_QuitGame, {*this, engine::App::Quit});
}

void CSendMessageHelper::OnADReward(std::string_view szText)
{
    const auto parts = SplitText(szText, '+');
    if (parts.size() < 2)
        return engine::log::Error("OnADReward error : no parameter in \"{}\"", szText);
    Fire<eMSG::Game_AD_Reward>({parts[0], parts[1]});
    CAttribution::Send("af_ad_view", {{"param_string", std::string(szText)}});
}

void CSendMessageHelper::ShowWndTips(std::string_view szText)
{
    const auto parts = SplitText(szText, '+');
    int32_t nLevel = 0, nTitle = 0, nText = 0;
    const bool bWhole = parts.size() >= 3 && ParseNumber(parts[0], nLevel) && ParseNumber(parts[1], nTitle) &&
                        ParseNumber(parts[2], nText);
    if (!bWhole || nLevel < 0 || nLevel > int32_t(eTipsUrgentType::Error))
        return engine::log::Error("ShowWndTips error : these are no tips: \"{}\"", szText);
    ShowTips(eTipsUrgentType(nLevel), nTitle, TextOf(nText));
}

void Register(engine::ClassOf<CSendMessageHelper>& c)
{
    c.Operation("OnSDKLoginCallback", &CSendMessageHelper::OnSDKLoginCallback);
    c.Operation("OnSDKLogoutCallback", &CSendMessageHelper::OnSDKLogoutCallback);
    c.Operation("OnSDKSwitchAccountCallback", &CSendMessageHelper::OnSDKSwitchAccountCallback);
    c.Operation("OnSDKBindAccountCallback", &CSendMessageHelper::OnSDKBindAccountCallback);
    c.Operation("OnSDKBindAccountOverride", &CSendMessageHelper::OnSDKBindAccountOverride);
    c.Operation("OnNoVersionCallback", &CSendMessageHelper::OnNoVersionCallback);
    c.Operation("OnHotFixErrorCallback", &CSendMessageHelper::OnHotFixErrorCallback);
    c.Operation("OnRequestExitGameByGame", &CSendMessageHelper::OnRequestExitGameByGame);
    c.Operation("OnADReward", &CSendMessageHelper::OnADReward);
    c.Operation("ShowWndTips", &CSendMessageHelper::ShowWndTips);
}
static const engine::Registered<CSendMessageHelper> s_registered;
