#include "shell/desktop_layer.h"

#include "core/game_config.h"
#include "engine/app/app.h"
#include "engine/app/kept_text.h"
#include "engine/app/log.h"
#include "engine/object/message.h"
#include "ui/common/links.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <random>

namespace {

// A random one, made for the installation. It is the whole login of a guest, so it must not get lost.
std::string DeviceID()
{
    engine::KeptText kept(engine::outside::DataFolder() / "device_id");
    if (kept.Get())
        return *kept.Get();
    if (!kept.IsReadable())
        throw CPlatformError("the device's id can't be read now"); // another one would be another guest
    std::random_device random;
    const auto szID = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    if (!kept.Set(szID))
        engine::log::Error("the device's id can't be written; the next start will have another one");
    return szID;
}

int32_t SecondsSinceStart()
{
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return int32_t(time.tv_sec);
}

PlatformValue Tell(const char* szObject, const char* szMessage, std::string szText = {})
{
    engine::SendMessage(szObject, szMessage, std::move(szText));
    return {};
}

} // namespace

CDesktopLayer::CDesktopLayer(sStartupProfile profile) : m_profile(std::move(profile))
{
    using Value = PlatformValue;
    m_dicCall = {
        {"Login", [this](const Value&) { return Login(); }},
        {"Logout", [](const Value&) { return Tell("WrenSDKCallbackForTolv", "onLogoutSuccess"); }},
        {"RequestExit", [](const Value&) { return Tell("CSendMessageHelper", "OnRequestExitGameByGame"); }},
        {"ShowContact_FAQ",
         [](const Value&) {
             COutsideLinks::Open(COutsideLinks::Forum); // players answer there
             return Value();
         }},
        {"GetChannel", [this](const Value&) { return int32_t(m_profile.nChannel); }},
        {"GetServerVersion", [this](const Value&) { return int32_t(m_profile.nServerVersion); }},
        {"GetServerIP_Enter", [this](const Value&) { return m_profile.szServerIP_Enter; }},
        {"GetVersionName", [](const Value&) { return std::to_string(DGameConfig::nVersion); }},
        {"GetDeviceSingleID", [](const Value&) { return DeviceID(); }},
        {"GetTimeSincePhoneLaunch", [](const Value&) { return SecondsSinceStart(); }},
        {"copyTextToClipboard",
         [](const Value& text) {
             engine::outside::SetClipboard(std::get<std::string>(text));
             return Value();
         }},
    };
}

PlatformValue CDesktopLayer::Call(const sPlatformCall& call, const PlatformValue& argument)
{
    const auto found = m_dicCall.find(call.szMethod);
    if (found == m_dicCall.end())
        throw CPlatformError(fmt::format("a desktop has no {}", call.szMethod));
    return found->second(argument);
}

PlatformValue CDesktopLayer::Login() const
{
    try {
        const nlohmann::json account = {
            {"name", m_profile.szLoginName},
            {"type", m_profile.szLoginType},
            {"login_type", m_profile.szLoginType},
            {"token", m_profile.szToken.empty() ? DeviceID() : m_profile.szToken},
        };
        return Tell("WrenSDKCallbackForTolv", "onLoginSuccess", account.dump());
    } catch (const CPlatformError& error) {
        engine::log::Error("nobody is logged in: {}", error.what());
        return Tell("WrenSDKCallbackForTolv", "onLoginFail");
    }
}
