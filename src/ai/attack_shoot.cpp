#include "ai/attack_shoot.h"

#include "ai/monster_root.h"
#include "combat/fly_obj.h"
#include "core/space/geometry.h"
#include "engine/app/random.h"

void CMonsterState_AttackShoot::EnterAttackState()
{
    Aim();
    CMonsterState_AttackBase::EnterAttackState();
}

void CMonsterState_AttackShoot::OnAttackEventCallback()
{
    if (m_pOwner->GetCurTarget())
        Shoot();
}

void CMonsterState_AttackShoot::Shoot() const
{
    const sBehaviorTuning::sShoot& shoot = My();
    const float fAstray = engine::Random(-shoot.fDelayAngle / 2, shoot.fDelayAngle / 2);
    const glm::vec2 v2Dir = CVectorUtil::RotationMatrix(Facing(), fAstray);
    sFightData fightData = MakeFightData();
    fightData.v2AttackDir = v2Dir;
    CFlyObj::Launch<CFlyObj_Ammo>(
        shoot.szTemplate, {{Position(), v2Dir, ToWorld(shoot.nAttackDist), ToWorld(shoot.nAmmoFlySpeed)}, fightData});
}
