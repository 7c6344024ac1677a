/*
 * Fills the settings page for the account, links a guest's account and logs the player out.
 * Linking starts with a request to the platform; when the event Account_BindWithChangeToken brings
 * a token, it goes to the login server with the user id and channel. The answer ends in success,
 * in a question whether to override existing data, or in a cancel reported to the platform.
 * Logging out asks first when a world is active, then runs Logout behind the loading window.
 */
#include "shell/menu/account_page.h"

#include "core/event/listen.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/app/guard.h"
#include "entity/game_world_system.h"
#include "shell/leaving.h"
#include "shell/login_scene_access.h"

namespace {

enum eText : int32_t {
    BindTitle = 1887,
    Guest = 1891,
    Bound = 1892,
    LogoutTitle = 1893,
    LogoutQuestion = 1894,
    BindOverride = 1902,
    BindSucc = 1903,
};

CTipsSystem& Tips()
{
    return CClientGlobal::Instance()->GetTipsSystem();
}

// Runs while the loading window covers the screen; the page is gone by its end.
void Logout()
{
    engine::Guard("RequestSDKLogout", [] { CPlatformUtil::RequestSDKLogout(); }); // the way out is never blocked
    // Comes before Return, so the login is already forgotten when the login scene is loaded.
    CAccountUtil::ForgetLogin();
    LoginScene::Return();
}

} // namespace

bool CUIOperate_Setting_Account::OnLoadWidget()
{
    const std::pair<std::string_view, void (CUIOperate_Setting_Account::*)()> listButton[] = {
        {"Bt_BindAccount", &CUIOperate_Setting_Account::OnClickBindAccount},
        {"Bt_Logout", &CUIOperate_Setting_Account::OnClickLogout},
        {"Bt_Copy", &CUIOperate_Setting_Account::OnClickCopy},
        {"Bt_Facebook", &CUIOperate_Setting_Account::OnClickFacebook},
        {"Bt_Apple", &CUIOperate_Setting_Account::OnClickApple},
    };
    for (const auto& [szButton, onClick] : listButton)
        Nodes::OnClick(GetPanel(), szButton, *this, onClick);
    // A link that succeeds can change the name, the type and the buttons, so the whole view is
    // read again.
    On<eMSG::Account_Bind_Succ>(*this, &CUIOperate_Setting_Account::UpdateView);
    On<eMSG::Account_BindWithChangeToken>(*this, &CUIOperate_Setting_Account::OnBindWithChangeToken);
    return true;
}

void CUIOperate_Setting_Account::OnShow()
{
    CSettingPage::OnShow();
    Nodes::Show(GetPanel(), "Panel_BindType", false);
    UpdateView();
}

void CUIOperate_Setting_Account::UpdateView()
{
    engine::Object* pPanel = GetPanel();
    const std::string szName = CPlatformUtil::GetAccountName();
    Nodes::Show(pPanel, "zhanghao", !szName.empty());
    Nodes::SetText(pPanel, "Lb_CurrentAccount", szName);
    // Both this and a bound platform account are needed for the bound text: bound with user id 0
    // is still shown as guest, and the id row is hidden.
    const bool bHasAccount = CAccountUtil::user_id() != 0; // not without servers
    Nodes::SetText(pPanel, "Lb_LoginType", TextOf(CPlatformUtil::IsBindedAccount() && bHasAccount ? Bound : Guest));
    Nodes::Show(pPanel, "Panel_UserID", bHasAccount);
    Nodes::SetText(pPanel, "Lb_UserID", std::to_string(CAccountUtil::user_id()));
    Nodes::SetText(pPanel, "Lb_GameVersion", CPlatformUtil::GetVerisionName());
    Nodes::Show(pPanel, "Bt_Logout", CPlatformUtil::CanShowLogout());
    Nodes::Show(pPanel, "Bt_BindAccount", !CPlatformUtil::IsBindedAccount());
}

void CUIOperate_Setting_Account::OnClickCopy()
{
    engine::Guard("CopyTextToClipboard",
                  [] { CPlatformUtil::CopyTextToClipboard(std::to_string(CAccountUtil::user_id())); });
}

// --- Linking a guest's account

void CUIOperate_Setting_Account::OnClickBindAccount()
{
    // The state is asked again at the click, since the button's visibility dates from the last
    // UpdateView.
    if (!CPlatformUtil::IsBindedAccount())
        CPlatformUtil::RequestBindAccount();
}

void CUIOperate_Setting_Account::OnClickFacebook()
{
    Nodes::Show(GetPanel(), "Panel_BindType", false);
    CPlatformUtil::RequestBindAccount_iOSHW(0);
}

void CUIOperate_Setting_Account::OnClickApple()
{
    Nodes::Show(GetPanel(), "Panel_BindType", false);
    CPlatformUtil::RequestBindAccount_iOSHW(1);
}

void CUIOperate_Setting_Account::OnBindWithChangeToken(const eMSG::sAccount_BindWithChangeToken& bind)
{
    // The first try never overrides; that takes the player's consent in OnBindFail.
    BindWithChangeToken(bind.szToken, false);
}

// The platform hears of every outcome.
void CUIOperate_Setting_Account::BindWithChangeToken(const std::string& szToken, bool bOverride)
{
    Server::sNetwork_RequestChangeToken_Req request;
    request.nUserID = CAccountUtil::user_id();
    request.nChannel = CPlatformUtil::GetChannel();
    request.szToken = szToken;
    request.bOverride = bOverride;
    // szToken is copied into the failure callback because it is needed again if the player agrees
    // to override.
    m_request.Send(CAccountUtil::GetServerIP_Login(), Server::eNetworkCommand::RequestChangeToken,
                   Server::CNetUtil::Pack(request),
                   {*this,
                    [this](const Server::Bytes&) {
                        CPlatformUtil::OnBindAccountSucc();
                        UpdateView();
                        Tips().ShowWndTips(eTipsUrgentType::Normal, TextOf(BindTitle), TextOf(BindSucc));
                    }},
                   {*this, [this, szToken](std::optional<uint32_t> nErrorCode, const std::string& szMsg) {
                        OnBindFail(szToken, nErrorCode, szMsg);
                    }});
}

void CUIOperate_Setting_Account::OnBindFail(const std::string& szToken, std::optional<uint32_t> nErrorCode,
                                            const std::string& szMsg)
{
    // An empty code never equals HaveData, so a failure without a code goes on to the general
    // path. Agreeing sends the same token with bOverride true; refusing tells the platform that
    // the link is cancelled.
    if (nErrorCode == Server::sNetwork_RequestChangeToken_Res::HaveData) {
        Tips().ShowWndTips(eTipsUrgentType::Warning, TextOf(BindTitle), TextOf(BindOverride),
                           {*this, [this, szToken] { BindWithChangeToken(szToken, true); }},
                           {*this, [] { CPlatformUtil::OnBindAccountCancel(); }});
        // The outcome is still open, so the cancel below mustn't run yet.
        return;
    }
    // Only a failure without a code shows szMsg here; with any other code the platform is still
    // told of the cancel.
    if (!nErrorCode)
        Tips().ShowWndTips(eTipsUrgentType::Error, TextOf(BindTitle), szMsg);
    CPlatformUtil::OnBindAccountCancel();
}

// --- Leaving

void CUIOperate_Setting_Account::OnClickLogout()
{
    // Without an active world there is nothing to leave, so no question is asked.
    if (!CClientGlobal::Instance()->GetGameWorldSystem()->GetCurActiveWorld())
        return OnClickConfirmLogout();
    AskToLeave(LogoutTitle, LogoutQuestion, {*this, &CUIOperate_Setting_Account::OnClickConfirmLogout});
}

void CUIOperate_Setting_Account::OnClickConfirmLogout()
{
    // Tied to CClientGlobal and not to the page, because the page goes while the loading window is
    // up.
    ShowWnd(sLoadingData{{*CClientGlobal::Instance(), Logout}});
}
