#include "ai/warning_state.h"
#include "creatures/known.h"
#include "creatures/people/trader.h"
#include "engine/app/random.h"
#include "entity/played.h"

// People of the story who never raise a hand: one who only talks, one who warns, one who calls, waits or comes along, and one who
// gives himself up.

namespace {

constexpr sBehaviorTuning LAOTOU{
    .Dist_FindTarget = 400,
    .Warning_nRange = 200,
    .Warning_fTime_Min = 5,
    .Warning_fTime_Max = 8,
    .Seek_nStopDistance = 100,
    .Dist_nEnterQuitFight = 800,
};
constexpr sBehaviorTuning LIN{.Dist_FindTarget = 400, .Warning_nRange = 150, .Seek_nStopDistance = 100};
constexpr sBehaviorTuning LIN_CALL{.Warning_fTime_Min = 5, .Warning_fTime_Max = 10};
constexpr sBehaviorTuning ZHANGHAN{.Dist_nExitDefense = 600, .nWarnningHPPercent = 1};

} // namespace

struct CMonsterBehaviorData_Laotou : CBehaviorDataOf<LAOTOU> {};
struct CMonsterBehaviorData_Lin : CBehaviorDataOf<LIN> {};
struct CMonsterBehaviorData_Lin_Call : CBehaviorDataOf<LIN_CALL> {};
struct CMonsterBehaviorData_Xiaotou : CMonsterBehaviorData_NPC {};
struct CMonsterBehaviorData_Zhanghan : CBehaviorDataOf<ZHANGHAN> {};

// --- Facing somebody

class CMonsterState_Warning_Lin : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        if (m_pOwner->GetCurTarget())
            StartWarning();
    }
    virtual void StartWarning()
    {
        m_pOwner->PlayIdle();
        m_listening += EachFrame(*this, &CMonsterState_Warning_Lin::LookAtTarget);
    }
};

// With a word at once, and another every few seconds.
class CMonsterState_Warning_Laotou : public CMonsterState_Warning_Lin {
protected:
    void StartWarning() override
    {
        CMonsterState_Warning_Lin::StartWarning();
        m_listening += Every(engine::Random(Tuning().Warning_fTime_Min, Tuning().Warning_fTime_Max), *this,
                             &CMonsterState_Warning_Laotou::ShowHeadTalk);
        ShowHeadTalk();
    }

private:
    void ShowHeadTalk() { m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning); }
};

// To the player, wherever she is.
class CMonsterState_Warning_Lin_Call : public CMonsterState_Warning_Laotou {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        const CCharacter* pPlayer = Played::Character();
        m_pOwner->GetFightPart()->SetCurTarget(pPlayer ? pPlayer->GetUID() : 0);
        StartWarning();
    }
};

// --- Going after somebody

class CMonsterState_Seek_Laotou : public CMonsterState_Seek {
protected:
    bool RunTo(glm::vec2 v2Point) override
    {
        return SetDestination(
            {.v2TargetPos = v2Point, .fStoppingDist = ToWorld(Tuning().Seek_nStopDistance), .eType = eMoveType::Walk});
    }
};

class CMonsterState_QuitFight_Laotou : public CMonsterState_QuitFight {
protected:
    void GoHome(glm::vec2 v2Home) override { SetDestination({.v2TargetPos = v2Home, .eType = eMoveType::Walk}); }
};

// No hunt: nobody is called, and nobody feels attacked.
class CMonsterState_Seek_Lin : public CMonsterState_Seek {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        m_listening += Every(0.3f, *this, &CMonsterState_Seek_Lin::OnTimer);
        RunTo(Target());
    }
};

// --- Giving oneself up

class CMonsterState_Defense_Zhanghan : public CMonsterState_Defense_TortoiseWarm {
protected:
    void OnActive() override
    {
        constexpr float TALK_TIME = 5;
        CMonsterState_Defense_TortoiseWarm::OnActive();
        m_listening += Every(TALK_TIME, *this, &CMonsterState_Defense_Zhanghan::ShowHeadTalk);
        m_listening += EachFrame(*this, &CMonsterState_Defense_Zhanghan::LookAtTarget);
        ShowHeadTalk();
    }

private:
    void ShowHeadTalk() { m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Flee); }
};

// --- Who they are

// Warns whom he doesn't like, follows at a walk, and thinks better of it.
class CMonsterRoot_Laotou : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, QuitFight, Warning, Seek, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_TargetDistLOS>(Partrol)
            .To<CTransition_RealTime_DistToTargetLOS>(Warning, 0.5f, ToWorld(tuning.Dist_FindTarget),
                                                      eCompareType::Less)
            .To<CTransition_Event_OnHit>(Seek)
            .To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_Warning_Laotou>(Warning)
            .To<CTransition_RealTime_DistToTarget>(Seek, 0.1f, ToWorld(tuning.Warning_nRange), eCompareType::Greater)
            .To<CTransition_Event_GroupAttack>(Seek);
        machine.AddState<CMonsterState_Seek_Laotou>(Seek, Warning)
            .Leashed(QuitFight, 0.2f, tuning.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_QuitFight_Laotou>(QuitFight, Partrol);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

// Comes along with the player from the moment she has seen her.
class CNPCRoot_Lin : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Warning, Seek };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const sBehaviorTuning& tuning = GetBehaviorData().Tuning();
        machine.AddState<CMonsterState_Partrol_Bussinessman>(Partrol).To<CTransition_RealTime_DistToTargetLOS>(
            Warning, 0.5f, ToWorld(tuning.Dist_FindTarget), eCompareType::Less);
        machine.AddState<CMonsterState_Warning_Lin>(Warning).To<CTransition_RealTime_DistToTarget>(
            Seek, 0.3f, ToWorld(tuning.Warning_nRange), eCompareType::Greater);
        machine.AddState<CMonsterState_Seek_Lin>(Seek, Warning);
    }
};

// Stays where she is, and calls.
class CNPCRoot_Lin_Call : public CNPCRoot {
public:
    enum eMonsterFSMState { Warning };
    bool CanShowOperate() const override { return true; }
    bool CanOperateTalk() const override { return !GetFightPart()->IsDead(); } // however badly she was hurt

protected:
    void CreateFSMState(CMachine& machine) override { machine.AddState<CMonsterState_Warning_Lin_Call>(Warning); }
};

struct CNPCRoot_Lin_Stand : CNPCRoot_Main {};

// Waits to be talked to, and sleeps as long as the player is far away: others who only talk never do.
class CNPCRoot_Xiaotou : public CNPCRoot_Main {
protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.AddState<CMonsterState_Partrol>(Partrol).To<CTransition_NPCMain_Partrol_Talk>(Talk);
        machine.AddState<CMonsterState_Talk_NPCMain>(Talk).To<CTransition_NPCMain_Talk_Partrol>(Partrol);
    }
};

// Begs whoever struck him, for as long as that one is there.
class CNPCRoot_Zhanghan : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Talk, Defense, Dead };

protected:
    void CreateFSMState(CMachine& machine) override
    {
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_NoSceneGrid>(Partrol)
            .To<CTransition_Event_OnHit>(Defense)
            .To<CTransition_NPCMain_Partrol_Talk>(Talk);
        machine.AddState<CMonsterState_Talk_NPCMain>(Talk)
            .To<CTransition_NPCMain_Talk_Partrol>(Partrol)
            .To<CTransition_Event_OnHit>(Defense);
        machine.AddState<CMonsterState_Defense_Zhanghan>(Defense)
            .To<CTransition_RealTime_DistToTarget>(Partrol, 0.5f, ToWorld(GetBehaviorData().Tuning().Dist_nExitDefense),
                                                   eCompareType::Greater)
            .To<CTransition_RealTime_NoTarget>(Partrol, 0.5f);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
    }
};

static const Known<CMonsterBehaviorData_Laotou, CMonsterBehaviorData_Lin, CMonsterBehaviorData_Lin_Call,
                   CMonsterBehaviorData_Xiaotou, CMonsterBehaviorData_Zhanghan, CMonsterRoot_Laotou, CNPCRoot_Lin,
                   CNPCRoot_Lin_Call, CNPCRoot_Lin_Stand, CNPCRoot_Xiaotou, CNPCRoot_Zhanghan>
    s_known;
