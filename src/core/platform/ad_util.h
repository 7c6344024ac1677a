#pragma once

#include <cstdint>
#include <string>

// How often each advert may be offered to a user: so many times a day, and not too soon after the last one. The
// counters are preferences and survive a restart. One that can't be read counts as none.
class CADUtil {
public:
    static void RecordData(const std::string& flag, int64_t user_id, int32_t addCount);
    static bool CanPlayWithMaxCount(const std::string& flag, int64_t user_id, int32_t maxCount); // a day
    static bool CanPlayWithCD(const std::string& flag, int64_t user_id, int32_t minute);
    // Both, by the platform's limits, for whoever is logged in.
    static bool CanPlay(const std::string& flag);

    // The device's local time, in 100 ns since the year 1.
    static int64_t Now();
};
