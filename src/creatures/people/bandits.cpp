#include "ai/flee.h"
#include "ai/keep_distance.h"
#include "creatures/hunter.h"
#include "creatures/people/trader.h"

// The bandits of the hills camp together. Hit one and all of them come; let them be and most of them let you be.

namespace {

constexpr sBehaviorTuning SHANZEI{
    .Dist_FindTarget = 400,
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 60,
    .Attack_nComboMaxCount = 2,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_FrontSector =
        {.fChargeTime = 0.8f, .fDoTime = 0.5f, .nFrontDist = 120, .nFrontAngle = 125, .arrayBuff = {{{13, 30}}}},
    .Dist_nEnterQuitFight = 1500,
};
constexpr sBehaviorTuning SHANZEI_JINGGUN = Like(SHANZEI, [](sBehaviorTuning& t) {
    t.Attack_FrontSector = {.fChargeTime = 0.6f, .fDoTime = 0.5f, .nFrontDist = 110, .nFrontAngle = 120};
});
constexpr sBehaviorTuning SHANZEI2 = Like(SHANZEI, [](sBehaviorTuning& t) {
    t.AddHP_nAddHPPercent = 5;
    t.AddHP_fAddHPCycle = 10;
    t.Attack_nComboPercent = 100;
    t.Attack_FrontSector = {};
    t.Attack_FrontBox = {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nAttackDist = 180, .nAttackWidth = 50};
});
// The gamekeeper's men see far.
constexpr auto WATCHFUL = [](sBehaviorTuning& t) {
    t.Dist_FindTarget = t.Dist_nEnterSeek = 4000;
    t.Attack_FrontSector.arrayBuff = {};
    t.Dist_nEnterQuitFight = 3000;
};
constexpr sBehaviorTuning SHANZEI_GONGJIANBOSS = Like(SHANZEI, WATCHFUL);
constexpr sBehaviorTuning SHANZEI2_GONGJIANBOSS = Like(SHANZEI2, WATCHFUL);

struct sShanzei : sHunter {
    using Partrol = CMonsterState_Partrol_TargetDistLOS_AddHP;
    using Attack = CMonsterState_AttackSectorFront_Businessman;
    static constexpr float fSight = 0.2f;
    static constexpr bool bAvenges = true;
    static constexpr bool bHushed = true;
};
struct sShanzei_Beidong : sShanzei {
    static constexpr float fSight = 0;
};
struct sShanzei_Jinggun : sShanzei {
    using Attack = CMonsterState_AttackSectorFront;
};
struct sShanzei2 : sShanzei {
    using Attack = CMonsterState_AttackBoxFront_Businessman;
};
struct sShanzei2_Beidong : sShanzei2 {
    static constexpr float fSight = 0;
    static constexpr bool bAvenges = false;
};

} // namespace

struct CMonsterBehaviorData_Shanzei : CBehaviorDataOf<SHANZEI> {};
struct CMonsterBehaviorData_Shanzei_Beidong : CBehaviorDataOf<SHANZEI> {};
struct CMonsterBehaviorData_Shanzei_Jinggun : CBehaviorDataOf<SHANZEI_JINGGUN> {};
struct CMonsterBehaviorData_Shanzei_Jinggun_Beidong : CBehaviorDataOf<SHANZEI_JINGGUN> {};
struct CMonsterBehaviorData_Shanzei2 : CBehaviorDataOf<SHANZEI2> {};
struct CMonsterBehaviorData_Shanzei2_Beidong : CBehaviorDataOf<SHANZEI2> {};
struct CMonsterBehaviorData_Shanzei_GongjianBoss : CBehaviorDataOf<SHANZEI_GONGJIANBOSS> {};
struct CMonsterBehaviorData_Shanzei2_GongjianBoss : CBehaviorDataOf<SHANZEI2_GONGJIANBOSS> {};

struct CNPCRoot_Shanzei : CHunterRoot<sShanzei> {};
struct CNPCRoot_Shanzei_Beidong : CHunterRoot<sShanzei_Beidong> {};
struct CNPCRoot_Shanzei_Jinggun : CHunterRoot<sShanzei_Jinggun> {};
struct CNPCRoot_Shanzei_Jinggun_Beidong : CHunterRoot<sShanzei_Beidong> {};
struct CNPCRoot_Shanzei2 : CHunterRoot<sShanzei2> {};
struct CNPCRoot_Shanzei2_Beidong : CHunterRoot<sShanzei2_Beidong> {};

// --- Their leader. As long as all his men stand he talks, and sends them; the first one down brings him to the front. Badly
// hurt he loses his temper

namespace {

constexpr sBehaviorTuning SHANZEITOUMU{
    .Dist_FindTarget = 400,
    .Follow_fTime_Min = 10,
    .Follow_fTime_Max = 15,
    .Follow_MoveSlow = {.AlwaysRotateToTarget = true, .nIdleDist = 250, .nDelayDist = 80},
    .Follow_MoveFast =
        {.AlwaysRotateToTarget = true, .fThinkTime = 0.1f, .nIdleDist = 250, .nNearDist = 150, .nFarDist = 400},
    .Dist_nEnterSeek = 400,
    .Seek_nStopDistance = 100,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_FrontSector = {.fChargeTime = 1, .fDoTime = 1, .nFrontDist = 150, .nFrontAngle = 90},
    .Dist_nEnterQuitFight = 1500,
    .nWarnningHPPercent = 30,
};

class CMonsterState_Follow_Shanzeitoumu : public CMonsterState_TimedFollow {
protected:
    void OnActive() override
    {
        constexpr float TALK_TIME = 5;
        CMonsterState_TimedFollow::OnActive();
        m_listening += Every(TALK_TIME, *this, &CMonsterState_Follow_Shanzeitoumu::ExHeadTalk);
        ExHeadTalk();
        const CFightPart& fight = *m_pOwner->GetFightPart();
        if (fight.GetBelongGroup() != 0)
            Fire<eMSG::Game_Unit_GroupAttack>({m_pOwner->GetUID(), fight.GetCurTarget(), fight.GetBelongGroup()});
    }

private:
    void ExHeadTalk() { m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Follow); }
};

struct CMonsterState_AttackSectorFront_Shanzeitoumu_Crazy : CMonsterState_AttackSectorFront {
    using CMonsterState_AttackSectorFront::CMonsterState_AttackSectorFront;
};

} // namespace

struct CMonsterBehaviorData_Shanzeitoumu : CBehaviorDataOf<SHANZEITOUMU> {};

class CNPCRoot_Shanzeitoumu : public CNPCRoot {
public:
    enum eMonsterFSMState {
        Partrol,
        Flee,
        Dead,
        Follow,
        Seek_Normal,
        Seek_Crazy,
        Attack_Normal,
        Attack_Crazy,
        Warning,
        QuitFight
    };

    bool CanOperateTalk() const override
    {
        return GetCurState() && GetCurState()->GetStateID() == Partrol && CNPCRoot::CanOperateTalk() &&
               GetFightPart()->IsGroupMemberAllAlive();
    }

protected:
    void CreateFSMState(CMachine& machine) override
    {
        constexpr float ANYWHERE = 10000;
        constexpr sBehaviorTuning::sFrontSector CRAZY{
            .fChargeTime = 0.5f, .fDoTime = 0.5f, .nFrontDist = 150, .nFrontAngle = 180};
        const float fSeekDist = ToWorld(SHANZEITOUMU.Dist_nEnterSeek);
        machine.FromAny<CTransition_AnyState_Dead>(Dead);
        machine.AddState<CMonsterState_Partrol_Bussinessman>(Partrol)
            .To<CTransition_GroupAttack_NotAllAlive>(Seek_Normal)
            .To<CTransition_GroupAttack_OnHit_NotAllAlive>(Seek_Normal)
            .To<CTransition_GroupAttack_DistToTarget_NotAllAlive>(Seek_Normal, 0.4f, fSeekDist,
                                                                  eCompareType::LessOrEqual)
            .To<CTransition_GroupAttack_OnHit_AllAlive>(Flee)
            .To<CTransition_GroupAttack_AllAlive>(Follow);
        machine.AddState<CMonsterState_FleeFarAwayOnce>(Flee, Follow);
        machine.AddState<CMonsterState_Dead>(Dead, Partrol);
        machine.AddState<CMonsterState_Follow_Shanzeitoumu>(Follow, Seek_Normal)
            .To<CTransition_Event_OnHit>(Seek_Normal)
            .To<CTransition_GroupAttack_MemberDead>(Seek_Normal);
        machine.AddState<CMonsterState_Seek>(Seek_Normal, Attack_Normal)
            .To<CTransition_RealTime_LessEqualHpAndDist>(Warning, 0.5f, ANYWHERE, SHANZEITOUMU.nWarnningHPPercent)
            .Leashed(QuitFight, 0.5f, SHANZEITOUMU.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_Seek>(Seek_Crazy, Attack_Crazy)
            .Leashed(QuitFight, 0.5f, SHANZEITOUMU.Dist_nEnterQuitFight);
        machine.AddState<CMonsterState_AttackSectorFront>(Attack_Normal, Seek_Normal);
        machine.AddState<CMonsterState_AttackSectorFront_Shanzeitoumu_Crazy>(Attack_Crazy, Seek_Crazy, 1, CRAZY);
        machine.AddState<CMonsterState_Warning_EnterCrazy>(Warning, Seek_Crazy);
        machine.AddState<CMonsterState_QuitFight>(QuitFight, Partrol);
    }
};

static const Known<CMonsterBehaviorData_Shanzei, CMonsterBehaviorData_Shanzei_Beidong,
                   CMonsterBehaviorData_Shanzei_Jinggun, CMonsterBehaviorData_Shanzei_Jinggun_Beidong,
                   CMonsterBehaviorData_Shanzei2, CMonsterBehaviorData_Shanzei2_Beidong,
                   CMonsterBehaviorData_Shanzei_GongjianBoss, CMonsterBehaviorData_Shanzei2_GongjianBoss,
                   CMonsterBehaviorData_Shanzeitoumu>
    s_data;
static const Known<CNPCRoot_Shanzei, CNPCRoot_Shanzei_Beidong, CNPCRoot_Shanzei_Jinggun,
                   CNPCRoot_Shanzei_Jinggun_Beidong, CNPCRoot_Shanzei2, CNPCRoot_Shanzei2_Beidong,
                   CNPCRoot_Shanzeitoumu>
    s_roots;
