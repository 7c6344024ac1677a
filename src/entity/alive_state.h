#pragma once

#include "engine/object/callback.h"

#include <cstdint>
#include <memory>
#include <vector>

class CCharacter;
class CMonster;
struct sAliveTriggerConfig;

enum class eMonsterAliveState : int32_t { Live = 0, DeadBody = 1, Dead = 2, End = 3 };

// What a monster is between its birth and its return: it lives, lies there to be searched, and is gone until all that
// brings it back has come to pass. It has one object for each, and goes round in this order.
class CMonsterAliveState_Base : public engine::Tracked {
public:
    static std::unique_ptr<CMonsterAliveState_Base> Make(eMonsterAliveState eState, CMonster& master);

    // The next one is entered before this one has its exit.
    void Exit();
    void Enter();
    // Something happened to the monster, or this character does something with it.
    void Trigger(CCharacter* pInitiator);
    // From now on nothing reaches it.
    virtual void Release() { DropRefs(); }

    eMonsterAliveState GetState() const { return m_eState; }

protected:
    CMonsterAliveState_Base(CMonster& master, eMonsterAliveState eState) : m_master(master), m_eState(eState) {}

    virtual void OnEnter() {}
    virtual void OnKeep(CCharacter* pInitiator) = 0;
    virtual void OnExit() {}
    bool IsCurrent() const;

    CMonster& m_master;

private:
    const eMonsterAliveState m_eState;
};

// Until it has no health left.
class CMonsterAliveState_Live : public CMonsterAliveState_Base {
public:
    explicit CMonsterAliveState_Live(CMonster& master) : CMonsterAliveState_Base(master, eMonsterAliveState::Live) {}

private:
    void OnKeep(CCharacter* pInitiator) override;
};

// Whoever touches it looks through what it has on it. It is there until it is empty; most don't wait for the player to come
// back to the place either.
class CMonsterAliveState_DeadBody : public CMonsterAliveState_Base {
public:
    explicit CMonsterAliveState_DeadBody(CMonster& master)
        : CMonsterAliveState_Base(master, eMonsterAliveState::DeadBody)
    {}

private:
    void OnEnter() override;
    void OnKeep(CCharacter* pInitiator) override;
    void OnExit() override;
    void CreateDropItem(const CCharacter* pInitiator);
    void OnCollectEnd();

    engine::Token m_exitScene;
    engine::Token m_enterScene;
};

// Something that must come to pass so many times before a monster is back. The monster's save keeps the count.
class CAliveTrigger : public engine::Tracked {
public:
    // None for a kind that isn't known.
    static std::unique_ptr<CAliveTrigger> Make(CMonster& master, const sAliveTriggerConfig& config);

    // False, and the log is told, when its row makes no sense.
    virtual bool Active() = 0;
    void Shutdown() { m_waiting.End(); }
    bool IsReached() const;
    void Recycle();

    CAliveTrigger(CMonster& master, const sAliveTriggerConfig& config) : m_master(master), m_config(config) {}

protected:
    void TriggerOnce();

    CMonster& m_master;
    const sAliveTriggerConfig& m_config;
    engine::Token m_waiting;
};

class CMonsterAliveState_Dead : public CMonsterAliveState_Base {
public:
    explicit CMonsterAliveState_Dead(CMonster& master);
    void Release() override;

private:
    void OnEnter() override;
    void OnKeep(CCharacter* pInitiator) override;
    void OnExit() override;
    bool IsReach() const;
    void ExitIfReached(); // unless there is nothing to wait for: then only somebody else can bring it back

    std::vector<std::unique_ptr<CAliveTrigger>> m_listAliveTrigger;
    engine::Token m_exitScene;
};
