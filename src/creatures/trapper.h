#pragma once

#include "ai/attack_sector_front.h"
#include "ai/attack_shoot.h"
#include "combat/fly_obj.h"
#include "creatures/hunter.h"

// A trap in the air. Its template holds a creature ready, and where it lands, that gets up.
class CFlyObj_TrapCarrier : public CFlyObj {
public:
    using Data = sFlyObjData;

    void OnFrame() override;
    void OnDestroyed() override;
    // It harms nobody any more, in the air or on the ground.
    void Break();

protected:
    friend void Register(engine::ClassOf<CFlyObj_TrapCarrier>&);

    virtual int32_t GetMonsterConfigID() const = 0;

private:
    friend class CFlyObj;

    void OnAchieveEndPos() override;

    Data m_data;
    engine::Ref<engine::Object> m_pFlying;
    engine::Ref<engine::Object> m_pLanded;
    engine::Ref<CMonster> m_pMonster;
};

// Throws one to where his target stands.
template <class Carrier>
class CMonsterState_ThrowTrap : public CMonsterState_AttackShoot {
public:
    using CMonsterState_AttackShoot::CMonsterState_AttackShoot;

protected:
    void OnAttackEventCallback() override
    {
        const sBehaviorTuning::sShoot& shoot = My();
        if (const engine::Object* pTarget = m_pOwner->GetCurTarget())
            CFlyObj::Launch<Carrier>(
                shoot.szTemplate,
                {Position(), Facing(), glm::distance(Position(), pTarget->Position()), ToWorld(shoot.nAmmoFlySpeed)});
    }
    void OnAttackEndCallback() override { m_aim.End(); }
};
