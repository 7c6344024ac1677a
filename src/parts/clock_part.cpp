#include "parts/clock_part.h"

#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "data/fields/director.h"

static const CPartMaker<CClockPart> s_maker{eEntityType::Director};

std::string CGameTime::GetFormatString(int32_t nSecond)
{
    const std::string szTime = fmt::format("{:02}:{:02}", nSecond % DAY / HOUR, nSecond % HOUR / MINUTE);
    return nSecond < DAY ? szTime : fmt::format("{}:{}", nSecond / DAY, szTime);
}

std::string CGameTime::In(int32_t nTextID) const
{
    return TextOf(nTextID, GetDay(), fmt::format("{:02}", GetHour() % 24), fmt::format("{:02}", GetMin() % 60));
}

bool CClockPart::Active()
{
    m_ticking = Every(TICK, *this, &CClockPart::OnTick);
    return true;
}

// After a long frame it doesn't catch up.
void CClockPart::OnTick()
{
    if (m_PauseClock == 0)
        AddTime(CGameTime(CGameTime::MINUTE));
}

CGameTime CClockPart::GetTime() const
{
    return CGameTime(Owner().GetPropNum(CPropValue::Original, DirectorField_GameTime));
}

void CClockPart::AddTime(CGameTime Time)
{
    const CGameTime Old = GetTime();
    const CGameTime New(Old.GetSecond() + Time.GetSecond());
    Owner().SetPropNum(CPropValue::Original, DirectorField_GameTime, New.GetSecond());
    if (Old.GetDay() != New.GetDay())
        Fire<eMSG::Game_GameTime_PassDay>({Old.GetDay(), New.GetDay()});
    OnTimePass(Old.GetSecond(), New.GetSecond());
}

// Copies are walked, since buffs and effects end here and take others with them.
void CClockPart::OnTimePass(int32_t nOldTime, int32_t nNewTime)
{
    const int32_t nGapNum = nNewTime / GAP - nOldTime / GAP;
    const auto call = [](const auto& pClock, auto... args) {
        engine::Guard([&] { return "the clock of " + pClock->id.GetOwnerName(); }, [&] { pClock->call(args...); });
    };
    const auto callAll = [&](GapList& listClock, int32_t nNum) {
        std::erase_if(listClock, [](const auto& pClock) { return !pClock->IsOn(); });
        for (const auto& pClock : std::vector(listClock)) {
            if (pClock->IsOn())
                call(pClock, nNum);
        }
    };
    if (nGapNum > 0)
        callAll(m_listGapClock, nGapNum);
    callAll(m_listRealClock, 1);
    std::erase_if(m_listEndClock, [](const auto& pClock) { return !pClock->IsOn(); });
    for (const auto& pClock : std::vector(m_listEndClock)) {
        if (!pClock->IsOn() || pClock->nEndTime >= nNewTime)
            continue;
        pClock->End(); // and may begin anew in its own call
        call(pClock);
    }
}

// `isBefore` says which of two priorities is called first.
template <class IsBefore>
engine::Token CClockPart::Insert(GapList& listClock, const BaseCore::CHandlerID& id,
                                 std::function<void(int32_t)> handler, eClockPriority ePriority, IsBefore isBefore)
{
    for (const auto& pClock : listClock) {
        if (pClock->id == id)
            pClock->End(); // the new place holds
    }
    const auto pNew = std::make_shared<sClockGap>(id, std::move(handler));
    pNew->ePriority = ePriority;
    const auto isLater = [&](const auto& pClock) { return isBefore(ePriority, pClock->ePriority); };
    listClock.insert(std::ranges::find_if(listClock, isLater), pNew);
    return engine::Token(*pNew);
}

engine::Token CClockPart::SubClockGap(const BaseCore::CHandlerID& id, std::function<void(int32_t)> handler,
                                      eClockPriority ePriority)
{
    return Insert(m_listGapClock, id, std::move(handler), ePriority, std::greater<>());
}

engine::Token CClockPart::SubClockReal(const BaseCore::CHandlerID& id, std::function<void(int32_t)> handler,
                                       eClockPriority ePriority)
{
    return Insert(m_listRealClock, id, std::move(handler), ePriority, std::less<>());
}

engine::Token CClockPart::SubEnd(const BaseCore::CHandlerID& id, std::function<void()> handler, int32_t nEndTime)
{
    const auto isSame = [&](const auto& pClock) { return pClock->IsOn() && pClock->id == id; };
    auto found = std::ranges::find_if(m_listEndClock, isSame);
    if (found == m_listEndClock.end())
        found = m_listEndClock.insert(m_listEndClock.begin(), std::make_shared<sClockEnd>(id, std::move(handler)));
    (*found)->nEndTime = nEndTime;
    return engine::Token(**found);
}
