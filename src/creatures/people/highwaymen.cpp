#include "ai/attack_sector_front.h"
#include "ai/attack_shoot.h"
#include "ai/keep_distance.h"
#include "creatures/hunter.h"
#include "creatures/people/npc_root.h"
#include "creatures/people/talking_attack.h"
#include "engine/app/random.h"

// Those who wait beside the road. Some of them have a lot to say before they strike; who goes away in time hears no more than
// that. Shooters keep their distance between their shots.

namespace {

constexpr sBehaviorTuning TUFEI_NEAR{
    .Dist_FindTarget = 400,
    .Warning_nRange = 200,
    .Warning_fTime_Min = 5,
    .Warning_fTime_Max = 8,
    .Dist_nEnterSeek = 150,
    .Seek_nStopDistance = 50,
    .Attack_nSeekAgainPercent = 50,
    .Attack_fEndWait_Min = 0.5f,
    .Attack_fEndWait_Max = 1,
    .Attack_FrontSector = {.fChargeTime = 0.5f, .fDoTime = 0.5f, .nFrontDist = 100, .nFrontAngle = 50},
    .Dist_nEnterQuitFight = 1300,
};
constexpr sBehaviorTuning TUFEI_NEAR_NO_WARNING = Like(TUFEI_NEAR, [](sBehaviorTuning& t) { t.Dist_nEnterSeek = 400; });
constexpr sBehaviorTuning TUFEI_NEAR_BEIDONG =
    Like(TUFEI_NEAR, [](sBehaviorTuning& t) { t.Dist_FindTarget = t.Dist_nEnterSeek = 350; });
constexpr sBehaviorTuning NIKE = Like(TUFEI_NEAR, [](sBehaviorTuning& t) { t.Dist_FindTarget = 200; });

constexpr sBehaviorTuning TUFEI_FAR{
    .Dist_FindTarget = 500,
    .Follow_fTime_Min = 2,
    .Follow_fTime_Max = 4,
    .Follow_MoveSlow = {.AlwaysRotateToTarget = true, .nIdleDist = 300, .nDelayDist = 50},
    .Follow_MoveFast =
        {.AlwaysRotateToTarget = true, .fThinkTime = 0.1f, .nIdleDist = 250, .nNearDist = 200, .nFarDist = 400},
    .Warning_nRange = 400,
    .Warning_fTime_Min = 5,
    .Warning_fTime_Max = 8,
    .Dist_nEnterSeek = 200,
    .Seek_nStopDistance = 350,
    .Attack_nComboPercent = 50,
    .Attack_nComboMaxCount = 2,
    .Attack_fEndWait_Min = 0.3f,
    .Attack_fEndWait_Max = 1,
    .Attack_Shoot = {.fChargeTime = 0.5f,
                     .fDoTime = 0.8f,
                     .nAmmoFlySpeed = 2000,
                     .fDelayAngle = 15,
                     .nAttackDist = 500,
                     .szTemplate = "ammo_liehu"},
    .Dist_nEnterQuitFight = 1300,
};
constexpr sBehaviorTuning TUFEI_FAR_NO_WARNING = Like(TUFEI_FAR, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = t.Dist_nEnterSeek = 400;
    t.Seek_nStopDistance = 200;
});
constexpr auto CROSSBOW = [](sBehaviorTuning& t) {
    t.Attack_fEndWait_Max = 0.8f;
    t.Attack_Shoot.nAttackDist = 600;
    t.Dist_nEnterQuitFight = 1500;
};
constexpr sBehaviorTuning SHIZINU = Like(TUFEI_FAR_NO_WARNING, CROSSBOW);
constexpr sBehaviorTuning SHIZINU_YUJING = Like(TUFEI_FAR, CROSSBOW);
constexpr sBehaviorTuning SHIZINU_ZHAOHUAN = Like(SHIZINU, [](sBehaviorTuning& t) {
    t.Dist_FindTarget = t.Dist_nEnterSeek = 2000;
    t.Attack_Shoot.arrayBuff = {{{51, 100}}};
});

// It threatens for as long as one stands there, and has something new to say every few seconds. When he falls it goes back to its
// place.
class CMonsterState_Warning_TuFeiNear : public CMonsterState_Warning {
protected:
    void StartWarning() override
    {
        m_pOwner->PlayAnim(eMonsterAnimationState::Warning);
        m_listening += Every(engine::Random(Tuning().Warning_fTime_Min, Tuning().Warning_fTime_Max), *this,
                             &CMonsterState_Warning_TuFeiNear::ShowHeadTalk);
        m_listening += EachFrame(*this, &CMonsterState_Warning_TuFeiNear::OnFrameCallback);
        ShowHeadTalk();
    }
    void GoToExitState() override { m_pOwner->GiveUp(); }

private:
    void OnFrameCallback()
    {
        if (m_pOwner->GetCurTarget())
            LookAtTarget();
        else
            GoToExitState();
    }
    void ShowHeadTalk() { m_pOwner->Say(m_pOwner->GetMonster()->GetConfig().listTalk_Warning); }
};
struct CMonsterState_Warning_TuFeiFar : CMonsterState_Warning_TuFeiNear {};

struct CMonsterState_AttackFrontSector_TuFeiNear : CShoutingAttack<CMonsterState_AttackSectorFront> {};
struct CMonsterState_AttackShoot_TuFeiFar : CShoutingAttack<CMonsterState_AttackShoot> {};
struct CMonsterState_AttackShoot_TuFei_Shizinu : CMonsterState_AttackShoot_TuFeiFar {};

// --- Near

struct sTuFeiNear : sHunter {
    using Warning = CMonsterState_Warning_TuFeiNear;
    using Attack = CMonsterState_AttackFrontSector_TuFeiNear;
    static constexpr float fSight = 0.2f;
    static constexpr float fLeash = 0.2f;
};
struct sTuFeiNear_NoWarning : sTuFeiNear {
    using Warning = void;
};
struct sTuFeiNear_Beidong : sTuFeiNear_NoWarning {
    static constexpr float fSight = 0;
};
struct sNike : sTuFeiNear {
    using Base = CNPCRoot;
    static constexpr float fSight = 0.5f;
    static constexpr float fLeash = 0.5f;
    static constexpr float fWarningEnd = 0.5f;
};

// --- Far

struct sTuFeiFar : sHunter {
    using Warning = CMonsterState_Warning_TuFeiFar;
    using Attack = CMonsterState_AttackShoot_TuFeiFar;
    using Follow = CMonsterState_TimedFollow;
    static constexpr float fSight = 0.2f;
    static constexpr float fLeash = 0.2f;
};
struct sTuFeiFar_NoWarning : sTuFeiFar {
    using Warning = void;
    static constexpr float fSight = 0.5f;
    static constexpr float fLeash = 0.5f;
};
struct sShizinu_Yujing : sTuFeiFar {
    using Attack = CMonsterState_AttackShoot_TuFei_Shizinu;
};
struct sShizinu_Zhudong : sShizinu_Yujing {
    using Warning = void;
    static constexpr float fSight = 0.5f;
};
struct sShizinu_Beidong : sShizinu_Zhudong {
    static constexpr float fSight = 0;
};

} // namespace

struct CMonsterBehaviorData_TuFeiNear : CBehaviorDataOf<TUFEI_NEAR> {};
struct CMonsterBehaviorData_TuFeiNear_NoWarning : CBehaviorDataOf<TUFEI_NEAR_NO_WARNING> {};
struct CMonsterBehaviorData_TuFeiNear_Beidong : CBehaviorDataOf<TUFEI_NEAR_BEIDONG> {};
struct CMonsterBehaviorData_Nike : CBehaviorDataOf<NIKE> {};
struct CMonsterBehaviorData_TuFeiFar : CBehaviorDataOf<TUFEI_FAR> {};
struct CMonsterBehaviorData_TuFeiFar_NoWarning : CBehaviorDataOf<TUFEI_FAR_NO_WARNING> {};
struct CMonsterBehaviorData_Tufei_Shizinu_Zhudong : CBehaviorDataOf<SHIZINU> {};
struct CMonsterBehaviorData_Tufei_Shizinu_Beidong : CBehaviorDataOf<SHIZINU> {};
struct CMonsterBehaviorData_Tufei_Shizinu_Yujing : CBehaviorDataOf<SHIZINU_YUJING> {};
struct CMonsterBehaviorData_Tufei_Shizinu_Zhaohuan : CBehaviorDataOf<SHIZINU_ZHAOHUAN> {};

struct CMonsterRoot_TuFeiNear : CHunterRoot<sTuFeiNear> {};
struct CMonsterRoot_TuFeiNear_NoWarning : CHunterRoot<sTuFeiNear_NoWarning> {};
struct CMonsterRoot_TuFeiNear_Beidong : CHunterRoot<sTuFeiNear_Beidong> {};
// She trades over the counter, not over a fight.
struct CNPCRoot_Nike : CHunterRoot<sNike> {
    bool CanOperateTalk() const override
    {
        return GetCurState() && GetCurState()->GetStateID() <= Warning && CNPCRoot::CanOperateTalk();
    }
};
struct CMonsterRoot_TuFeiFar : CHunterRoot<sTuFeiFar> {};
struct CMonsterRoot_TuFeiFar_NoWarning : CHunterRoot<sTuFeiFar_NoWarning> {};
struct CMonsterRoot_TuFei_Shizinu_Zhudong : CHunterRoot<sShizinu_Zhudong> {};
struct CMonsterRoot_TuFei_Shizinu_Beidong : CHunterRoot<sShizinu_Beidong> {};
struct CMonsterRoot_TuFei_Shizinu_Yujing : CHunterRoot<sShizinu_Yujing> {};

static const Known<CMonsterBehaviorData_TuFeiNear, CMonsterBehaviorData_TuFeiNear_NoWarning,
                   CMonsterBehaviorData_TuFeiNear_Beidong, CMonsterBehaviorData_Nike, CMonsterBehaviorData_TuFeiFar,
                   CMonsterBehaviorData_TuFeiFar_NoWarning, CMonsterBehaviorData_Tufei_Shizinu_Zhudong,
                   CMonsterBehaviorData_Tufei_Shizinu_Beidong, CMonsterBehaviorData_Tufei_Shizinu_Yujing,
                   CMonsterBehaviorData_Tufei_Shizinu_Zhaohuan>
    s_data;
static const Known<CMonsterRoot_TuFeiNear, CMonsterRoot_TuFeiNear_NoWarning, CMonsterRoot_TuFeiNear_Beidong,
                   CNPCRoot_Nike, CMonsterRoot_TuFeiFar, CMonsterRoot_TuFeiFar_NoWarning,
                   CMonsterRoot_TuFei_Shizinu_Zhudong, CMonsterRoot_TuFei_Shizinu_Beidong,
                   CMonsterRoot_TuFei_Shizinu_Yujing>
    s_roots;
