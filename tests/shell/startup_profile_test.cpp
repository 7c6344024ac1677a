#include "core/platform/account_util.h"
#include "core/platform/platform_util.h"
#include "engine/app/log.h"
#include "shell/startup_profile.h"
#include "support/test_server.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

namespace fs = std::filesystem;

struct StartupProfile : testing::Test {
    ~StartupProfile() override
    {
        sStartupProfile().Apply();
        CAndroidJni::SetLayer(nullptr);
        fs::remove(file);
    }
    sStartupProfile Load(const std::string& text)
    {
        std::ofstream(file) << text;
        return sStartupProfile::Load(file);
    }

    const fs::path file = fs::temp_directory_path() / fmt::format("profile_test_{}.json", getpid());
    engine::log::Recorder log;
};

TEST_F(StartupProfile, TakesWhatItCanUseAndNamesTheRest)
{
    const auto profile = Load(R"({"entry_address": "https://a/", "channel": 7, "server_version": -1, "sign_key": 5,
                                  "tokn": "secret", "all_languages": false})");
    EXPECT_EQ(profile.szServerIP_Enter, "https://a/");
    EXPECT_EQ(profile.nChannel, 7u);
    EXPECT_FALSE(profile.bAllLanguages);
    EXPECT_EQ(profile.nServerVersion, 0u);
    EXPECT_EQ(log.Count(engine::log::Level::Warning), 3);
    EXPECT_TRUE(log.Has("\"tokn\""));
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);

    EXPECT_EQ(Load(R"({"token": "secret")").szToken, "");
    EXPECT_EQ(log.Count(engine::log::Level::Error), 1);
    EXPECT_FALSE(log.Has("secret"));
    fs::remove(file);
    EXPECT_EQ(sStartupProfile::Load(file).szLoginType, "Desktop");
}

TEST_F(StartupProfile, HasServersOnlyWithTheirSecrets)
{
    sStartupProfile profile{.szServerIP_Enter = "https://a/", .szSign_Key = "key"};
    profile.Apply();
    EXPECT_EQ(CPlatformUtil::GetServerIP_Enter(), "");
    EXPECT_EQ(log.Count(engine::log::Level::Warning), 1);

    profile.szPassword_ZIP = "password";
    profile.Apply();
    EXPECT_EQ(CPlatformUtil::GetServerIP_Enter(), "https://a/");
    EXPECT_EQ(log.Count(engine::log::Level::Warning), 1);
}

} // namespace
