#pragma once

#include "ai/attack_sector_front.h"
#include "ai/attack_shoot.h"
#include "combat/fly_obj.h"
#include "creatures/hunter.h"

// A trap in the air. Its template holds a creature ready, and where it lands, that gets up.
class CFlyObj_TrapCarrier : public CFlyObj {
public:
    using Data = sFlyObjData;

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
protected:
    void OnAttackEventCallback() override
    {
        const sBehaviorTuning::sShoot& shoot = Tuning().Attack_Shoot;
        if (const engine::Object* pTarget = m_pOwner->GetCurTarget())
            CFlyObj::Launch<Carrier>(
                shoot.szTemplate,
                {Position(), Facing(), glm::distance(Position(), pTarget->Position()), ToWorld(shoot.nAmmoFlySpeed)});
    }
    void OnAttackEndCallback() override { m_aim.End(); }
};

// Those who throw them. They strike wide, and each of two other attacks comes after so many seconds of hunting.
template <class Attack2, class Attack3>
class CTrapperRoot : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Seek, Attack_1, Attack_2, Attack_3, QuitFight, Dead };

    CTrapperRoot(float fAttack_2, float fAttack_3) : m_fAttack_2(fAttack_2), m_fAttack_3(fAttack_3) {}

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .template To<CTransition_RealTime_DistToTargetLOS>(Seek, 0.2f, ToWorld(tuning.Dist_nEnterSeek),
                                                               eCompareType::Less)
            .template To<CTransition_Event_OnHit>(Seek)
            .template To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_Seek>(Seek, Attack_1)
            .template To<CTransition_RealTime_DistToLastPartrolPos>(
                QuitFight, 0.2f, ToWorld(tuning.Dist_nEnterQuitFight), eCompareType::Greater)
            .template To<CTransitionBase_TimeCount>(Attack_2, 0.3f, m_fAttack_2)
            .template To<CTransitionBase_TimeCount>(Attack_3, 0.2f, m_fAttack_3);
        machine.AddState<CMonsterState_AttackSectorFront>(Attack_1, Seek);
        machine.AddState<Attack2>(Attack_2, Seek);
        machine.AddState<Attack3>(Attack_3, Seek);
        machine.AddState<CMonsterState_QuitFight_AddHpToMax>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }

private:
    const float m_fAttack_2;
    const float m_fAttack_3;
};
