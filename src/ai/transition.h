#pragma once

#include "core/event/listen.h"

class CMonsterRoot;

enum class eCompareType : int32_t {
    Less = 0,
    LessOrEqual = 1,
    Equal = 2,
    Greater = 3,
    GeraterOrEqual = 4,
    NotEqual = 5,
};
// What was measured stands on the left.
bool Compare(float fMeasured, eCompareType eCompare, float fWith);

// Watches one condition for a monster, and takes its machine to another state when that holds. It belongs to the state that
// it leads out of, or to the root, and watches as long as that is active. The kinds below say when it looks; a subclass says
// at what:
//
//   class CTransition_RealTime_NoTarget : public CTransitionBase_RealTime {
//   public:
//       using CTransitionBase_RealTime::CTransitionBase_RealTime; // its arguments are those of its row; see machine.h
//   protected:
//       bool CheckAchieve(const BaseCore::CEventData*) override { return !Owner().GetCurTarget(); }
//   };
class CTransitionBase : public engine::Tracked {
public:
    void Create(CMonsterRoot& owner, int32_t nTargetStateID);
    virtual void Active() = 0;
    void ShutDown() { m_watching.End(); }
    // Looks now, whatever its kind; true when the machine has gone on.
    bool Tick(const BaseCore::CEventData* pData = nullptr);

protected:
    // With the event that it heard, if there is one.
    virtual bool CheckAchieve(const BaseCore::CEventData* pData) = 0;
    virtual void OnTrigger() {}
    CMonsterRoot& Owner() const { return *m_pOwner; }

    CTokens m_watching;

private:
    CMonsterRoot* m_pOwner = nullptr;
    int32_t m_nTargetStateID = 0;
};

// Looks when its event is fired. By itself it leads on as soon as that has happened once.
class CTransitionBase_MsgEvent : public CTransitionBase {
public:
    explicit CTransitionBase_MsgEvent(eMSG::EVENT eEvent) : m_eEvent(eEvent) {}
    void Active() override { m_watching += On(m_eEvent, *this, &CTransitionBase_MsgEvent::OnExecute); }

protected:
    bool CheckAchieve(const BaseCore::CEventData*) override { return m_bReceiveMsg; }

private:
    void OnExecute(const BaseCore::CEventData& data);

    const eMSG::EVENT m_eEvent;
    bool m_bReceiveMsg = false;
};

// Looks every so many seconds.
class CTransitionBase_RealTime : public CTransitionBase {
public:
    explicit CTransitionBase_RealTime(float fSubTime) : m_fSubTime(fSubTime) {}
    void Active() override { m_watching += Every(m_fSubTime, *this, &CTransitionBase_RealTime::OnTimer); }

protected:
    bool CheckAchieve(const BaseCore::CEventData*) override { return true; }

private:
    void OnTimer() { Tick(); }

    const float m_fSubTime;
};

// Leads on every fNeedTime seconds, counted from the last time, or from the first look. Time in other states counts.
class CTransitionBase_TimeCount : public CTransitionBase_RealTime {
public:
    CTransitionBase_TimeCount(float fSubTime, float fNeedTime)
        : CTransitionBase_RealTime(fSubTime), m_fNeedTime(fNeedTime)
    {}
    void Active() override;

protected:
    bool CheckAchieve(const BaseCore::CEventData*) override;
    void OnTrigger() override;

private:
    const float m_fNeedTime;
    double m_fLastTime = 0; // 0: never yet
};

// Looks in every frame.
class CTransitionBase_Update : public CTransitionBase {
public:
    void Active() override { m_watching += EachFrame(*this, &CTransitionBase_Update::OnFrameCallback); }

protected:
    bool CheckAchieve(const BaseCore::CEventData*) override { return true; }

private:
    void OnFrameCallback() { Tick(); }
};

// Hears an event and looks every so many seconds.
class CTransitionBase_Event_Time : public CTransitionBase_RealTime {
public:
    CTransitionBase_Event_Time(float fSubTime, eMSG::EVENT eEvent)
        : CTransitionBase_RealTime(fSubTime), m_eEvent(eEvent)
    {}
    void Active() override;

protected:
    virtual void OnExecute(const BaseCore::CEventData&) {}

private:
    const eMSG::EVENT m_eEvent;
};
