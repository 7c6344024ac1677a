#include "creatures/brood.h"

#include "core/space/scene_grid_mgr.h"
#include "creatures/summon.h"
#include "engine/app/random.h"
#include "engine/object/register.h"

CMonsterRoot* LetOut(const CMonsterRoot& mother, int32_t nConfigID, std::string_view szTemplate,
                     const sPartrolData& partrol)
{
    // Bodies with the same middle don't know which way to get off each other.
    constexpr float APART = 0.1f;
    const glm::vec2 v2Apart{engine::Random(-APART, APART), engine::Random(-APART, APART)};
    CMonsterRoot* pMade = Summon(nConfigID, szTemplate, mother.GetObject().Position() + v2Apart, partrol);
    const int32_t nGroup = mother.GetMonster()->GetConfig().nBelongGroup;
    if (pMade && nGroup != 0) {
        pMade->GetFightPart()->InsertOberserGroup(nGroup);
        pMade->GetFightPart()->SetBelongGroup(nGroup);
    }
    return pMade;
}

void Register(engine::ClassOf<CMonsterBehaviorData_Rooted>& c)
{
    c.Field("nConfigID", &CMonsterBehaviorData_Rooted::nConfigID);
    c.Field("szPrefabName", &CMonsterBehaviorData_Rooted::szPrefabName);
}

// --- Standing there

void CMonsterState_Partrol_Rooted::OnCreate()
{
    CMonsterState_Partrol_TargetDistLOS::OnCreate();
    CSceneGridMgr::Instance().InsertGameObj(CSceneGridMgr::WorldPos2Grid(Position()),
                                            {.pGO = m_pOwner->GetWorldRoot(),
                                             .onWakeUpCallback = {*m_pOwner, &CMonsterRoot::WakeUp},
                                             .onSleepCallback = {*m_pOwner, &CMonsterRoot::Sleep}});
}

bool CMonsterState_Partrol_Rooted::CheckSceneGrid()
{
    if (CSceneGridMgr::Instance().GetVisibleState(Position()))
        return false;
    m_pOwner->GetWorldRoot()->SetActive(false);
    m_pOwner->Sleep();
    return true;
}

// --- Nests

void Register(engine::ClassOf<CMonsterBehaviorData_Brood>& c)
{
    using D = CMonsterBehaviorData_Brood;
    c.Inherits<CMonsterBehaviorData_Rooted>();
    c.Field("nPerNumber", &D::nPerNumber);
    c.Field("nMaxNumber", &D::nMaxNumber);
    c.Field("nDist_FindGarget", &D::nDist_FindGarget);
    c.Field("nDist_QuitFight", &D::nDist_QuitFight);
    c.Field("fAttackWait_Min", &D::fAttackWait_Min);
    c.Field("fAttackWait_Max", &D::fAttackWait_Max);
}

void CMonsterBehaviorData_Brood::OnCreated()
{
    m_tuning.Dist_FindTarget = nDist_FindGarget;
    m_tuning.Dist_nEnterQuitFight = nDist_QuitFight;
    m_tuning.Attack_fEndWait_Min = fAttackWait_Min;
    m_tuning.Attack_fEndWait_Max = fAttackWait_Max;
}

void CBroodRoot::CreateMonster(int32_t nNumber, bool bAlsoWhenFull)
{
    const auto& data = DataOf<CMonsterBehaviorData_Brood>();
    bool bOpens = false;
    for (int32_t i = 0; i < nNumber; ++i) {
        if (!bAlsoWhenFull && !CanCreateMonster())
            break;
        const CMonsterRoot* pMade = LetOut(*this, data.nConfigID, data.szPrefabName, PartrolRound(*this));
        if (pMade)
            m_listMonster.emplace_back(pMade->GetMonster());
        bOpens |= pMade && IsActive();
    }
    if (!bOpens)
        return;
    PlayAnim(eMonsterAnimationState::Attack_0, 1, {}, {*this, &CBroodRoot::PlayIdle});
    if (const CMonsterAnimation* pAnimation = GetAnimationControl())
        pAnimation->PlayAttackSound();
}

bool CBroodRoot::CanCreateMonster()
{
    std::erase_if(m_listMonster, [](const auto& pMonster) { return !pMonster || pMonster->IsDead(); });
    return int32_t(m_listMonster.size()) < DataOf<CMonsterBehaviorData_Brood>().nMaxNumber && GetMonster() &&
           !GetMonster()->IsDead();
}

engine::Routine CMonsterState_Attack_Brood::StartCreateMonster()
{
    auto& root = static_cast<CBroodRoot&>(*m_pOwner);
    const auto& data = m_pOwner->DataOf<CMonsterBehaviorData_Brood>();
    for (;;) {
        if (!std::exchange(m_bFirstEnter, false))
            co_await engine::Seconds(engine::Random(data.fAttackWait_Min, data.fAttackWait_Max));
        root.CreateMonster(data.nPerNumber);
    }
}

void CMonsterState_QuitFight_Brood::OnActive()
{
    m_pOwner->GetFightPart()->RemoveCurTarget();
    GoToExitState();
}

// --- Eggs

void Register(engine::ClassOf<CMonsterBehaviorData_Egg>& c)
{
    using D = CMonsterBehaviorData_Egg;
    c.Inherits<CMonsterBehaviorData_Rooted>();
    c.Field("nCreateNumber", &D::nCreateNumber);
    c.Field("fCreateTime", &D::fCreateTime);
    c.Field("nDist_FindTarget", &D::nDist_FindTarget);
    c.Field("nCreateMonster_Partrol_Area", &D::nCreateMonster_Partrol_Area);
    c.Field("fCreateMonster_Partrol_PauseTime", &D::fCreateMonster_Partrol_PauseTime);
}

void CMonsterState_Partrol_Egg::OnActive()
{
    const auto& data = m_pOwner->DataOf<CMonsterBehaviorData_Egg>();
    CMonsterState_Partrol_TargetDistLOS::OnActive();
    m_listening += After(data.fCreateTime, *this, &CMonsterState_Partrol_Egg::GoToExitState);
}

void CMonsterState_Attack_Egg::OnAttackEventCallback()
{
    const auto& data = m_pOwner->DataOf<CMonsterBehaviorData_Egg>();
    sPartrolData partrol = PartrolRound(*m_pOwner);
    partrol.v2AreaCenter = Position();
    partrol.nAreaRadius = data.nCreateMonster_Partrol_Area;
    partrol.fPauseTime = data.fCreateMonster_Partrol_PauseTime;
    for (int32_t i = 0; i < data.nCreateNumber; ++i)
        LetOut(*m_pOwner, data.nConfigID, data.szPrefabName, partrol);
    m_pOwner->GetFightPart()->DeadSelf();
}
