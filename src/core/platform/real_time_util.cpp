#include "core/platform/real_time_util.h"

#include "core/platform/android_jni.h"

#include <ctime>
#include <limits>

CRealTimeUtil& CRealTimeUtil::Instance()
{
    static CRealTimeUtil s_instance;
    return s_instance;
}

void CRealTimeUtil::SetLoginTime(int64_t loginTime)
{
    m_timeLogin = loginTime;
    RecordDeviceLaunchTimeWhenLogin();
}

int32_t CRealTimeUtil::GetCurDeviceLaunchTime()
{
    return CAndroidJni::GetTimeSincePhoneLaunch();
}

int32_t CRealTimeUtil::GetSecondFromStartTime(int64_t startTime) const
{
    const int64_t now =
        m_timeLogin ? *m_timeLogin + (GetCurDeviceLaunchTime() - m_nDeviceLaunchTime) : int64_t(std::time(nullptr));
    using Limits = std::numeric_limits<int32_t>;
    return int32_t(std::clamp<int64_t>(now - startTime, Limits::min(), Limits::max()));
}
