#include "ai/partrol_state.h"

#include "ai/monster_root.h"
#include "combat/hunted.h"
#include "core/space/scene_grid_mgr.h"
#include "engine/app/random.h"
#include "engine/app/time.h"

void CMonsterState_Partrol::OnCreate()
{
    CMonsterState_Movement::OnCreate();
    m_pPartolBehavior = CPartrolBehavior::Make(*this);
}

void CMonsterState_Partrol::OnActive()
{
    CMonsterState_Movement::OnActive();
    LeaveGrid();
    if (!m_pOwner->GetFightPart()->HasTarget() && CheckSceneGrid())
        return;
    if (!m_pOwner->GetMonster()->GetConfig().listTalk_Walk.empty())
        m_listening += Every(1, *this, &CMonsterState_Partrol::SmallTalk);
    StartPartrol();
}

void CMonsterState_Partrol::StartPartrol()
{
    m_pPartolBehavior->OnActive();
}

// Soon after one sees it, and then every quarter to three quarters of a minute. After anybody's word there is a pause.
void CMonsterState_Partrol::SmallTalk()
{
    constexpr double PAUSE = 15;
    constexpr float SPREAD = 30; // each has a pace of its own
    static double s_fPauseEnd = 0;
    const double fNow = engine::time::Now();
    if (fNow < std::max(s_fPauseEnd, m_fNextTalk) || IsPlayerHunted())
        return;
    const sMonsterConfig& config = m_pOwner->GetMonster()->GetConfig();
    std::vector<int32_t> listText = config.listTalk_Walk;
    if (m_pOwner->GetMonster()->GetEntityType() != eEntityType::NPC) // who says the rest when he is met
        std::ranges::copy(config.listTalk_Talk, std::back_inserter(listText));
    if (!m_pOwner->SayInTurn(listText))
        return;
    s_fPauseEnd = fNow + PAUSE;
    m_fNextTalk = s_fPauseEnd + engine::RandomLook(0.0f, SPREAD);
}

void CMonsterState_Partrol::OnShutDown()
{
    m_pOwner->FallSilent(); // there is something else to say now
    CMonsterState_Movement::OnShutDown();
    m_pPartolBehavior->OnShutDown();
    StopAllRoutines();
}

void CMonsterState_Partrol::WalkTo(glm::vec2 v2Point)
{
    SetDestination({.v2TargetPos = v2Point, .eType = eMoveType::Walk});
}

void CMonsterState_Partrol::OnDestinationReached(bool bArrived)
{
    CMonsterState_Movement::OnDestinationReached(bArrived);
    m_pPartolBehavior->OnArriveCallback();
    CheckSceneGrid();
}

// --- Sleep

bool CMonsterState_Partrol::CheckSceneGrid()
{
    engine::Object* pWorldRoot = m_pOwner->GetWorldRoot();
    CSceneGridMgr& grid = CSceneGridMgr::Instance();
    if (grid.GetVisibleState(Position()))
        return false;
    m_v2Grid = CSceneGridMgr::WorldPos2Grid(Position());
    grid.InsertGameObj(*m_v2Grid, {.pGO = pWorldRoot,
                                   .bRemoveWhenWakeUp = true,
                                   .onWakeUpCallback = {*this, &CMonsterState_Partrol::OnWakeUp},
                                   .onSleepCallback = {*this, &CMonsterState_Partrol::OnSleep}});
    pWorldRoot->SetActive(false);
    OnSleep();
    return true;
}

void CMonsterState_Partrol::OnSleep()
{
    m_pOwner->Sleep();
}

void CMonsterState_Partrol::OnWakeUp()
{
    m_v2Grid.reset();
    m_pOwner->WakeUp();
}

// Woken by somebody else than the grid.
void CMonsterState_Partrol::LeaveGrid()
{
    if (m_v2Grid)
        CSceneGridMgr::Instance().RemoveGameObj(*m_v2Grid, m_pOwner->GetWorldRoot());
    m_v2Grid.reset();
}

// --- Looking out

void CMonsterState_Partrol_TargetDist::OnActive()
{
    m_listening += Every(0.6f, *this, &CMonsterState_Partrol_TargetDist::SeekTarget);
    CMonsterState_Partrol::OnActive();
}

void CMonsterState_Partrol_TargetDistLOS_AddHP::OnActive()
{
    const sBehaviorTuning& tuning = Tuning();
    if (tuning.AddHP_fAddHPCycle != 0 && tuning.AddHP_nAddHPPercent != 0)
        m_listening += Every(tuning.AddHP_fAddHPCycle, *this, &CMonsterState_Partrol_TargetDistLOS_AddHP::AddHPByCycle);
    CMonsterState_Partrol_TargetDistLOS::OnActive();
}

void CMonsterState_Partrol_TargetDistLOS_AddHP::AddHPByCycle()
{
    CFightPart& fight = *m_pOwner->GetFightPart();
    fight.AddHP(int32_t(float(Tuning().AddHP_nAddHPPercent) / 100 * float(fight.GetMaxHP())));
}
