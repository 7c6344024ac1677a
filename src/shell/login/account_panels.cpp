#include "shell/login/account_panels.h"

#include "core/language_mgr.h"
#include "core/platform/platform_util.h"
#include "engine/app/preferences.h"
#include "engine/object/register.h"
#include "engine/ui/input_field.h"
#include "shell/menu/nodes.h"

namespace {

constexpr int32_t TEXT_WHY_PHONE_STATE = 109;
constexpr int32_t TEXT_WHY_STORAGE = 110;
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

// One after the other: each shows a question of the system.
void CLoginScene_Permission::OnClickSetting()
{
    if (!CPlatformUtil::HavePermission_PhoneState())
        CPlatformUtil::RequestPermission_PhoneState(CLanguageMgr::Instance().GetString(TEXT_WHY_PHONE_STATE));
    CallLater("RequestStorage", 1);
}

void CLoginScene_Permission::RequestStorage()
{
    if (!CPlatformUtil::HavePermission_WriteRead())
        CPlatformUtil::RequestPermission_WriteRead(CLanguageMgr::Instance().GetString(TEXT_WHY_STORAGE));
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
    c.Operation("RequestStorage", &CLoginScene_Permission::RequestStorage);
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
