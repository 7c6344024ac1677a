#include "core/platform/ad_util.h"

#include "core/platform/platform_util.h"
#include "engine/app/preferences.h"

#include <charconv>
#include <ctime>

namespace {

constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
constexpr int64_t TicksPerDay = 24 * 60 * TicksPerMinute;
constexpr int64_t UnixStart = 62'135'596'800 * TicksPerSecond; // 1970, counted from the year 1

struct sADData {
    int64_t lastPlayTime = 0;
    int32_t count = 0;
};

std::string KeyOf(const std::string& flag, int64_t user_id)
{
    return flag + std::to_string(user_id);
}

// Stored as "TICKS+COUNT".
std::optional<sADData> Read(const std::string& flag, int64_t user_id)
{
    const auto text = engine::preferences::GetText(KeyOf(flag, user_id));
    const char* end = text.data() + text.size();
    sADData data;
    const auto time = std::from_chars(text.data(), end, data.lastPlayTime);
    if (time.ec != std::errc() || time.ptr == end || *time.ptr != '+')
        return {};
    const auto count = std::from_chars(time.ptr + 1, end, data.count);
    return count.ec == std::errc() && count.ptr == end ? std::optional(data) : std::nullopt;
}

int32_t CountOfToday(const std::optional<sADData>& data, int64_t now)
{
    return data && data->lastPlayTime / TicksPerDay == now / TicksPerDay ? data->count : 0;
}

} // namespace

int64_t CADUtil::Now()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return UnixStart + (int64_t(now) + local.tm_gmtoff) * TicksPerSecond;
}

void CADUtil::RecordData(const std::string& flag, int64_t user_id, int32_t addCount)
{
    const auto now = Now();
    const auto count = CountOfToday(Read(flag, user_id), now) + addCount;
    engine::preferences::SetText(KeyOf(flag, user_id), fmt::format("{}+{}", now, count));
}

bool CADUtil::CanPlayWithMaxCount(const std::string& flag, int64_t user_id, int32_t maxCount)
{
    const auto now = Now();
    const auto data = Read(flag, user_id);
    const bool bClockWasSetBack = data && data->lastPlayTime > now;
    return maxCount != 0 && !bClockWasSetBack && CountOfToday(data, now) < maxCount;
}

bool CADUtil::CanPlayWithCD(const std::string& flag, int64_t user_id, int32_t minute)
{
    const auto data = Read(flag, user_id);
    if (!data)
        return true;
    const auto passed = Now() - data->lastPlayTime;
    return passed >= 0 && passed >= minute * TicksPerMinute;
}

bool CADUtil::CanPlay(const std::string& flag)
{
    const int64_t user_id = CAccountUtil::user_id();
    return CanPlayWithMaxCount(flag, user_id, CPlatformUtil::AD_GetMaxTime(flag)) &&
           CanPlayWithCD(flag, user_id, CPlatformUtil::AD_GetCDMinute(flag));
}
