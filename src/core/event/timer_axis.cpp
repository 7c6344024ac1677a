#include "core/event/timer_axis.h"

#include "engine/app/guard.h"

namespace BaseCore {

engine::Token CTimerAxis::SubTimer(const CHandlerID& id, std::function<void()> handler, float fTime, int32_t nCallTimes)
{
    engine::Ref<sTimer>& known = m_DicTimer[id];
    if (known)
        return engine::Token(*known);
    const auto pTimer = std::make_shared<sTimer>(id, std::move(handler));
    known = *pTimer;
    pTimer->dwInterval = int64_t(std::max(fTime, 0.016f) * 1000);
    pTimer->dwCallTimes = nCallTimes;
    pTimer->dwLastCallTick = m_dwLastCheckTick;
    TimerList& slot = SlotOf(m_dwLastCheckTick + pTimer->dwInterval);
    slot.insert(slot.begin(), pTimer);
    return engine::Token(*pTimer);
}

void CTimerAxis::Release()
{
    for (const auto& [id, pTimer] : m_DicTimer) {
        if (pTimer)
            pTimer->End();
    }
    m_DicTimer.clear();
    for (TimerList& slot : m_TimerAxis)
        slot.clear();
}

void CTimerAxis::CheckTimer(float fDt)
{
    m_dwCurTime += int64_t(fDt * 1000);
    if (m_dwCurTime - m_dwLastCheckTick < CHECK_FREQUENCY)
        return;
    const int64_t dwPrevious = std::exchange(m_dwLastCheckTick, m_dwCurTime);
    // A step of more than a turn passes every slot once.
    const int64_t nSlots = std::min(m_dwCurTime / TIME_GRID - dwPrevious / TIME_GRID, int64_t(ARRAY_LENGTH));
    for (int64_t i = 0; i < nSlots; ++i)
        WalkSlot(SlotOf(dwPrevious + i * TIME_GRID));
}

// A callback may start and stop any timer, its own included. What it starts comes into a later slot.
void CTimerAxis::WalkSlot(TimerList& slot)
{
    if (slot.empty())
        return;
    TimerList listLater;
    for (const auto& pTimer : std::exchange(slot, {})) {
        if (pTimer->IsOn() && m_dwLastCheckTick - pTimer->dwLastCallTick < pTimer->dwInterval) {
            listLater.push_back(pTimer); // a long time: the axis turns on past it
            continue;
        }
        if (pTimer->IsOn())
            Call(*pTimer);
        if (pTimer->IsOn())
            SlotOf(m_dwLastCheckTick + pTimer->dwInterval).push_back(pTimer);
        else if (const auto known = m_DicTimer.find(pTimer->id);
                 known != m_DicTimer.end() && (!known->second || known->second == pTimer.get()))
            m_DicTimer.erase(known); // it has ended, or its owner is gone
    }
    slot.insert(slot.end(), listLater.begin(), listLater.end());
}

void CTimerAxis::Call(sTimer& timer)
{
    if (timer.dwCallTimes == 1)
        timer.End();
    timer.dwCallTimes = std::max(timer.dwCallTimes - 1, 0);
    timer.dwLastCallTick = m_dwLastCheckTick;
    engine::Guard([&] { return "a timer of " + timer.id.GetOwnerName(); }, timer.call);
}

} // namespace BaseCore
