#include "shell/login/account_panels.h"

#include "core/platform/platform_util.h"
#include "engine/app/preferences.h"
#include "engine/object/register.h"
#include "engine/ui/input_field.h"
#include "shell/login/texts.h"
#include "shell/nodes.h"

namespace {

constexpr const char* ACCOUNT = "account"; // a preference

engine::InputField* AccountField(const engine::Object& panel)
{
    return panel.NeedBelow<engine::InputField>();
}

} // namespace

void CLoginScene_Permission::OnEnabled()
{
    const bool bHasAll = CPlatformUtil::HavePermission_WriteRead() && CPlatformUtil::HavePermission_PhoneState();
    if (!CPlatformUtil::IsChannel_Pavrin() || bHasAll)
        GetObject().SetActive(false);
}

void CLoginScene_Permission::AskForPhoneState()
{
    if (!CPlatformUtil::HavePermission_PhoneState())
        CPlatformUtil::RequestPermission_PhoneState(TextOf(eLoginText::WhyPhoneState));
}

void CLoginScene_Permission::AskForTheRest()
{
    CPlatformUtil::AskForStorage();
}

// One question after the other.
void CLoginScene_Permission::OnClickSetting()
{
    AskForPhoneState();
    CallLater("AskForTheRest", 1);
}

void CLoginScene_Panel_UserCenter::OnClickUserCenter()
{
    try {
        if (CPlatformUtil::CanLoginBySDK())
            return CPlatformUtil::RequestSDKShowUserCenter();
    } catch (const CPlatformError&) {
        // A desktop has no such pages.
    }
    Nodes::Show(Panel_LoginAccount, true);
}

void CLoginScene_Panel_LoginAccount::OnEnabled()
{
    engine::InputField* pField = AccountField(GetObject());
    if (pField && engine::preferences::Has(ACCOUNT))
        pField->SetContent(engine::preferences::GetText(ACCOUNT));
}

void CLoginScene_Panel_LoginAccount::OnDisabled()
{
    if (const engine::InputField* pField = AccountField(GetObject()))
        engine::preferences::SetText(ACCOUNT, pField->Content());
}

void CLoginScene_Panel_LoginAccount::OnClickLogin()
{
    if (const engine::InputField* pField = AccountField(GetObject()))
        CAccountUtil::SetLoginToken(pField->Content());
    GetObject().SetActive(false);
}

void CLoginScene_Panel_LoginAccount::OnClickClose()
{
    GetObject().SetActive(false);
}

void Register(engine::ClassOf<CLoginScene_Permission>& c)
{
    c.Operation("OnClickSetting", &CLoginScene_Permission::OnClickSetting);
    c.Operation("AskForTheRest", &CLoginScene_Permission::AskForTheRest);
}
void Register(engine::ClassOf<CLoginScene_Panel_UserCenter>& c)
{
    c.Field("Panel_LoginAccount", &CLoginScene_Panel_UserCenter::Panel_LoginAccount);
    c.Operation("OnClickUserCenter", &CLoginScene_Panel_UserCenter::OnClickUserCenter);
}
void Register(engine::ClassOf<CLoginScene_Panel_LoginAccount>& c)
{
    c.Operation("OnClickLogin", &CLoginScene_Panel_LoginAccount::OnClickLogin);
    c.Operation("OnClickClose", &CLoginScene_Panel_LoginAccount::OnClickClose);
}
static const engine::Registered<CLoginScene_Permission> s_permission;
static const engine::Registered<CLoginScene_Panel_UserCenter> s_userCenter;
static const engine::Registered<CLoginScene_Panel_LoginAccount> s_loginAccount;
