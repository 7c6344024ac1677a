#pragma once

#include "core/event/emsg.h"
#include "engine/object/callback.h"

#include <map>
#include <memory>
#include <vector>

class CPlotCommandGroup;

// One row of a plot, with the time at which it comes. What it does is a plain record with its arguments, in which a
// function for each moment that matters to it stands:
//
//   struct CPlotCommand_Cinema_MovePlayer {
//       float fTimeLength;          // the first member of all that take time
//       void OnTrigger();           // or OnTrigger(CPlotCommandGroup& plot)
//       void OnUpdate(float fDt);   // every frame, from that in which it was triggered on
//       void OnEnd();               // when its time is over, and when the plot is stopped before
//       void OnMissed();            // when the plot is stopped before it was triggered: the story may build on it
//   };
class CPlotCommand {
public:
    virtual ~CPlotCommand() = default;

    // A frame of its plot, which stands at fNow.
    void Step(CPlotCommandGroup& plot, float fNow, float fDt);
    void Stop();
    bool HasCome() const { return m_bIsTrigger; }
    bool IsOver() const { return m_bIsFinished; }

protected:
    CPlotCommand(float fTriggerTime, float fTimeLength) : m_fTriggerTime(fTriggerTime), m_fTimeLength(fTimeLength) {}

private:
    virtual void OnTrigger(CPlotCommandGroup& plot) = 0;
    virtual void OnUpdate(float fDt) = 0;
    virtual void OnEnd() = 0;
    virtual void OnMissed() = 0;

    const float m_fTriggerTime;
    const float m_fTimeLength;
    float m_fTimeCount = 0;
    bool m_bIsTrigger = false;
    bool m_bIsFinished = false;
};

// A scripted scene: rows that come at their times, in the order in which they stand. Its clock stands still while somebody
// holds it. A script is a class whose constructor lists the rows:
//
//   struct CPlotGroup_Bihusuo_1101 : CPlotCommandGroup {
//       CPlotGroup_Bihusuo_1101() : CPlotCommandGroup(13)
//       {
//           Add<CPlotCommand_CinematicMode_Active>(0, false);
//           Add<CPlotCommand_Dialog>(6, Reply{1100});
//       }
//   };
//   const CPlotMaker<CPlotGroup_Bihusuo_1101> s_1101(1101);
class CPlotCommandGroup : public engine::Tracked {
public:
    // Holds the clock until what it returns is called. Holds add up.
    engine::Callback<void()> Hold();
    // The same, until this happens.
    void HoldUntil(eMSG::EVENT eEvent);
    bool IsPause() const { return m_nPause > 0 || !m_listHold.empty(); }

protected:
    // In seconds. A row that comes later never does, and the log tells.
    explicit CPlotCommandGroup(float fTimeLength) : m_fTimeLength(fTimeLength) {}

    template <class Command, class... Args>
    void Add(float fTriggerTime, Args... args);

private:
    friend class CPlotCommandMgr;

    // Somebody for whom the clock stands still.
    struct sHold : engine::Tracked {
        explicit sHold(CPlotCommandGroup& owner) : plot(owner) {}
        void Release();
        CPlotCommandGroup& plot;
    };

    void Update(float fDt);
    bool EachRow(bool (CPlotCommand::*is)() const) const;
    void Stop();

    const float m_fTimeLength;
    float m_fTimeCount = 0;
    std::vector<std::unique_ptr<CPlotCommand>> m_listCommand;
    std::vector<std::unique_ptr<sHold>> m_listHold;
    int m_nPause = 0; // holds of those outside of it
    engine::Callback<void()> m_onEndCallback;
};

// Plays one plot at a time. Whatever a plot has taken from the player and can't give back itself, since another one or the
// player's death came between, is given back as soon as none plays any more.
class CPlotCommandMgr {
public:
    // In place of the current plot, which ends. The callback comes when this one has ended, whatever ended it, unless the
    // player leaves the world. False when there is no such plot.
    static bool Play(int32_t nPlotID, engine::Callback<void()> onEnd = {});
    static bool IsPlaying() { return s_pCurPlotGroup != nullptr; }
    static inline engine::Event<> OnEnded; // one has ended; another one may play already
    // For those outside of the plot. As often paused, as often resumed. Nobody asks for it yet.
    static void PauseCurPlot();
    static void ResumeCurPlot();
    static void BreakOffCurPlot();
    // After its last row a plot still takes a moment, in which the player may go about already.
    static void EndIfOver();
    // So much of the current plot at once, as far as nobody holds it.
    static void PlayOn(float fSeconds);
    // The world is left: nothing more happens in it, and the screen is as it was before.
    static void Leave();

private:
    friend class CPlotCommandGroup;

    static void StopCurPlot();
    static void Finish(CPlotCommandGroup& plot);
    static void GiveBack();
    static void PlayAtOnce(int32_t nPlotID);

    static inline std::shared_ptr<CPlotCommandGroup> s_pCurPlotGroup;
    static inline bool s_bOwes = false; // a plot was stopped before its end
};

// Makes the plots by their numbers.
class CPlotGroupFactory {
public:
    // No story has these numbers. The rows of the first give back to the player whatever a plot may take; those of the
    // second end what a stopped one was saying and showing.
    static constexpr int32_t GIVE_BACK = -1, CLEAR_STAGE = -2;

    // None for a number that no plot has.
    static std::shared_ptr<CPlotCommandGroup> GetPlotGroup(int32_t nID);
    static bool HasPlot(int32_t nID) { return Makers().contains(nID); }

private:
    template <class>
    friend struct CPlotMaker;
    using Make = std::shared_ptr<CPlotCommandGroup> (*)();

    static std::map<int32_t, Make>& Makers();
};

template <class Plot>
struct CPlotMaker {
    explicit CPlotMaker(int32_t nID)
    {
        CPlotGroupFactory::Makers()[nID] = []() -> std::shared_ptr<CPlotCommandGroup> {
            return std::make_shared<Plot>();
        };
    }
};

// --- How a record becomes a row

template <class Command>
class CPlotRow final : public CPlotCommand {
public:
    CPlotRow(float fTriggerTime, const Command& command)
        : CPlotCommand(fTriggerTime, TimeLength(command)), m_command(command)
    {}

private:
    static float TimeLength(const Command& command)
    {
        if constexpr (requires { command.fTimeLength; })
            return command.fTimeLength;
        return 0;
    }
    void OnTrigger(CPlotCommandGroup& plot) override
    {
        if constexpr (requires { m_command.OnTrigger(plot); })
            m_command.OnTrigger(plot);
        else if constexpr (requires { m_command.OnTrigger(); })
            m_command.OnTrigger();
    }
    void OnUpdate(float fDt) override
    {
        if constexpr (requires { m_command.OnUpdate(fDt); })
            m_command.OnUpdate(fDt);
    }
    void OnEnd() override
    {
        if constexpr (requires { m_command.OnEnd(); })
            m_command.OnEnd();
    }
    void OnMissed() override
    {
        if constexpr (requires { m_command.OnMissed(); })
            m_command.OnMissed();
    }

    Command m_command;
};

template <class Command, class... Args>
void CPlotCommandGroup::Add(float fTriggerTime, Args... args)
{
    m_listCommand.push_back(std::make_unique<CPlotRow<Command>>(fTriggerTime, Command(args...)));
}
