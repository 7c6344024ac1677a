#include "shell/startup_profile.h"

#include "core/text/language_mgr.h"
#include "engine/app/log.h"
#include "engine/app/replace_file.h"
#include "persistence/net/network_helper.h"
#include "shell/desktop_layer.h"
#include "shell/enter_account.h"
#include "ui/common/links.h"

#include <nlohmann/json.hpp>

namespace {

using Profile = sStartupProfile;
using Member = std::variant<std::string Profile::*, uint32_t Profile::*, bool Profile::*>;

const std::pair<std::string_view, Member> Keys[] = {
    {"entry_address", &Profile::szServerIP_Enter},
    {"channel", &Profile::nChannel},
    {"server_version", &Profile::nServerVersion},
    {"sign_key", &Profile::szSign_Key},
    {"archive_password", &Profile::szPassword_ZIP},
    {"plain_loopback", &Profile::bPlainLoopback},
    {"login_kind", &Profile::szLoginType},
    {"login_name", &Profile::szLoginName},
    {"token", &Profile::szToken},
    {"data_folder", &Profile::szDataFolder},
    {"all_languages", &Profile::bAllLanguages},
    {"link_chat", &Profile::szLink_Chat},
    {"link_page", &Profile::szLink_Page},
    {"link_page_chinese", &Profile::szLink_Page_Chinese},
    {"link_video", &Profile::szLink_Video},
    {"link_forum", &Profile::szLink_Forum},
};

bool Read(const nlohmann::json& json, std::string& value)
{
    return json.is_string() && (json.get_to(value), true);
}
bool Read(const nlohmann::json& json, uint32_t& value)
{
    return json.is_number_unsigned() && json <= UINT32_MAX && (json.get_to(value), true);
}
bool Read(const nlohmann::json& json, bool& value)
{
    return json.is_boolean() && (json.get_to(value), true);
}

bool ReadKey(Profile& profile, std::string_view szKey, const nlohmann::json& value)
{
    for (const auto& [szKnown, member] : Keys) {
        if (szKnown == szKey)
            return std::visit([&](auto field) { return Read(value, profile.*field); }, member);
    }
    return false;
}

} // namespace

sStartupProfile sStartupProfile::Load(const std::filesystem::path& file)
{
    sStartupProfile profile;
    std::error_code error;
    if (!std::filesystem::exists(file, error))
        return profile;
    using std::filesystem::perms;
    std::filesystem::permissions(file, perms::owner_read | perms::owner_write, error);

    const auto json = nlohmann::json::parse(engine::ReadBytes(file).value_or(""), nullptr, false);
    if (!json.is_object()) {
        engine::log::Error("the start-up profile {} is no JSON object; the game starts without it", file.string());
        return profile;
    }
    for (const auto& [szKey, value] : json.items()) {
        if (!ReadKey(profile, szKey, value))
            engine::log::Warning("the start-up profile's \"{}\" can't be used", szKey);
    }
    return profile;
}

void sStartupProfile::Apply() const
{
    sStartupProfile used = *this;
    if (!szServerIP_Enter.empty() && (szSign_Key.empty() || szPassword_ZIP.empty())) {
        engine::log::Warning("no servers: the start-up profile lacks the signing key or the archive password");
        used.szServerIP_Enter.clear();
    }
    Server::CNetWorkDefine::szSign_Key = szSign_Key;
    Server::CNetWorkDefine::szPassword_ZIP = szPassword_ZIP;
    CNetworkHelper::Instance().SetSettings({.bPlainLoopback = bPlainLoopback});
    CLanguageMgr::isOnlyEnglish = !bAllLanguages;
    COutsideLinks::Set({szLink_Chat, szLink_Page, szLink_Page_Chinese, szLink_Video, szLink_Forum});
    if (used.szServerIP_Enter.empty())
        EnterAccount(0);
    CAndroidJni::SetLayer(std::make_unique<CDesktopLayer>(std::move(used)));
}
