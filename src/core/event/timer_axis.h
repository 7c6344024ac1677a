#pragma once

#include "engine/object/tracked.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace BaseCore {

struct ITimerHandler {
    virtual void OnTimer(int32_t dwEventID) = 0;
    const engine::Tracked m_timerLife; // a handler that is destroyed is forgotten silently
};

// Calls back after a time in seconds: once, some times, or for ever (0). A handler tells its timers apart by the small ids
// that it chose. Times are rounded up to the next walk of the axis, 16 ms at least.
//
//   CClientGlobal::Instance()->GetTimerAxis().SubTimer(1, 0.5f, this, 3); // OnTimer(1), three times, every half second
class ITimerAxis {
public:
    virtual ~ITimerAxis() = default;
    virtual bool Create() = 0;
    virtual void Release() = 0;
    // False when the handler already has a timer of this id.
    virtual bool SubTimer(int32_t nID, float fTime, ITimerHandler* handler, int32_t nCallTimes = 0,
                          std::string_view szLog = {}) = 0;
    // False for a handler that never started a timer.
    virtual bool UnSubTimer(int32_t nID, ITimerHandler* handler) = 0;
    virtual void CheckTimer(float fDt) = 0;
};

// A wheel of slots, 16 ms each: starting a timer and walking a frame cost the same however many there are.
class CTimerAxis : public ITimerAxis {
public:
    bool Create() override;
    void Release() override;
    bool SubTimer(int32_t nID, float fTime, ITimerHandler* handler, int32_t nCallTimes = 0,
                  std::string_view szLog = {}) override;
    bool UnSubTimer(int32_t nID, ITimerHandler* handler) override;
    // What a timer throws is logged; the others are called all the same.
    void CheckTimer(float fDt) override;

private:
    struct sTimer {
        int32_t dwTimerID;
        ITimerHandler* handler;
        engine::AnyRef life;
        int64_t dwInterval;
        int32_t dwCallTimes;
        int64_t dwLastCallTick;
        size_t dwGridIndex = 0;
        bool bRunning = false;
        bool bRemove = false;
    };
    using TimerRef = std::shared_ptr<sTimer>; // a walk keeps what it is calling
    using TimerList = std::vector<TimerRef>;

    static constexpr int64_t TIME_GRID = 16;
    static constexpr int64_t CHECK_FREQUENCY = 16;
    static constexpr size_t ARRAY_LENGTH = 45000;

    static size_t SlotOf(int64_t dwTick) { return size_t(dwTick / TIME_GRID) % ARRAY_LENGTH; }
    void WalkSlot(size_t nSlot);
    void Call(const TimerRef& timer);
    void Remove(const TimerRef& timer);

    std::unordered_map<ITimerHandler*, TimerList> m_DicTimer;
    std::vector<TimerList> m_TimerAxis;
    int64_t m_dwLastCheckTick = 0;
    int64_t m_dwCurTime = 0;
};

} // namespace BaseCore
