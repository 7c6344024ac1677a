#pragma once

#include "core/event/handler.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace BaseCore {

// Calls back after a time in seconds: once, some times, or for ever (0). Times are rounded up to the next walk of the axis,
// 16 ms at least. It is a wheel of slots, 16 ms each: starting a timer and walking a frame cost the same however many
// there are. core/event/listen.h is how one uses it.
class CTimerAxis {
public:
    CTimerAxis() : m_TimerAxis(ARRAY_LENGTH) {}

    // One that waits already goes on waiting as it does. In its last call it no longer waits, and may be started anew.
    engine::Token SubTimer(const CHandlerID& id, std::function<void()> handler, float fTime, int32_t nCallTimes = 0);
    // What a timer throws is logged; the others are called all the same.
    void CheckTimer(float fDt);
    void Release();

private:
    struct sTimer : sHandler<void()> {
        using sHandler::sHandler;
        int64_t dwInterval = 0;
        int32_t dwCallTimes = 0;
        int64_t dwLastCallTick = 0;
    };
    using TimerList = std::vector<std::shared_ptr<sTimer>>;

    static constexpr int64_t TIME_GRID = 16;
    static constexpr int64_t CHECK_FREQUENCY = 16;
    static constexpr size_t ARRAY_LENGTH = 45000;

    TimerList& SlotOf(int64_t dwTick) { return m_TimerAxis[size_t(dwTick / TIME_GRID) % ARRAY_LENGTH]; }
    void WalkSlot(TimerList& slot);
    void Call(sTimer& timer);

    std::unordered_map<CHandlerID, engine::Ref<sTimer>, CHandlerID::Hash> m_DicTimer;
    std::vector<TimerList> m_TimerAxis;
    int64_t m_dwLastCheckTick = 0;
    int64_t m_dwCurTime = 0;
};

} // namespace BaseCore
