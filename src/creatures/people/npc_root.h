#pragma once

#include "ai/machine.h"

// Whoever can be talked to, traded with, and searched when he is dead. He talks as long as he is well; who hurt him more than
// nWarnningHPPercent allows hears no more from him.
class CNPCRoot : public CMonsterRoot {
public:
    void Create() override;

    // Shows what one can do with him; both turn to each other.
    void OnClickOperate() override;
    bool CanShowOperate() const override { return IsActive() && (CanOperatePickUp() || CanOperateTalk()); }
    virtual bool CanOperateTalk() const;

    // Traders greet when they come up to the player, and not again until they have been back on patrol.
    bool CanGreet() const { return m_nGreetTimeLock == 0; }
    void AddGreetTime() { ++m_nGreetTimeLock; }
    void ReduceGreetTime() { m_nGreetTimeLock = std::max(0, m_nGreetTimeLock - 1); }

protected:
    void CreateFSMState(CMachine&) override {}
    bool IsWell() const { return GetHPPercent() > GetBehaviorData().Tuning().nWarnningHPPercent; }

private:
    bool m_bCanShowTalkByConfig = false;
    int32_t m_nGreetTimeLock = 0;
};

struct CMonsterBehaviorData_NPC : CMonsterBehaviorData {};

// Somebody who only walks about and stops to talk. Nobody fights him.
class CNPCRoot_Main : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Talk };
    bool CanShowOperate() const override { return true; }

protected:
    void CreateFSMState(CMachine& machine) override;
};

// The player begins to talk to it, or has done with it.
template <eMSG::EVENT EVENT>
class CTransition_ByTalk : public CTransitionBase_MsgEvent {
public:
    CTransition_ByTalk() : CTransitionBase_MsgEvent(EVENT) {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override
    {
        const auto* pTalk = pData ? pData->Get<EVENT>() : nullptr;
        return pTalk && pTalk->uTarget == Owner().GetUID() && !Owner().GetFightPart()->IsDead();
    }
};
struct CTransition_NPCMain_Partrol_Talk : CTransition_ByTalk<eMSG::Game_Character_EnterTalkState> {};
struct CTransition_NPCMain_Talk_Partrol : CTransition_ByTalk<eMSG::Game_Character_ExitTalkState> {};

// Turns to whom it talks to, once.
class CMonsterState_Talk_NPCMain : public CMonsterState_Movement {
protected:
    void OnActive() override;
};
