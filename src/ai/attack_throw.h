#pragma once

#include "ai/attack_shoot.h"
#include "ai/monster_root.h"
#include "combat/monster_shell.h"

// Throws or spits something: so far as its numbers say, or else to where its target stands.
template <class Thrown>
class CMonsterState_AttackThrow : public CMonsterState_AttackShoot {
public:
    using CMonsterState_AttackShoot::CMonsterState_AttackShoot;

protected:
    // What a species has to say about it.
    virtual void Prepare(typename Thrown::Data&) const {}

    void OnAttackEventCallback() override
    {
        const engine::Object* pTarget = m_pOwner->GetCurTarget();
        if (!pTarget)
            return;
        const float fToTarget = glm::distance(Position(), pTarget->Position());
        typename Thrown::Data data;
        static_cast<sFlyObjData&>(data) = {Position(), Facing(),
                                           My().nAttackDist > 0 ? ToWorld(My().nAttackDist) : fToTarget,
                                           ToWorld(My().nAmmoFlySpeed)};
        if constexpr (std::is_base_of_v<CFlyObj_MonsterShell, Thrown>) {
            data.fightData = MakeFightData();
            data.arrayBuff = My().arrayBuff;
        }
        Prepare(data);
        CFlyObj::Launch<Thrown>(My().szTemplate, data);
    }
    void OnAttackEndCallback() override { m_aim.End(); }
};
