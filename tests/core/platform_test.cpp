#include "core/platform/ad_util.h"
#include "core/platform/platform_util.h"
#include "core/platform/real_time_util.h"
#include "engine/app/preferences.h"

#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

// A device that answers what the test says and remembers what it was asked.
struct Device : IPlatformLayer {
    std::map<std::string_view, PlatformValue> answers;
    std::string* asked;

    PlatformValue Call(const sPlatformCall& call, const PlatformValue& argument) override
    {
        const auto* text = std::get_if<std::string>(&argument);
        *asked += fmt::format("{}({}) ", call.szMethod, text ? *text : "");
        return answers.at(call.szMethod);
    }
};

struct Platform : testing::Test {
    ~Platform() override { CAndroidJni::SetLayer(nullptr); }

    void Answer(std::map<std::string_view, PlatformValue> answers)
    {
        auto device = std::make_unique<Device>();
        device->answers = std::move(answers);
        device->asked = &asked;
        CAndroidJni::SetLayer(std::move(device));
    }
    std::string asked;
};

TEST_F(Platform, FailsAsTheTableSaysWhenThereIsNothingToAsk)
{
    EXPECT_EQ(CPlatformUtil::GetChannel(), 0u);
    EXPECT_EQ(CPlatformUtil::GetServerIP_Enter(), "");
    EXPECT_EQ(CPlatformUtil::GetVerisionName(), "v ");
    EXPECT_TRUE(CPlatformUtil::HavePermission_PhoneState());
    EXPECT_FALSE(CPlatformUtil::IsChannel_Pavrin());
    EXPECT_NO_THROW(CPlatformUtil::RequestBindAccount());
    EXPECT_NO_THROW(CPlatformUtil::RequestExit());
    EXPECT_ANY_THROW(CPlatformUtil::RequestSDKLogin(false));
    EXPECT_ANY_THROW(CPlatformUtil::CopyTextToClipboard("7"));
}

TEST_F(Platform, HandsOnWhatTheDeviceAnswers)
{
    Answer({{"GetChannel", -1}, {"IsChannel_Pavrin", true}, {"ShowAD", {}}, {"GetServerIP_Enter", 7}});
    EXPECT_EQ(CPlatformUtil::GetChannel(), 0xFFFFFFFFu);
    EXPECT_TRUE(CPlatformUtil::IsChannel_Pavrin());
    CPlatformUtil::AD_PlayReward("ad_hp");
    EXPECT_EQ(CPlatformUtil::GetServerIP_Enter(), "") << "a number is no address";
    EXPECT_EQ(asked, "GetChannel() IsChannel_Pavrin() ShowAD(ad_hp) GetServerIP_Enter() ");
}

TEST_F(Platform, ReadsATextOfTheApp)
{
    Answer({{"LoadFile", std::vector<uint8_t>{'1', '2', ':', '0', '4'}}});
    EXPECT_EQ(CAndroidJni::LoadTextFile("delay.txt"), "12:04");
    Answer({{"LoadFile", {}}});
    EXPECT_EQ(CAndroidJni::LoadTextFile("delay.txt"), "Error bytes=null");
}

TEST_F(Platform, MovesTheServersTimeOnByTheDevicesUptime)
{
    CRealTimeUtil clock;
    Answer({{"GetTimeSincePhoneLaunch", 100}});
    clock.SetLoginTime(5000);
    Answer({{"GetTimeSincePhoneLaunch", 130}});
    EXPECT_EQ(clock.GetSecondFromStartTime(4000), 1030);
    EXPECT_EQ(clock.GetSecondFromStartTime(6000), -970);
}

TEST(Account, HasAFolderOfItsOwnOnceItIsKnown)
{
    const fs::path data = fs::temp_directory_path() / fmt::format("account_test_{}", getpid());
    CAccountUtil::InitAccount(7, "");
    EXPECT_EQ(CAccountUtil::GetDBPath(), "");
    CAccountUtil::InitAccount(-123, data);
    EXPECT_EQ(CAccountUtil::user_id(), -123);
    EXPECT_EQ(CAccountUtil::GetDBPath(), data.string() + "/db_-123/");
    EXPECT_EQ(CAccountUtil::GetOssDBPath(), data.string() + "/db_-123/oss/");
    EXPECT_TRUE(fs::is_directory(CAccountUtil::GetOssDBPath()));
    EXPECT_EQ(fs::status(CAccountUtil::GetDBPath()).permissions(), fs::perms::owner_all);
    fs::remove_all(data);
}

// Counters as they stand in the preferences, tested now.
TEST(Adverts, AreOfferedSoOftenADayAndNotTooSoon)
{
    constexpr int64_t minute = 600'000'000, day = 24 * 60 * minute;
    const int64_t now = CADUtil::Now();
    const int64_t midnight = now / day * day;
    const struct {
        std::string stored;
        bool underThree;
        bool after24Minutes;
    } cases[] = {
        {"", true, true},
        {"nonsense", true, true},
        {fmt::format("{}+", now), true, true},
        {fmt::format("{}+2", now), true, false},
        {fmt::format("{}+3", now), false, false},
        {fmt::format("{}+3", midnight - 1), true, now - midnight + 1 >= 24 * minute},
        {fmt::format("{}+0", now - 25 * minute), true, true},
        {fmt::format("{}+0", now - 23 * minute), true, false},
        {fmt::format("{}+0", now + 5 * minute), false, false},
    };
    engine::preferences::Open("");
    for (const auto& one : cases) {
        engine::preferences::SetText("ad_hp9", one.stored);
        EXPECT_EQ(CADUtil::CanPlayWithMaxCount("ad_hp", 9, 3), one.underThree) << one.stored;
        EXPECT_EQ(CADUtil::CanPlayWithCD("ad_hp", 9, 24), one.after24Minutes) << one.stored;
        EXPECT_FALSE(CADUtil::CanPlayWithMaxCount("ad_hp", 9, 0)) << one.stored;
    }

    engine::preferences::SetText("ad_hp9", "nonsense");
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(CADUtil::CanPlayWithMaxCount("ad_hp", 9, 3));
        CADUtil::RecordData("ad_hp", 9, 1);
    }
    EXPECT_FALSE(CADUtil::CanPlayWithMaxCount("ad_hp", 9, 3));
    EXPECT_TRUE(CADUtil::CanPlayWithMaxCount("ad_hp", 10, 3));
}

} // namespace
