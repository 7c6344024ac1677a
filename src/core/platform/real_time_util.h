#pragma once

#include <cstdint>
#include <optional>

// A clock that the player can't set: the server's time at the login, moved on by the time that the device has been
// running since. Without a login it is the device's own. Times are seconds since 1970.
class CRealTimeUtil {
public:
    static CRealTimeUtil& Instance();

    void SetLoginTime(int64_t loginTime);
    void RecordDeviceLaunchTimeWhenLogin() { m_nDeviceLaunchTime = GetCurDeviceLaunchTime(); }
    static int32_t GetCurDeviceLaunchTime();
    int32_t GetSecondFromStartTime(int64_t startTime) const;

private:
    std::optional<int64_t> m_timeLogin;
    int32_t m_nDeviceLaunchTime = 0;
};
