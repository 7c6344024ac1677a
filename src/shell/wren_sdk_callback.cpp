#include "shell/wren_sdk_callback.h"

#include "core/platform/account_util.h"
#include "core/platform/attribution.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "engine/object/register.h"
#include "engine/object/routine.h"
#include "shell/login/login_panel.h"
#include "shell/login_scene_access.h"
#include "shell/send_message_helper.h"

#include <nlohmann/json.hpp>

void WrenSDKCallbackForTolv::DoInstance()
{
    const char* szName = "WrenSDKCallbackForTolv";
    if (engine::Object::FindRoot(szName))
        return;
    engine::Object& object = engine::Object::Make(szName);
    engine::World::Get().Keep(object);
    object.Add<WrenSDKCallbackForTolv>();
}

void WrenSDKCallbackForTolv::onLoginSuccess(std::string_view szAccount)
{
    const auto account = nlohmann::json::parse(szAccount, nullptr, false);
    // A number counts as its digits, and a guest may have no name.
    const auto text = [&](const char* szKey) -> std::optional<std::string> {
        const auto found = account.find(szKey);
        if (found == account.end() || found->is_structured())
            return std::nullopt;
        if (found->is_null())
            return "";
        return found->is_string() ? found->get<std::string>() : found->dump();
    };
    const auto name = text("name"), login_type = text("login_type"), token = text("token");
    if (!name || !login_type || !token || !account.contains("type"))
        return engine::log::Error("onLoginSuccess error : this is no account");

    engine::preferences::SetText("account", *token);
    CAccountUtil::SetLoginToken(*token);
    CAccountUtil::SetLoginType(*login_type);
    CAccountUtil::SetLoginName(*name);
    LoginScene::Tell(&CLoginScene_Login::OnLoginCallback);

    CAttribution::SendOnce("af_complete_registration");
}

void WrenSDKCallbackForTolv::onLoginFail()
{
    LoginScene::Tell(&CLoginScene_Login::OnEnabled); // its button is ready again
}

void WrenSDKCallbackForTolv::onLogoutSuccess()
{
    CSendMessageHelper::Instance()->OnSDKSwitchAccountCallback();
}

static engine::Routine Delay(engine::Callback<void()> act, float fSeconds)
{
    co_await engine::Seconds(fSeconds);
    act();
}

void WrenSDKCallbackForTolv::DoDelayMethod(engine::Callback<void()> act, float fSeconds)
{
    StartRoutine(Delay(std::move(act), fSeconds));
}

void Register(engine::ClassOf<WrenSDKCallbackForTolv>& c)
{
    c.Operation("onLoginSuccess", &WrenSDKCallbackForTolv::onLoginSuccess);
    c.Operation("onLoginFail", &WrenSDKCallbackForTolv::onLoginFail);
    c.Operation("onLoginCancel", &WrenSDKCallbackForTolv::onLoginCancel);
    c.Operation("onLogoutSuccess", &WrenSDKCallbackForTolv::onLogoutSuccess);
}
static const engine::Registered<WrenSDKCallbackForTolv> s_registered;
