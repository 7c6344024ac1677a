#pragma once

#include "ai/attack_base.h"
#include "ai/dead_state.h"
#include "ai/machine.h"
#include "ai/partrol_state.h"
#include "ai/warning_state.h"

// Lets one more out, beside its mother. Who helps her helps it, and it helps them. None when its row or its template is missing.
CMonsterRoot* LetOut(const CMonsterRoot& mother, int32_t nConfigID, std::string_view szTemplate,
                     const sPartrolData& partrol);

// What nests and eggs have in common: nothing pushes them, and their template says whom they let out.
class CMonsterBehaviorData_Rooted : public CMonsterBehaviorData {
public:
    const sBehaviorTuning& Tuning() const override { return m_tuning; }

    int32_t nConfigID = 0;
    std::string szPrefabName;

protected:
    sBehaviorTuning m_tuning{.Dist_HitMove = 0, .Dist_DeadMove = 0};
};
void Register(engine::ClassOf<CMonsterBehaviorData_Rooted>& c);

// Stands there. Whatever it does, the place puts it to sleep when the player is far away, and wakes it.
class CMonsterState_Partrol_Rooted : public CMonsterState_Partrol_TargetDistLOS {
protected:
    void OnCreate() override;
    void StartPartrol() override { m_pOwner->PlayIdle(); }
    bool CheckSceneGrid() override;
};

// --- Nests: there is always more where that came from

class CMonsterBehaviorData_Brood : public CMonsterBehaviorData_Rooted {
public:
    void OnCreated() override;

    int32_t nPerNumber = 0;       // let out at a time,
    int32_t nMaxNumber = 0;       // and alive at once
    int32_t nDist_FindGarget = 0; // it sees so far,
    int32_t nDist_QuitFight = 0;  // and forgets who is farther away than this
    float fAttackWait_Min = 0;    // seconds between one time and the next
    float fAttackWait_Max = 0;
};
void Register(engine::ClassOf<CMonsterBehaviorData_Brood>& c);

class CBroodRoot : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Attack, QuitFight, Dead };

    // Lets out so many while it lives and fewer than its nMaxNumber are alive; or, if told so, in any case.
    void CreateMonster(int32_t nNumber, bool bAlsoWhenFull = false);

private:
    bool CanCreateMonster();

    std::vector<engine::Ref<CMonster>> m_listMonster;
};

// Some at once, and more after every wait. That goes on when the fight is over, until the nest sleeps or has a new one.
class CMonsterState_Attack_Brood : public CMonsterState_Act {
protected:
    void EnterAttackState() override { StartRoutine(StartCreateMonster()); }

private:
    engine::Routine StartCreateMonster();

    bool m_bFirstEnter = true; // the first ones of its life don't wait
};

class CMonsterState_QuitFight_Brood : public CMonsterState_QuitFight {
protected:
    void OnActive() override;
};

// --- Eggs: they open once, and are gone

class CMonsterBehaviorData_Egg : public CMonsterBehaviorData_Rooted {
public:
    void OnCreated() override { m_tuning.Dist_FindTarget = nDist_FindTarget; }

    int32_t nCreateNumber = 0;
    float fCreateTime = 0;                      // seconds that it takes,
    int32_t nDist_FindTarget = 0;               // and who has to be so near before they begin
    int32_t nCreateMonster_Partrol_Area = 0;    // they stay so near,
    float fCreateMonster_Partrol_PauseTime = 0; // and rest so long wherever they come
};
void Register(engine::ClassOf<CMonsterBehaviorData_Egg>& c);

// The same, but it opens after its time, whether or not somebody is near.
class CMonsterState_Partrol_Egg : public CMonsterState_Partrol_TargetDistLOS {
protected:
    void OnActive() override;
    void StartPartrol() override { m_pOwner->PlayIdle(); }
    bool CheckSceneGrid() override { return false; }
};

class CMonsterState_Attack_Egg : public CMonsterState_Act {
public:
    CMonsterState_Attack_Egg() : CMonsterState_Act(1, {.fChargeTime = 1, .fDoTime = 0.5f}) {}

protected:
    void EnterAttackState() override { DrawBack(); }
    void OnAttackEventCallback() override;
};

template <class PartrolState, class AttackState, bool bWaitsForSomebody = false>
class CEggRoot : public CMonsterRoot {
public:
    enum eMonsterFSMState { Partrol, Attack, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        auto partrol = machine.AddState<PartrolState>(Partrol, Attack);
        if (bWaitsForSomebody)
            partrol
                .template To<CTransition_RealTime_DistToTargetLOS>(
                    Attack, 0.3f, ToWorld(GetBehaviorData().Tuning().Dist_FindTarget), eCompareType::Less)
                .template To<CTransition_Event_OnHit>(Attack);
        machine.AddState<AttackState>(Attack, Dead);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};
