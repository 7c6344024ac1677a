#include "core/platform/android_jni.h"

#include "engine/app/log.h"

#include <algorithm>

namespace {

constexpr std::string_view SDK = "com.brevik.tolvane.us.WrenSDK";
constexpr std::string_view Util = "com.quenby.util.CAndroidUtil";
constexpr std::string_view AssetLoader = "com.quenby.util.CAssetLoader";
constexpr std::string_view Activity = "currentActivity";

constexpr auto Raise = sPlatformCall::Raise;
constexpr auto Ignore = sPlatformCall::Ignore;
constexpr auto Answer = sPlatformCall::Answer;

const sPlatformCall Calls[] = {
    // The account
    {SDK, "Login", Raise},
    {SDK, "Logout", Raise},
    {SDK, "ShowUserCenter", Raise},
    {Activity, "GetSDKCheckLoginData", Answer, std::string()},
    {Activity, "OnServerLoginCallback", Ignore},
    {Activity, "RequestBindAccount_Pavrin", Ignore},
    {Activity, "OnBindAccountSucc", Ignore},
    {Activity, "OnBindAccountCancel", Ignore},

    // The channels that have a login of their own
    {Activity, "RequestLogin_Galvory", Ignore},
    {Activity, "RequestLogin_Pavrin", Ignore},
    {Activity, "RequestLogin_Fashel", Ignore},
    {Activity, "RequestLogin_Dunmere", Ignore},
    {Activity, "NeedShowLoginPanel_Galvory", Answer, false},
    {Activity, "NeedShowLoginPanel_Pavrin", Answer, false},
    {Activity, "NeedShowLoginPanel_Fashel", Answer, false},
    {Activity, "NeedShowLoginPanel_Dunmere", Answer, false},
    {Activity, "IsChannel_Galvory", Answer, false},
    {Activity, "IsChannel_Pavrin", Answer, false},
    {Activity, "IsChannel_Fashel", Answer, false},
    {Activity, "IsChannel_Dunmere", Answer, false},

    // The app and the device
    {SDK, "GetChannel", Answer, 0},
    {SDK, "GetServerVersion", Answer, 0},
    {SDK, "GetServerIP_Enter", Answer, std::string()},
    {SDK, "GetVersionName", Answer, std::string()},
    {SDK, "GetUUID", Raise},
    {SDK, "ChangeAppLanguage", Raise},
    {Util, "GetDeviceSingleID", Answer, std::string()},
    {Util, "GetVersionCode", Raise},
    {Util, "GetTimeSincePhoneLaunch", Answer, 0},
    {Util, "copyTextToClipboard", Raise},
    {AssetLoader, "LoadFile", Raise},
    {Activity, "GetCrashReportAppID", Answer, std::string()},
    {Activity, "RequestExit", Ignore},
    {Activity, "HavePermission_WriteRead", Answer, true},
    {Activity, "HavePermission_PhoneState", Answer, true},
    {Activity, "RequestPermission_WriteRead", Ignore},
    {Activity, "RequestPermission_PhoneState", Ignore},

    // Updates
    {SDK, "RequestUpdateFromStore", Ignore},
    {Activity, "CanShowUpdateClose", Answer, false},
    {Activity, "RequestHotFix", Raise},

    // Other players and the publisher's staff
    {Activity, "RequestJoinQQGroup", Ignore},
    {Activity, "RequestComment", Ignore},
    {Activity, "ReqeustShare", Ignore},
    {Activity, "ShowContact_FAQ", Ignore},
    {Activity, "ShowContact_Service", Ignore},

    // Adverts
    {SDK, "AD_IsLoaded", Answer, false},
    {SDK, "ShowAD", Ignore},
    {Activity, "AD_GetParam", Answer, std::string()},
};

std::unique_ptr<IPlatformLayer> s_pLayer;

} // namespace

void CAndroidJni::SetLayer(std::unique_ptr<IPlatformLayer> pLayer)
{
    s_pLayer = std::move(pLayer);
}

PlatformValue CAndroidJni::Ask(std::string_view szMethod, const PlatformValue& argument)
{
    const auto call = std::find_if(std::begin(Calls), std::end(Calls),
                                   [&](const sPlatformCall& one) { return one.szMethod == szMethod; });
    if (call == std::end(Calls))
        throw CPlatformError(fmt::format("the platform has no call {}", szMethod));
    try {
        if (!s_pLayer)
            throw CPlatformError(fmt::format("no platform layer for {}", szMethod));
        auto answer = s_pLayer->Call(*call, argument);
        if (call->onFailure == Answer && answer.index() != call->failureAnswer.index())
            throw CPlatformError(fmt::format("{} gave something else than it should", szMethod));
        return answer;
    } catch (const std::exception& error) {
        if (call->onFailure == Raise)
            throw;
        engine::log::Info("Platform: {}", error.what());
        return call->failureAnswer;
    }
}
