#include "core/platform/platform_util.h"

#include "core/text/language_mgr.h"
#include "engine/app/log.h"

namespace {

struct sAdvertLimit {
    std::string_view szFlag;
    int32_t nMaxTime;
    int32_t nCDMinute;
};
constexpr sAdvertLimit AdvertLimits[] = {
    {"ad_hp", 3, 24},
    {"ad_zb", 4, 0},
};

// Any other advert is never offered.
sAdvertLimit LimitOf(std::string_view szFlag)
{
    for (const auto& limit : AdvertLimits) {
        if (limit.szFlag == szFlag)
            return limit;
    }
    return {szFlag, 0, std::numeric_limits<int32_t>::max()};
}

} // namespace

void CPlatformUtil::RequestBindAccount()
{
    try {
        CAndroidJni::RequestShowUserCenter();
    } catch (const std::exception& error) {
        engine::log::Info("Platform: {}", error.what());
    }
}

void CPlatformUtil::AskForStorage()
{
    constexpr int32_t nWhy = 110;
    if (IsChannel_Pavrin() && !HavePermission_WriteRead())
        RequestPermission_WriteRead(TextOf(nWhy));
}

int32_t CPlatformUtil::AD_GetMaxTime(std::string_view szFlag)
{
    return LimitOf(szFlag).nMaxTime;
}

int32_t CPlatformUtil::AD_GetCDMinute(std::string_view szFlag)
{
    return LimitOf(szFlag).nCDMinute;
}
