#pragma once

#include "ai/transitions.h"

// The same way, but only while its health is above so many percent, or no longer above them.
template <class Transition, bool bAbove>
class CTransition_HP : public Transition {
public:
    template <class... Args>
    explicit CTransition_HP(int32_t nHPPercent, Args... args) : Transition(args...), m_nHPPercent(nHPPercent)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override
    {
        return (this->Owner().GetHPPercent() > m_nHPPercent) == bAbove && Transition::CheckAchieve(pData);
    }

private:
    const int32_t m_nHPPercent;
};

// Nothing drives it: its state asks when it looks round.
class CTransition_Asked : public CTransitionBase {
public:
    void Active() override {}

protected:
    bool CheckAchieve(const BaseCore::CEventData*) override { return true; }
};

// It was hit, and keeps the enemy whom it has.
class CTransition_Event_Hurt : public CTransitionBase_MsgEvent {
public:
    CTransition_Event_Hurt() : CTransitionBase_MsgEvent(eMSG::Game_Unit_OnHit) {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override
    {
        const auto* pHit = pData ? pData->Get<eMSG::Game_Unit_OnHit>() : nullptr;
        return pHit && pHit->uUnitUID == Owner().GetUID() && !Owner().GetFightPart()->IsDead();
    }
};

class CTransition_RealTime_HasTarget : public CTransitionBase_RealTime {
public:
    using CTransitionBase_RealTime::CTransitionBase_RealTime;

protected:
    bool CheckAchieve(const BaseCore::CEventData*) override { return Owner().GetCurTarget(); }
};
