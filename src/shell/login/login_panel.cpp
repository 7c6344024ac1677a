#include "shell/login/login_panel.h"

#include "core/platform/platform_util.h"
#include "engine/object/register.h"
#include "persistence/net/network_define.h"
#include "shell/login/account_panels.h"
#include "shell/nodes.h"

namespace {

constexpr int32_t PAVRIN_LOGIN_WITH_STORAGE = 2;

} // namespace

const CLoginScene_Login::sChannel CLoginScene_Login::Channels[] = {
    {&CLoginScene_Login::Panel_LoginButton_Galvory, &CPlatformUtil::IsChannel_Galvory},
    {&CLoginScene_Login::Panel_LoginButton_Pavrin, &CPlatformUtil::IsChannel_Pavrin},
    {&CLoginScene_Login::Panel_LoginButton_iOW_HW, &CPlatformUtil::IsChannel_iOS_HW},
    {&CLoginScene_Login::Panel_LoginButton_Fashel, &CPlatformUtil::IsChannel_Fashel},
    {&CLoginScene_Login::Panel_LoginButton_Dunmere, &CPlatformUtil::IsChannel_Dunmere},
};

// Whoever can't read the first words can change that first of all.
void CLoginScene_Login::OnEnabled()
{
    Nodes::Show(Panel_Language, true);
    if (Panel_Start && Panel_Start->IsActive())
        return; // signed in already; whatever failed, it wasn't that
    Nodes::Show(Panel_Permission, true);
    if (CAccountUtil::IsSDKLogined())
        return OnLoginCallback(); // the platform did it by itself, during the splash
    ShowLoginButton(Panel_LoginButton);
}

void CLoginScene_Login::OnLoginCallback()
{
    ShowLoginButton(nullptr);
    Nodes::Show(Panel_Start, false);
    Nodes::Show(Panel_Start, true);
}

void CLoginScene_Login::OnLogoutCallback()
{
    for (const auto& pPanel : {Panel_LanguageSelect, Panel_UserCenter, Panel_Start})
        Nodes::Show(pPanel, false);
    const auto pChannel = std::find_if(std::begin(Channels), std::end(Channels), [this](const sChannel& channel) {
        return this->*channel.pButton && channel.isChannel();
    });
    ShowLoginButton(pChannel != std::end(Channels) ? this->*pChannel->pButton : Panel_LoginButton);
}

void CLoginScene_Login::ShowLoginButton(engine::Ref<engine::Object> pButton)
{
    SetLoading(false);
    Nodes::Show(Panel_LoginButton, Panel_LoginButton == pButton);
    for (const sChannel& channel : Channels)
        Nodes::Show(this->*channel.pButton, this->*channel.pButton == pButton);
}

void CLoginScene_Login::SetLoading(bool bLoading)
{
    isLoading = bLoading;
    if (!Panel_LoginButton)
        return;
    Nodes::Show(Panel_LoginButton.Get(), "Text", !bLoading);
    Nodes::Show(Panel_LoginButton.Get(), "Image", bLoading);
}

void CLoginScene_Login::OnClickLogin()
{
    if (!CPlatformUtil::CanLoginBySDK())
        return Nodes::Show(Panel_LoginAccount, true);
    if (isLoading)
        return;
    CPlatformUtil::RequestSDKLogin(CAccountUtil::GetSwitchState(uint8_t(Server::eNetworkSwitch::ForceAccountLogin)));
    CAccountUtil::SetAutoLogin(false);
    SetLoading(true);
}

void CLoginScene_Login::OnClickLogin_Galvory(int32_t nType)
{
    CPlatformUtil::RequestLogin_Galvory(nType);
}
void CLoginScene_Login::OnClickLogin_Pavrin(int32_t nType)
{
    if (nType == PAVRIN_LOGIN_WITH_STORAGE)
        CPlatformUtil::AskForStorage();
    CPlatformUtil::RequestLogin_Pavrin(nType);
}
void CLoginScene_Login::OnClickLogin_iOS_HW(int32_t nType)
{
    CPlatformUtil::RequestLogin_iOS_HW(nType);
}
void CLoginScene_Login::OnClickLogin_Fashel(int32_t nType)
{
    CPlatformUtil::RequestLogin_Fashel(nType);
}
void CLoginScene_Login::OnClickLogin_Dunmere(int32_t nType)
{
    CPlatformUtil::RequestLogin_Dunmere(nType);
}

void Register(engine::ClassOf<CLoginScene_Login>& c)
{
    c.Field("Panel_Permission", &CLoginScene_Login::Panel_Permission);
    c.Field("Panel_LoginAccount", &CLoginScene_Login::Panel_LoginAccount);
    c.Field("Panel_UserCenter", &CLoginScene_Login::Panel_UserCenter);
    c.Field("Panel_LoginButton", &CLoginScene_Login::Panel_LoginButton);
    c.Field("Panel_LoginButton_Galvory", &CLoginScene_Login::Panel_LoginButton_Galvory);
    c.Field("Panel_LoginButton_Pavrin", &CLoginScene_Login::Panel_LoginButton_Pavrin);
    c.Field("Panel_LoginButton_iOW_HW", &CLoginScene_Login::Panel_LoginButton_iOW_HW);
    c.Field("Panel_LoginButton_Fashel", &CLoginScene_Login::Panel_LoginButton_Fashel);
    c.Field("Panel_LoginButton_Dunmere", &CLoginScene_Login::Panel_LoginButton_Dunmere);
    c.Field("Panel_Language", &CLoginScene_Login::Panel_Language);
    c.Field("Panel_LanguageSelect", &CLoginScene_Login::Panel_LanguageSelect);
    c.Field("Panel_Start", &CLoginScene_Login::Panel_Start);
    c.Operation("OnClickLogin", &CLoginScene_Login::OnClickLogin);
    c.Operation("OnClickLogin_Galvory", &CLoginScene_Login::OnClickLogin_Galvory);
    c.Operation("OnClickLogin_Pavrin", &CLoginScene_Login::OnClickLogin_Pavrin);
    c.Operation("OnClickLogin_iOS_HW", &CLoginScene_Login::OnClickLogin_iOS_HW);
    c.Operation("OnClickLogin_Fashel", &CLoginScene_Login::OnClickLogin_Fashel);
    c.Operation("OnClickLogin_Dunmere", &CLoginScene_Login::OnClickLogin_Dunmere);
}
static const engine::Registered<CLoginScene_Login> s_registered;
