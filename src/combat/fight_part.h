#pragma once

#include "combat/fight_data.h"
#include "core/event/listen.h"
#include "entity/entity_unit.h"
#include "entity/part_needs.h"

// What makes a unit able to fight: its hit points, whom it fights, who fights it, and which groups it comes to help. Every
// blow in the game arrives in Hit(). A unit without hit points is dead; what else there is to death, its kind says.
class CFightPart : public CPart<CEntityUnit, UnitPart_FightPart>, public IFightPart {
public:
    using IFightPart::SLOT;

    bool Active() override;
    void DisActive() override;

    virtual void Hit(const sFightData& data);
    // Only the buffs of a blow.
    void AddBuff(const sFightData& data);

    int32_t GetCurHP() const;
    int32_t GetMaxHP() const override;
    virtual bool IsDead() const { return GetCurHP() < 1; }
    void FillHP() override { AddHP(GetMaxHP()); }
    virtual void AddHP(int32_t nValue);
    // The blow that did it, if there was one.
    virtual void ReduceHP(int32_t nValue, const sFightData* pData = nullptr);
    virtual void ReduceHPByBuff(int32_t nValue) { ReduceHP(nValue); }

    // Whom it fights; 0 for nobody. SetAttackingTarget() also puts it on the list of that one's observers.
    void SetCurTarget(uint64_t uTargetUID) { m_uCurTarget = uTargetUID; }
    void SetAttackingTarget(uint64_t uTargetUID);
    void RemoveCurTarget();
    uint64_t GetCurTarget() const { return m_uCurTarget; }
    bool HasTarget() const { return m_uCurTarget != 0; }

    // Who fights it.
    virtual void AddObserver(uint64_t uUID);
    virtual void RemoveObserver(uint64_t uUID) { std::erase(m_listObserver, uUID); }
    const std::vector<uint64_t>& GetObserverList() const { return m_listObserver; }

    // The group that helps it, and those that it helps. 0 is none.
    int32_t GetBelongGroup() const;
    void SetBelongGroup(int32_t nGroupID);
    void InsertOberserGroup(int32_t nGroupID);
    const std::vector<int32_t>& GetOberserGroupList() const { return m_listObserverGroup; }

protected:
    bool OnCreate() override;
    void OnRelease() override { LeaveObservedTarget(); }
    virtual void OnDead(const sFightData* /*pData*/) {}

    std::vector<uint64_t> m_listObserver;

private:
    void OnUnitDead(const eMSG::sUnitDead& dead);
    void LeaveObservedTarget();

    uint64_t m_uCurTarget = 0;
    uint64_t m_uObservedTarget = 0; // who was told of it; 0 for nobody
    std::vector<int32_t> m_listObserverGroup;
    engine::Token m_unitDead;
};

// Who is met in the place that the player is in: its units and the player's character. None for everybody else.
CEntityUnit* FindUnitInScene(uint64_t uUID);
