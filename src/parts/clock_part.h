#pragma once

#include "core/event/handler.h"
#include "entity/director.h"
#include "entity/part_needs.h"

// A time of the game's world, or a span of it.
class CGameTime {
public:
    static constexpr int32_t MINUTE = 60;
    static constexpr int32_t HOUR = 3600;
    static constexpr int32_t DAY = 86400;

    explicit CGameTime(int32_t nSecond = 0) : m_nTimeSecond(nSecond) {}
    int32_t GetSecond() const { return m_nTimeSecond; }
    int32_t GetMin() const { return m_nTimeSecond / MINUTE; } // all of them, not those of the hour
    int32_t GetHour() const { return m_nTimeSecond / HOUR; }
    int32_t GetDay() const { return m_nTimeSecond / DAY; } // the first one is 0
    // "07:30", and from the second day on "1:07:30".
    static std::string GetFormatString(int32_t nSecond);
    // In a text that has places for the day, the hour and the minute.
    std::string In(int32_t nTextID) const;

private:
    int32_t m_nTimeSecond;
};

// The clock of the world: a minute of the game is a second of the player's. It calls those who live by it, as others do
// with core/event/listen.h: a method of someone, until its token ends it or its owner is gone.
//
//   m_hunger = pClock->EachHalfHour(*this, &CLifePart::GetHungry); // void GetHungry(int32_t nHalfHours);
//   m_end = pClock->SubClockEnd(nSecond, *this, &CBuff::End);
class CClockPart : public CPart<CDirector, DirectorPart_ClockPart>, public IClockPart {
public:
    using IClockPart::SLOT;

    bool Active() override;
    void DisActive() override { m_ticking.End(); }

    CGameTime GetTime() const;
    int32_t GetGameMinutes() const override { return GetTime().GetMin(); }
    // When the present half hour began.
    CGameTime GetTimeWithGap() const { return CGameTime(GetTime().GetSecond() / GAP * GAP); }
    // Whatever passes is passed at once: who is called learns how much that was.
    void AddTime(CGameTime Time);

    // Whenever time passes, the lowest priority first. Nobody asks for it yet.
    template <class Owner, class Method>
    engine::Token EachPass(Owner& owner, Method method, eClockPriority ePriority = eClockPriority::Null)
    {
        return SubClockReal(
            {owner, method}, [&owner, method](int32_t) { (owner.*method)(); }, ePriority);
    }

    // As often paused, as often resumed. Nobody asks for it yet.
    void PauseClock() { ++m_PauseClock; }
    void ResumeClock() { m_PauseClock = std::max(0, m_PauseClock - 1); }

private:
    static constexpr float TICK = 1; // real seconds
    static constexpr int32_t GAP = 1800;

    struct sClockGap : BaseCore::sHandler<void(int32_t)> {
        using sHandler::sHandler;
        eClockPriority ePriority{};
    };
    using GapList = std::vector<std::shared_ptr<sClockGap>>; // in the order in which they are called
    struct sClockEnd : BaseCore::sHandler<void()> {
        using sHandler::sHandler;
        int32_t nEndTime = 0;
    };

    engine::Token SubClockGap(const BaseCore::CHandlerID& id, std::function<void(int32_t)> handler,
                              eClockPriority ePriority) override;
    engine::Token SubClockReal(const BaseCore::CHandlerID& id, std::function<void(int32_t)> handler,
                               eClockPriority ePriority);
    engine::Token SubEnd(const BaseCore::CHandlerID& id, std::function<void()> handler, int32_t nEndTime) override;
    template <class IsBefore>
    static engine::Token Insert(GapList& listClock, const BaseCore::CHandlerID& id,
                                std::function<void(int32_t)> handler, eClockPriority ePriority, IsBefore isBefore);
    void OnTick();
    void OnTimePass(int32_t nOldTime, int32_t nNewTime);

    int32_t m_PauseClock = 0;
    GapList m_listGapClock;
    GapList m_listRealClock;
    std::vector<std::shared_ptr<sClockEnd>> m_listEndClock; // the newest first
    engine::Token m_ticking;
};
