#include "ai/flee.h"
#include "creatures/known.h"
#include "creatures/people/trader.h"
#include "entity/npc.h"
#include "script/dialog.h"

// He asks what one thinks of the new bridge. When he has heard it he thanks, goes his way, and is never seen again.

namespace {

constexpr sBehaviorTuning QUENBY_COMMENT{.Dist_FindTarget = 400, .Dist_nEnterQuitFight = 400, .nTalk_nRange = 400};
constexpr float TALK_TIME = 6;

struct CMonsterState_Partrol_QuenbyComment : CMonsterState_Partrol_Bussinessman {
protected:
    bool CheckSceneGrid() override { return false; }
};

class CMonsterState_Talk_QuenbyComment : public CMonsterState_Movement {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        StopDestination();
        m_listening += EachFrame(*this, &CMonsterState_Talk_QuenbyComment::LookAtTarget);
        m_listening += Every(TALK_TIME, *this, &CMonsterState_Talk_QuenbyComment::ShowHeadTalk);
        ShowHeadTalk();
    }

private:
    void ShowHeadTalk() { m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Talk); }
};

// A last word, a look at his papers, and then he walks.
class CMonsterState_Flee_QuenbyComment : public CMonsterState_FleePoint {
protected:
    void OnActive() override
    {
        CMonsterState_Movement::OnActive();
        StopDestination();
        m_listening += After(1, *this, &CMonsterState_Flee_QuenbyComment::ShowHeadTalk);
        m_listening += After(TALK_TIME, *this, &CMonsterState_Flee_QuenbyComment::StartFlee);
    }
    void StartFlee() override { SetDestination({.v2TargetPos = Target(), .eType = eMoveType::Walk}); }
    void OnDestinationReached(bool bArrived) override
    {
        CMonsterState_FleePoint::OnDestinationReached(bArrived);
        GoToExitState();
    }

private:
    void ShowHeadTalk() { m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Flee); }
};

// He goes to the next village, so there is no body.
class CMonsterState_Dead_QuenbyComment : public CMonsterState_Dead {
protected:
    void OnActive() override;
};

} // namespace

struct CMonsterBehaviorData_QuenbyComment : CBehaviorDataOf<QUENBY_COMMENT> {};

class CNPCRoot_QuenbyComment : public CNPCRoot {
public:
    enum eMonsterFSMState { Partrol, Talk, Flee, Dead };

    bool CanOperateTalk() const override { return !m_bFinishTalk; }
    void OnClickOperate() override
    {
        m_bIsAsking |= ShowWnd(sDialogData{THREE_QUESTIONS, {*this, &CNPCRoot_QuenbyComment::OnTalkEnd}});
    }
    // The world may have been saved while he was on his way.
    void Active() override
    {
        const auto* pNpc = dynamic_cast<const CNPC*>(GetMonster());
        if (m_bFinishTalk || !pNpc || pNpc->IsCanExchange(THREE_QUESTIONS))
            return CNPCRoot::Active();
        Vanish();
        Hide();
    }
    // Whoever leaves the place before him doesn't meet him again either.
    void Release() override
    {
        if (m_bIsAsking && GetMonster() && !IsGone())
            Vanish();
        CNPCRoot::Release();
    }

    // A mere body would be there again after a load.
    void Vanish()
    {
        GetFightPart()->DeadSelf();
        if (GetMonster()->GetCurAliveStateEnum() == eMonsterAliveState::DeadBody)
            GetMonster()->GetCurAliveState()->Exit();
    }

protected:
    void CreateFSMState(CMachine& machine) override
    {
        const float fFindDist = ToWorld(GetBehaviorData().Tuning().Dist_FindTarget);
        machine.AddState<CMonsterState_Partrol_QuenbyComment>(Partrol)
            .To<CTransition_RealTime_DistToTargetLOS>(Talk, 0.5f, fFindDist, eCompareType::LessOrEqual)
            .To<CTransitionBase_MsgEvent>(Flee, eMSG::Player_FinishComment);
        machine.AddState<CMonsterState_Talk_QuenbyComment>(Talk)
            .To<CTransition_RealTime_DistToTargetLOS>(Partrol, 0.5f, fFindDist, eCompareType::Greater)
            .To<CTransitionBase_MsgEvent>(Flee, eMSG::Player_FinishComment);
        machine.AddState<CMonsterState_Flee_QuenbyComment>(Flee, Dead);
        machine.AddState<CMonsterState_Dead_QuenbyComment>(Dead);
    }

private:
    static constexpr int32_t THREE_QUESTIONS = 10000; // a save keeps them among what he has exchanged

    // However it ended. Who is held just then doesn't hear the event, and goes when he is let go.
    void OnTalkEnd()
    {
        m_bFinishTalk = true;
        if (auto* pNpc = dynamic_cast<CNPC*>(GetMonster()))
            pNpc->RecordExchangeID(THREE_QUESTIONS);
        Fire<eMSG::Player_FinishComment>();
        SetCurState(Flee);
    }

    bool m_bIsAsking = false;
    bool m_bFinishTalk = false;
};

void CMonsterState_Dead_QuenbyComment::OnActive()
{
    static_cast<CNPCRoot_QuenbyComment&>(*m_pOwner).Vanish();
    m_pOwner->Hide();
}

static const Known<CMonsterBehaviorData_QuenbyComment, CNPCRoot_QuenbyComment> s_known;
