#include "ai/dead_state.h"

#include "ai/monster_root.h"

void CMonsterState_Dead::OnActive()
{
    CMonsterState_Movement::OnActive();
    StopAllRoutines();
    // Who has lain there for a while doesn't fall again.
    const bool bFalls = m_pOwner->GetMonster()->GetCurAliveStateEnum() != eMonsterAliveState::DeadBody;
    m_pOwner->PlayAnim(eMonsterAnimationState::Dead, bFalls ? 1 : CMonsterAnimation::AT_ONCE, {},
                       {*this, &CMonsterState_Dead::OnDeadEndCallback});
    m_listening += On<eMSG::Game_Unit_DestroyDeadBody>(*this, &CMonsterState_Dead::OnExecute);
}

void CMonsterState_Dead::OnDeadEndCallback()
{
    if (m_pOwner->CanOperatePickUp())
        return;
    DestroyDeadBody();
    // A mere body would be there again whenever everybody is let go, or the player comes near.
    const CMonster& monster = *m_pOwner->GetMonster();
    if (monster.GetCurAliveStateEnum() == eMonsterAliveState::DeadBody)
        monster.GetCurAliveState()->Exit();
}

void CMonsterState_Dead::OnExecute(const eMSG::sUnit_DestroyDeadBody& destroy)
{
    if (destroy.uUnitUID == m_pOwner->GetUID())
        DestroyDeadBody();
}

void CMonsterState_Dead::DestroyDeadBody()
{
    m_pOwner->PlayAnim(eMonsterAnimationState::DestroyBody, 1, {}, {*this, &CMonsterState_Dead::OnDestroyEndCallback});
}

// It begins anew when it comes back. Who was called or let out doesn't, and leaves nothing behind.
void CMonsterState_Dead::OnDestroyEndCallback()
{
    CMonsterRoot& root = *m_pOwner;
    CMonster& monster = *root.GetMonster();
    if (!monster.CanSaveToDB() && monster.GetConfig().listAliveTrigger.empty())
        return monster.Release();
    GoToExitStateWithoutActive();
    root.ShutDown();
    root.GetWorldRoot()->SetActive(false);
}

void CMonsterState_Defense::OnActive()
{
    CMonsterState_Movement::OnActive();
    m_pOwner->PlayAnim(eMonsterAnimationState::Defense);
}

void CMonsterState_Defense_TortoiseWarm::OnBreakOff()
{
    CMonsterState_Defense::OnBreakOff();
    m_pOwner->GetFightPart()->RemoveCurTarget();
}

void CMonsterState_Standby::OnActive()
{
    CMonsterState_Movement::OnActive();
    m_pOwner->PlayIdle();
}
