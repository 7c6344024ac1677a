/*
 * Counts the steps towards a task's goals. GetTrigger builds a trigger from its row, and Active
 * subscribes it to the event that KINDS names for its type. An event is turned into steps, which
 * are saved one by one in CTaskPart under the row's id, with CTask::OnTrigger told after each.
 * Whether the goal is reached is read from that count or, for some types, from the world. A type
 * without an entry in KINDS gets no trigger, and the other methods rely on that when they look it
 * up.
 */
#include "parts/task_trigger.h"

#include "combat/fight_part.h"
#include "core/event/listen.h"
#include "data/monster_config.h"
#include "data/params.h"
#include "data/scene_obj_config.h"
#include "data/table.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "entity/scene_obj_state.h"
#include "parts/task_part.h"

namespace {

using Type = sTaskTriggerConfig::eTaskTriggerType;
using Event = BaseCore::CEventData;

struct sKind {
    eMSG::EVENT eEvent;
    // How many steps an event is worth.
    int32_t (*count)(const CTaskTrigger& trigger, const Event& event);
    // Some goals are a state of the world, whatever was counted.
    bool (*isReach)(int32_t nTarget) = nullptr;
};

// One step when the event is about a target.
template <eMSG::EVENT eEvent, auto id>
int32_t CountTarget(const CTaskTrigger& trigger, const Event& event)
{
    return trigger.IsTarget(event.Get<eEvent>()->*id);
}

int32_t CountKill(const CTaskTrigger& trigger, const Event& event)
{
    const auto& dead = *event.Get<eMSG::Game_Unit_Dead>();
    const CCharacter* pMain = Played::MainCharacter();
    // Only kills by the main character itself count here, and the targets are monster types. Goals
    // by monster id count a death whoever caused it.
    if (!pMain || pMain->GetUID() != dead.uAttackerUID)
        return 0;
    const sMonsterConfig* pConfig = Table<CMonsterConfigLoader>().GetConfig(dead.nUnitConfigID);
    return pConfig && trigger.IsTarget(pConfig->nType);
}

int32_t CountMade(const CTaskTrigger& trigger, const Event& event)
{
    const auto& made = *event.Get<eMSG::Game_Character_CreateMateriel>();
    return trigger.IsTarget(made.nConfigID) ? made.nNum : 0;
}

int32_t CountState(const CTaskTrigger& trigger, const Event& event)
{
    const auto& state = *event.Get<eMSG::Game_Sceneobj_EnterTargetState>();
    return trigger.IsTarget(state.nConfigID) && state.nStateID == trigger.GetTargetState();
}

bool IsDead(int32_t nTarget)
{
    const CMonster* pUnit = CMonster::Find(nTarget);
    const auto* pFight = pUnit ? pUnit->GetPart<CFightPart>() : nullptr;
    // A unit that isn't found or has no fight part counts as not dead.
    return pFight && pFight->IsDead();
}

// Whether a thing has been in that state. Nothing leads back, but for what grows again.
bool HasReached(int32_t nSceneObjID, int32_t nStateID)
{
    const auto* pConfig = Table<CSceneObjConfigLoader>().GetConfig(nSceneObjID);
    // One return for two cases: false without a config, true once the end state is reached.
    if (!pConfig || IsSceneObjIn(nSceneObjID, SCENE_OBJ_END_STATE))
        return pConfig;
    // A thing now in a later state has passed this one. With states 1, 2, 3 and 2 asked for, being
    // in 2 or 3 will do, 1 won't. A state that isn't listed leaves an empty range, hence false.
    const auto from = std::ranges::find(pConfig->listState, nStateID);
    return std::any_of(from, pConfig->listState.end(), [&](int32_t nID) { return IsSceneObjIn(nSceneObjID, nID); });
}

const std::map<Type, sKind> KINDS{
    {Type::MonsterDead_ID,
     {eMSG::Game_Unit_Dead, CountTarget<eMSG::Game_Unit_Dead, &eMSG::sUnitDead::nUnitConfigID>, IsDead}},
    {Type::EnterFinishArea,
     {eMSG::Game_Task_EnterFinishArea,
      CountTarget<eMSG::Game_Task_EnterFinishArea, &eMSG::sTask_EnterFinishArea::nAreaID>}},
    {Type::SceneObjEndState,
     {eMSG::Game_Sceneobj_EnterEndState,
      CountTarget<eMSG::Game_Sceneobj_EnterEndState, &eMSG::sSceneobj_EnterEndState::nConfigID>,
      [](int32_t nTarget) { return IsSceneObjIn(nTarget, SCENE_OBJ_END_STATE); }}},
    {Type::MonsterDead_Type, {eMSG::Game_Unit_Dead, CountKill}},
    {Type::SaveBodeng, {eMSG::Game_SaveBodeng, [](const CTaskTrigger&, const Event&) { return 1; }}},
    {Type::CreateMateriel, {eMSG::Game_Character_CreateMateriel, CountMade}},
    {Type::SceneObjEnterState, {eMSG::Game_Sceneobj_EnterTargetState, CountState}},
};

} // namespace

std::unique_ptr<CTaskTrigger> CTaskTrigger::GetTrigger(CTask& owner, int32_t nTriggerID)
{
    const auto* pConfig = Table<CTaskTriggerConfigLoader>().GetConfig(nTriggerID);
    if (!pConfig || !KINDS.contains(pConfig->eType))
        return nullptr;
    auto pTrigger = std::make_unique<CTaskTrigger>(owner, *pConfig);
    return pTrigger->ReadParams() ? std::move(pTrigger) : nullptr;
}

// A list goes on without those of its parts that can't be read.
bool CTaskTrigger::ReadParams()
{
    const bool bIsList = m_config.eType == Type::CreateMateriel;
    const bool bHasTarget = m_config.eType != Type::SaveBodeng;
    const bool bRead =
        !bHasTarget || (!m_config.szParam_1.empty() && ReadParam(m_config.szParam_1, m_listTarget) &&
                        (m_config.eType != Type::SceneObjEnterState || ReadParam(m_config.szParam_2, m_nTargetState)));
    if (!bRead)
        engine::log::Error("任务触发器配置错误，id = {}", m_config.nID);
    // CreateMateriel may go on after an error, even with no target at all, because nothing takes
    // the front of its list. For other types the trigger is dropped.
    return bRead || bIsList;
}

bool CTaskTrigger::IsTarget(int32_t nID) const
{
    return std::ranges::find(m_listTarget, nID) != m_listTarget.end();
}

// What was mended or opened before anybody asked for it counts: it can't be done a second time.
void CTaskTrigger::Active()
{
    const bool bOnce = m_owner.GetConfig().eType != sTaskConfig::eTaskType::Loop;
    // The zero count keeps saved progress from being overwritten after loading. The 1 is written
    // without OnTrigger, so nothing is finished from here; on accepting, ExAccept asks for that
    // afterwards.
    if (m_config.eType == Type::SceneObjEnterState && bOnce && GetCount() == 0 &&
        HasReached(m_listTarget.front(), m_nTargetState))
        m_owner.GetPart().SetSaveData(m_config.nID, 1);
    m_event = On(KINDS.at(m_config.eType).eEvent, *this, &CTaskTrigger::OnEvent);
}

// What one makes is counted as far as it was asked for: the task may be finished, and begin anew, on the way.
void CTaskTrigger::OnEvent(const BaseCore::CEventData& event)
{
    const int32_t nSteps = KINDS.at(m_config.eType).count(*this, event);
    const bool bOnlyMissing = m_config.eType == Type::CreateMateriel;
    // OnTrigger can finish the task and shut this trigger down, so IsActive is asked before each
    // step. With 3 asked for, 1 counted and 5 made, a task that stays open takes two steps and
    // drops the other three.
    for (int32_t i = 0; i < nSteps && m_event.IsActive() && !(bOnlyMissing && IsReach()); ++i) {
        m_owner.GetPart().SetSaveData(m_config.nID, GetCount() + 1);
        m_owner.OnTrigger();
    }
}

int32_t CTaskTrigger::GetCount() const
{
    return m_owner.GetPart().GetSaveData(m_config.nID);
}

void CTaskTrigger::Recycle()
{
    m_owner.GetPart().SetSaveData(m_config.nID, 0);
}

bool CTaskTrigger::IsReach() const
{
    const auto isReach = KINDS.at(m_config.eType).isReach;
    // Where KINDS has a state to ask, the count and nTargetNum don't matter, and only the first
    // target is looked at.
    return isReach ? isReach(m_listTarget.front()) : GetCount() >= m_config.nTargetNum;
}

std::string CTaskTrigger::GetDesc() const
{
    if (m_config.eType != Type::MonsterDead_Type)
        return m_config.szStringDesc;
    // Kills go on being counted while the task stays open, so the number shown is capped: 7 of 5
    // reads (5/5).
    return fmt::format("{}({}/{})", m_config.szStringDesc, std::min(GetCount(), m_config.nTargetNum),
                       m_config.nTargetNum);
}
