#pragma once

#include "ai/monster_root.h"

// What takes creatures from one state to another. Many do something beside answering, whether they fire or not: they take
// up a target, and note that there is a fight.

// --- Events

// It is dead.
class CTransition_AnyState_Dead : public CTransitionBase_MsgEvent {
public:
    CTransition_AnyState_Dead() : CTransitionBase_MsgEvent(eMSG::Game_Unit_Dead) {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// It was hit: whoever did it is its enemy from now on.
class CTransition_Event_OnHit : public CTransitionBase_MsgEvent {
public:
    CTransition_Event_OnHit() : CTransitionBase_MsgEvent(eMSG::Game_Unit_OnHit) {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// Somebody of a group that it watches fights: it helps, if it has no enemy of its own.
class CTransition_Event_GroupAttack : public CTransitionBase_MsgEvent {
public:
    CTransition_Event_GroupAttack() : CTransitionBase_MsgEvent(eMSG::Game_Unit_GroupAttack) {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// Somebody of a group that it watches was killed: it turns on whoever did it.
class CTransition_GroupAttack_MemberDead : public CTransitionBase_MsgEvent {
public:
    CTransition_GroupAttack_MemberDead() : CTransitionBase_MsgEvent(eMSG::Game_Unit_Dead) {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// --- Distances, in units of the world

class CTransitionBase_RealTime_Dist : public CTransitionBase_RealTime {
public:
    CTransitionBase_RealTime_Dist(float fSubTime, float fCompareDist, eCompareType eCompare)
        : CTransitionBase_RealTime(fSubTime), m_fCompareDist(fCompareDist), m_eCompare(eCompare)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
    virtual std::optional<float> Measure() const = 0;

private:
    const float m_fCompareDist;
    const eCompareType m_eCompare;
};

class CTransition_RealTime_DistToTarget : public CTransitionBase_RealTime_Dist {
public:
    using CTransitionBase_RealTime_Dist::CTransitionBase_RealTime_Dist;

protected:
    std::optional<float> Measure() const override;
};

// Only while it sees him.
class CTransition_RealTime_DistToTargetLOS : public CTransition_RealTime_DistToTarget {
public:
    using CTransition_RealTime_DistToTarget::CTransition_RealTime_DistToTarget;

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// Looks in every frame.
class CTransition_Update_DistToTarget : public CTransitionBase_Update {
public:
    CTransition_Update_DistToTarget(float fCompareDist, eCompareType eCompare)
        : m_fCompareDist(fCompareDist), m_eCompare(eCompare)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;

private:
    const float m_fCompareDist;
    const eCompareType m_eCompare;
};

// How far it is from home.
class CTransition_RealTime_DistToLastPartrolPos : public CTransitionBase_RealTime_Dist {
public:
    using CTransitionBase_RealTime_Dist::CTransitionBase_RealTime_Dist;

protected:
    std::optional<float> Measure() const override;
};

// It is weak, and its enemy is near.
class CTransition_RealTime_LessEqualHpAndDist : public CTransitionBase_RealTime {
public:
    CTransition_RealTime_LessEqualHpAndDist(float fSubTime, float fCompareDist, int32_t nCompareHPPercent)
        : CTransitionBase_RealTime(fSubTime), m_fCompareDist(fCompareDist), m_nCompareHPPercent(nCompareHPPercent)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;

private:
    const float m_fCompareDist;
    const int32_t m_nCompareHPPercent;
};

class CTransition_RealTime_NoTarget : public CTransitionBase_RealTime {
public:
    using CTransitionBase_RealTime::CTransitionBase_RealTime;

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// So many seconds without a blow.
class CTransition_Mix_TimeQuitFight : public CTransitionBase_Event_Time {
public:
    explicit CTransition_Mix_TimeQuitFight(float fQuitFightTime)
        : CTransitionBase_Event_Time(1, eMSG::Game_Unit_OnHit), m_fQuitFightTime(fQuitFightTime)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
    void OnExecute(const BaseCore::CEventData& data) override;

private:
    const float m_fQuitFightTime;
};

// --- Those who care whether their whole group still lives. What the plain transition does beside answering, it does here
// in either case.

template <class Transition, bool bAllAlive>
class CTransition_OfGroup : public Transition {
public:
    using Transition::Transition;

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override
    {
        return Transition::CheckAchieve(pData) && this->Owner().GetFightPart()->IsGroupMemberAllAlive() == bAllAlive;
    }
};
struct CTransition_GroupAttack_AllAlive : CTransition_OfGroup<CTransition_Event_GroupAttack, true> {};
struct CTransition_GroupAttack_NotAllAlive : CTransition_OfGroup<CTransition_Event_GroupAttack, false> {};
struct CTransition_GroupAttack_OnHit_AllAlive : CTransition_OfGroup<CTransition_Event_OnHit, true> {};
struct CTransition_GroupAttack_OnHit_NotAllAlive : CTransition_OfGroup<CTransition_Event_OnHit, false> {};
struct CTransition_GroupAttack_DistToTarget_AllAlive : CTransition_OfGroup<CTransition_RealTime_DistToTargetLOS, true> {
    using CTransition_OfGroup::CTransition_OfGroup;
};
struct CTransition_GroupAttack_DistToTarget_NotAllAlive
    : CTransition_OfGroup<CTransition_RealTime_DistToTargetLOS, false> {
    using CTransition_OfGroup::CTransition_OfGroup;
};
