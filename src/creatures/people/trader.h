#pragma once

#include "ai/attack_box_front.h"
#include "ai/attack_sector_front.h"
#include "ai/behavior_tuning.h"
#include "ai/dead_state.h"
#include "ai/partrol_state.h"
#include "ai/seek_state.h"
#include "ai/warning_state.h"
#include "creatures/hp_transition.h"
#include "creatures/people/npc_root.h"
#include "creatures/people/talking_attack.h"

// What traders, villagers and those at work have in common: they walk about, come up to the player and greet, warn who hits
// them, fight who hurts them in earnest, and go home when the player leaves.

// Somebody who would rather talk, and keeps a gun or a bow in the cupboard.
inline constexpr sBehaviorTuning NEIGHBOUR_WITH_A_GUN{
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 80,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_Shoot = {.fChargeTime = 0.5f,
                     .fDoTime = 0.8f,
                     .nAmmoFlySpeed = 2000,
                     .fDelayAngle = 15,
                     .nAttackDist = 400,
                     .szTemplate = "anim_ammo_munujian"},
    .Dist_nEnterQuitFight = 1000,
    .nTalk_nRange = 200,
};

class CMonsterState_Partrol_Bussinessman : public CMonsterState_Partrol_TargetDistLOS {
protected:
    void OnActive() override;
    void OnDestinationReached(bool bArrived) override;
    // He looks out for the player alone, whoever of the team that is; and for nobody while he has somebody in mind who is near, such
    // as who has struck him.
    void SeekTarget() override;

private:
    void PlayIdleAnimation();
};

// Comes near, greets, and faces the player from then on.
class CMonsterState_Talk_Bussinessman : public CMonsterState_Movement {
protected:
    void OnActive() override;
    void OnDestinationReached(bool bArrived) override;

private:
    void StartTalking();
    void Face();
};

class CMonsterState_Warning_Bussinessman : public CMonsterState_Movement {
protected:
    void OnActive() override;
};

// At a walk, and still knowing whom he talked to.
class CMonsterState_QuitFightWalk_Bussinessman : public CMonsterState_QuitFight {
protected:
    void OnActive() override;
    void OnDestinationReached(bool bArrived) override;
};

// Near enough to the player, and well enough to talk.
class CTransition_Bussinessman_Partrol_Talk : public CTransition_HP<CTransition_RealTime_DistToTarget, true> {
public:
    CTransition_Bussinessman_Partrol_Talk(float fSubTime, float fDist, int32_t nHPPercent)
        : CTransition_HP(nHPPercent, fSubTime, fDist, eCompareType::LessOrEqual)
    {}

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override;
};

// Whether the one whom he has in mind is of a side that his own one fights.
bool HasRival(const CNPCRoot& root);

// Only a rival is fought. Whom he talks to when somebody strikes him or his friends call isn't blamed for it.
template <class Transition>
class CTransition_ToRival : public Transition {
public:
    using Transition::Transition;

protected:
    bool CheckAchieve(const BaseCore::CEventData* pData) override
    {
        const auto& root = static_cast<const CNPCRoot&>(this->Owner());
        CFightPart& fight = *root.GetFightPart();
        const uint64_t uBefore = fight.GetCurTarget();
        if (!HasRival(root))
            fight.SetCurTarget(0);
        if (Transition::CheckAchieve(pData) && HasRival(root))
            return true;
        if (uBefore != 0 || !HasRival(root)) // else friends have called him: he joins them when near
            fight.SetCurTarget(uBefore);
        return false;
    }
};

// A blow that he can still laugh about, or not.
struct CTransition_Bussinessman_Talk_Warning : CTransition_HP<CTransition_Event_OnHit, true> {
    using CTransition_HP::CTransition_HP;
};
struct CTransition_Bussinessman_EnterSeek_OnHit : CTransition_ToRival<CTransition_HP<CTransition_Event_OnHit, false>> {
    using CTransition_ToRival::CTransition_ToRival;
};

struct CMonsterState_AttackSectorFront_Businessman : CTalkingAttack<CMonsterState_AttackSectorFront> {};
struct CMonsterState_AttackBoxFront_Businessman : CTalkingAttack<CMonsterState_AttackBoxFront> {};

// The machine of them all. Those of a village come to each other's help.
template <class AttackState, bool bGroup>
class CTraderRoot : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Talk, Warning, Seek, Attack, QuitFight_Walk, QuitFight_Run, Dead };

    // Nobody trades in a fight, or beside a dead friend.
    bool CanOperateTalk() const override
    {
        const CMonsterStateBase* pState = GetCurState();
        const int32_t nState = pState ? pState->GetStateID() : int32_t(Dead);
        return (nState <= Warning || nState == QuitFight_Walk) && CNPCRoot::CanOperateTalk() &&
               (!bGroup || GetFightPart()->IsGroupMemberAllAlive());
    }

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        const float fFindDist = ToWorld(tuning.Dist_FindTarget);
        const int32_t nHP = tuning.nWarnningHPPercent;
        machine.FromAny<CTransition_AnyState_Dead>(Dead);

        auto partrol = machine.AddState<CMonsterState_Partrol_Bussinessman>(Partrol);
        HelpGroup(partrol);
        if constexpr (bGroup)
            partrol.template To<CTransition_ToRival<CTransition_GroupAttack_DistToTarget_NotAllAlive>>(
                Seek, 0.4f, fFindDist, eCompareType::LessOrEqual);
        partrol.template To<CTransition_Bussinessman_Partrol_Talk>(Talk, 0.2f, fFindDist, nHP)
            .template To<CTransition_Bussinessman_EnterSeek_OnHit>(Seek, nHP);

        auto talk = machine.AddState<CMonsterState_Talk_Bussinessman>(Talk);
        talk.template To<CTransition_Bussinessman_Talk_Warning>(Warning, nHP)
            .template To<CTransition_Bussinessman_EnterSeek_OnHit>(Seek, nHP)
            .template To<CTransition_RealTime_DistToTarget>(QuitFight_Walk, 0.1f, fFindDist, eCompareType::Greater);
        HelpGroup(talk);

        auto warning = machine.AddState<CMonsterState_Warning_Bussinessman>(Warning, Talk);
        warning.template To<CTransition_Bussinessman_EnterSeek_OnHit>(Seek, nHP);
        HelpGroup(warning);

        machine.AddState<CMonsterState_Seek>(Seek, Attack).Leashed(QuitFight_Run, 0.2f, tuning.Dist_nEnterQuitFight);
        machine.AddState<AttackState>(Attack, Seek);

        auto home = machine.AddState<CMonsterState_QuitFightWalk_Bussinessman>(QuitFight_Walk, Partrol);
        HelpGroup(home);
        home.template To<CTransition_NPCMain_Partrol_Talk>(Talk);
        machine.AddState<CMonsterState_QuitFight>(QuitFight_Run, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }

private:
    template <class Exits>
    static void HelpGroup(Exits& exits)
    {
        if constexpr (bGroup)
            exits.template To<CTransition_ToRival<CTransition_GroupAttack_AllAlive>>(Seek);
    }
};
