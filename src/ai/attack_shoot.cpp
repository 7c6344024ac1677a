#include "ai/attack_shoot.h"

#include "ai/monster_root.h"
#include "combat/fly_obj.h"
#include "core/space/geometry.h"
#include "engine/app/random.h"

void FireAmmo(const sBehaviorTuning::sShoot& shoot, glm::vec2 v2Pos, glm::vec2 v2Dir, sFightData fightData)
{
    fightData.v2AttackDir = v2Dir;
    CFlyObj::Launch<CFlyObj_Ammo>(
        shoot.szTemplate, {{v2Pos, v2Dir, ToWorld(shoot.nAttackDist), ToWorld(shoot.nAmmoFlySpeed)}, fightData});
}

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
    const float fAstray = engine::Random(-My().fDelayAngle / 2, My().fDelayAngle / 2);
    FireAmmo(My(), Position(), CVectorUtil::RotationMatrix(Facing(), fAstray), MakeFightData());
}
