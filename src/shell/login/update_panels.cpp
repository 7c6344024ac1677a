/*
 * Runs the panels around the update check at login. Enabling CLoginScene_HotFix sends the request
 * to the platform; its two error callbacks hand over to the version or the hot-fix error panel and
 * switch the check's own object off. From the version error the player can ask for the store
 * update or, where closing is allowed, go on to the login scene's first panel.
 */
#include "shell/login/update_panels.h"

#include "core/platform/platform_util.h"
#include "engine/object/register.h"
#include "shell/login/login_scene.h"
#include "shell/nodes.h"

void CLoginScene_HotFix::OnEnabled()
{
    CPlatformUtil::RequestHotFix();
}

void CLoginScene_HotFix::OnNoVersionCallback()
{
    HandOver(Panel_VersionError);
}

void CLoginScene_HotFix::OnHotFixErrorCallback()
{
    HandOver(Panel_HotFixError);
}

void CLoginScene_HotFix::HandOver(const engine::Ref<engine::Object>& pPanel)
{
    Nodes::Show(pPanel, true);
    GetObject().SetActive(false);
}

void CLoginScene_Panel_HotFixError::OnClickRetry()
{
    GetObject().SetActive(false);
    // Sends no request itself; it only shows Panel_CheckHotFixTips.
    Nodes::Show(Panel_CheckHotFixTips, true);
}

void CLoginScene_Panel_VersionError::OnEnabled()
{
    // Asked anew on each enabling, so the button follows the platform's current answer.
    Nodes::Show(Bt_Close, CPlatformUtil::CanShowUpdateClose());
}

void CLoginScene_Panel_VersionError::RequestUpdate()
{
    CPlatformUtil::RequestUpdateFromStore();
}

void CLoginScene_Panel_VersionError::OnClickClose()
{
    GetObject().SetActive(false);
    // Without a login scene set, the panel just closes and no other is shown from here.
    if (pLoginScene)
        pLoginScene->ShowFirstPanel();
}

void Register(engine::ClassOf<CLoginScene_HotFix>& c)
{
    c.Field("Panel_VersionError", &CLoginScene_HotFix::Panel_VersionError);
    c.Field("Panel_HotFixError", &CLoginScene_HotFix::Panel_HotFixError);
}
void Register(engine::ClassOf<CLoginScene_Panel_HotFixError>& c)
{
    c.Field("Panel_CheckHotFixTips", &CLoginScene_Panel_HotFixError::Panel_CheckHotFixTips);
    c.Operation("OnClickRetry", &CLoginScene_Panel_HotFixError::OnClickRetry);
}
void Register(engine::ClassOf<CLoginScene_Panel_VersionError>& c)
{
    c.Field("pLoginScene", &CLoginScene_Panel_VersionError::pLoginScene);
    c.Field("Bt_Close", &CLoginScene_Panel_VersionError::Bt_Close);
    c.Operation("RequestUpdate", &CLoginScene_Panel_VersionError::RequestUpdate);
    c.Operation("OnClickClose", &CLoginScene_Panel_VersionError::OnClickClose);
}
static const engine::Registered<CLoginScene_HotFix> s_hotFix;
static const engine::Registered<CLoginScene_Panel_HotFixError> s_hotFixError;
static const engine::Registered<CLoginScene_Panel_VersionError> s_versionError;
