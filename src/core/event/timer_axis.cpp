#include "core/event/timer_axis.h"

#include "engine/app/guard.h"

namespace BaseCore {

bool CTimerAxis::Create()
{
    m_TimerAxis.assign(ARRAY_LENGTH, {});
    return true;
}

void CTimerAxis::Release()
{
    for (const auto& [handler, listTimer] : m_DicTimer) {
        for (const TimerRef& timer : listTimer)
            timer->bRemove = true;
    }
    m_TimerAxis.clear();
    m_DicTimer.clear();
}

bool CTimerAxis::SubTimer(int32_t nID, float fTime, ITimerHandler* handler, int32_t nCallTimes, std::string_view)
{
    if (!handler || m_TimerAxis.empty())
        return false;
    TimerList& listTimer = m_DicTimer[handler];
    // The address may have belonged to a handler that is gone.
    for (const TimerRef& timer : TimerList(listTimer)) {
        if (!timer->life)
            Remove(timer);
    }
    if (std::any_of(listTimer.begin(), listTimer.end(), [&](const TimerRef& timer) { return timer->dwTimerID == nID; }))
        return false;
    const int64_t dwInterval = int64_t(std::max(fTime, 0.016f) * 1000);
    const auto timer =
        std::make_shared<sTimer>(sTimer{nID, handler, handler->m_timerLife, dwInterval, nCallTimes, m_dwLastCheckTick});
    timer->dwGridIndex = SlotOf(timer->dwLastCallTick + dwInterval);
    listTimer.push_back(timer);
    TimerList& slot = m_TimerAxis[timer->dwGridIndex];
    slot.insert(slot.begin(), timer);
    return true;
}

bool CTimerAxis::UnSubTimer(int32_t nID, ITimerHandler* handler)
{
    const auto found = m_DicTimer.find(handler);
    if (found == m_DicTimer.end())
        return false;
    for (const TimerRef& timer : TimerList(found->second)) {
        if (timer->dwTimerID != nID)
            continue;
        timer->bRemove = true;
        if (!timer->bRunning)
            Remove(timer);
    }
    return true;
}

void CTimerAxis::Remove(const TimerRef& timer)
{
    timer->bRemove = true;
    if (m_TimerAxis.empty())
        return;
    std::erase(m_TimerAxis[timer->dwGridIndex], timer);
    std::erase(m_DicTimer[timer->handler], timer);
}

void CTimerAxis::CheckTimer(float fDt)
{
    m_dwCurTime += int64_t(fDt * 1000);
    if (m_dwCurTime - m_dwLastCheckTick < CHECK_FREQUENCY)
        return;
    const int64_t dwPrevious = std::exchange(m_dwLastCheckTick, m_dwCurTime);
    // A step of more than a turn passes every slot once.
    const int64_t nSlots = std::min(m_dwCurTime / TIME_GRID - dwPrevious / TIME_GRID, int64_t(ARRAY_LENGTH));
    for (int64_t i = 0; i < nSlots && !m_TimerAxis.empty(); ++i)
        WalkSlot(SlotOf(dwPrevious + i * TIME_GRID));
}

// A callback may start and stop any timer, its own included.
void CTimerAxis::WalkSlot(size_t nSlot)
{
    if (m_TimerAxis[nSlot].empty())
        return;
    for (const TimerRef& timer : TimerList(m_TimerAxis[nSlot])) {
        if (!timer->life)
            Remove(timer);
        else if (!timer->bRemove && m_dwLastCheckTick - timer->dwLastCallTick >= timer->dwInterval)
            Call(timer);
    }
}

void CTimerAxis::Call(const TimerRef& timer)
{
    timer->bRunning = true;
    const auto who = [&] {
        return timer->life ? "a timer of " + engine::ReadableName(typeid(*timer->handler)) : "a timer";
    };
    engine::Guard(who, [&] { timer->handler->OnTimer(timer->dwTimerID); });
    timer->bRunning = false;
    if (timer->bRemove || timer->dwCallTimes == 1) {
        Remove(timer);
        return;
    }
    timer->dwCallTimes = std::max(timer->dwCallTimes - 1, 0);
    timer->dwLastCallTick = m_dwLastCheckTick;
    std::erase(m_TimerAxis[timer->dwGridIndex], timer);
    timer->dwGridIndex = SlotOf(m_dwLastCheckTick + timer->dwInterval);
    m_TimerAxis[timer->dwGridIndex].push_back(timer);
}

} // namespace BaseCore
