#include "entity/alive_state.h"

#include "core/event/listen.h"
#include "data/alive_trigger_config.h"
#include "data/cell.h"
#include "data/drop_config.h"
#include "data/fields/unit.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "entity/monster.h"
#include "entity/part_needs.h"
#include "entity/played.h"

std::unique_ptr<CMonsterAliveState_Base> CMonsterAliveState_Base::Make(eMonsterAliveState eState, CMonster& master)
{
    switch (eState) {
    case eMonsterAliveState::Live: return std::make_unique<CMonsterAliveState_Live>(master);
    case eMonsterAliveState::DeadBody: return std::make_unique<CMonsterAliveState_DeadBody>(master);
    default: return std::make_unique<CMonsterAliveState_Dead>(master);
    }
}

bool CMonsterAliveState_Base::IsCurrent() const
{
    return m_master.GetCurAliveStateEnum() == m_eState;
}

void CMonsterAliveState_Base::Enter()
{
    m_master.RecordAliveStateID(m_eState);
    OnEnter();
}

void CMonsterAliveState_Base::Exit()
{
    m_master.GotoNextAliveState(m_eState);
    OnExit();
}

void CMonsterAliveState_Base::Trigger(CCharacter* pInitiator)
{
    if (!IsCurrent())
        Enter();
    OnKeep(pInitiator);
}

void CMonsterAliveState_Live::OnKeep(CCharacter*)
{
    if (m_master.GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur) < 1)
        Exit();
}

// --- The body

void CMonsterAliveState_DeadBody::OnEnter()
{
    if (m_master.GetConfig().bStayDeadBody)
        return;
    m_exitScene = On<eMSG::Game_Character_Exit_Scene>(*this, &CMonsterAliveState_DeadBody::Exit);
    m_enterScene = On<eMSG::Game_Character_Enter_Scene>(*this, &CMonsterAliveState_DeadBody::Exit);
}

void CMonsterAliveState_DeadBody::OnKeep(CCharacter* pInitiator)
{
    const sMonsterConfig& config = m_master.GetConfig();
    auto* pPack = m_master.GetPart<IDropPack>();
    if (!pPack || (config.listDropRandom.empty() && config.listDropType.empty()))
        return Exit();
    if (pPack->IsDropEmpty())
        CreateDropItem(pInitiator);
    pPack->ShowDrop(config.szStringName, {*this, &CMonsterAliveState_DeadBody::OnCollectEnd});
}

void CMonsterAliveState_DeadBody::CreateDropItem(const CCharacter* pInitiator)
{
    const sMonsterConfig& config = m_master.GetConfig();
    auto* pPack = m_master.GetPart<IDropPack>();
    const int32_t nCharacterID = pInitiator ? pInitiator->GetConfigID() : 0;
    for (const int32_t nID : config.listDropRandom)
        pPack->AddDrop(Table<CDropRandomConfigLoader>().GetDropList(nID, nCharacterID));
    for (const int32_t nType : config.listDropType)
        pPack->AddDrop(Table<CDropTypeConfigLoader>().GetDropList(nType, EntitySystem().GetDirector()));
}

void CMonsterAliveState_DeadBody::OnCollectEnd()
{
    if (!IsCurrent() || !m_master.GetPart<IDropPack>()->IsDropEmpty())
        return;
    Fire<eMSG::Game_Unit_DestroyDeadBody>({m_master.GetUID()});
    Exit();
}

void CMonsterAliveState_DeadBody::OnExit()
{
    m_exitScene.End();
    m_enterScene.End();
    if (auto* pPack = m_master.GetPart<IDropPack>())
        pPack->DeleteDrop();
}

// --- Until it is back

CMonsterAliveState_Dead::CMonsterAliveState_Dead(CMonster& master)
    : CMonsterAliveState_Base(master, eMonsterAliveState::Dead)
{
    for (const int32_t nID : master.GetConfig().listAliveTrigger) {
        const sAliveTriggerConfig* pConfig = Table<CAliveTriggerConfigLoader>().GetConfig(nID);
        if (auto pTrigger = pConfig ? CAliveTrigger::Make(master, *pConfig) : nullptr)
            m_listAliveTrigger.push_back(std::move(pTrigger));
    }
    m_exitScene = On<eMSG::Game_Character_Exit_Scene>(*this, &CMonsterAliveState_Dead::ExitIfReached);
}

void CMonsterAliveState_Dead::Release()
{
    for (const auto& pTrigger : m_listAliveTrigger)
        pTrigger->Shutdown();
    CMonsterAliveState_Base::Release();
}

// The first trigger may be due already, and bring it back.
void CMonsterAliveState_Dead::OnEnter()
{
    for (const auto& pTrigger : m_listAliveTrigger) {
        if (IsCurrent())
            pTrigger->Active();
    }
    ExitIfReached();
}

void CMonsterAliveState_Dead::OnKeep(CCharacter*)
{
    if (IsReach())
        Exit();
}

void CMonsterAliveState_Dead::ExitIfReached()
{
    if (IsCurrent() && !m_listAliveTrigger.empty() && IsReach())
        Exit();
}

bool CMonsterAliveState_Dead::IsReach() const
{
    return std::ranges::all_of(m_listAliveTrigger, [](const auto& pTrigger) { return pTrigger->IsReached(); });
}

void CMonsterAliveState_Dead::OnExit()
{
    for (const auto& pTrigger : m_listAliveTrigger) {
        pTrigger->Recycle();
        pTrigger->Shutdown();
    }
    m_master.Respawn();
}

// --- What brings it back

namespace {

// So many minutes of game time after its death.
class CAliveTrigger_GameTime : public CAliveTrigger {
public:
    using CAliveTrigger::CAliveTrigger;

    bool Active() override
    {
        int32_t nMinutes = 0;
        auto* pClock = Played::DirectorPart<IClockPart>();
        if (!ParseNumber(m_config.szParam_1, nMinutes) || !pClock) {
            engine::log::Error("怪物复活触发器配置错误:id = {}", m_config.nID);
            return false;
        }
        const int32_t nEnd = m_master.GetPropNum(CPropValue::Original, WorldField_DeadTime) + nMinutes;
        m_waiting = pClock->SubClockEnd(nEnd * 60, *this, &CAliveTrigger_GameTime::TriggerOnce);
        if (pClock->GetGameMinutes() >= nEnd)
            TriggerOnce();
        return true;
    }
};

// Its own place has refreshed.
class CAliveTrigger_SceneRefresh : public CAliveTrigger {
public:
    using CAliveTrigger::CAliveTrigger;

    bool Active() override
    {
        m_waiting = On<eMSG::Game_Scene_Refresh>(*this, &CAliveTrigger_SceneRefresh::OnRefresh);
        return true;
    }

private:
    void OnRefresh(const eMSG::sScene_Refresh& refresh)
    {
        if (refresh.nSceneID == m_master.GetConfig().nBelongScene)
            TriggerOnce();
    }
};

} // namespace

std::unique_ptr<CAliveTrigger> CAliveTrigger::Make(CMonster& master, const sAliveTriggerConfig& config)
{
    using eType = sAliveTriggerConfig::eAliveTriggerType;
    switch (config.eType) {
    case eType::CGameTime: return std::make_unique<CAliveTrigger_GameTime>(master, config);
    case eType::RefrehScene: return std::make_unique<CAliveTrigger_SceneRefresh>(master, config);
    default: return nullptr;
    }
}

bool CAliveTrigger::IsReached() const
{
    return m_master.GetAliveTriggerData(m_config.nID) >= m_config.nTargetNum;
}

void CAliveTrigger::Recycle()
{
    m_master.RecordAliveTriggerData(m_config.nID, 0);
}

void CAliveTrigger::TriggerOnce()
{
    m_master.RecordAliveTriggerData(m_config.nID, m_master.GetAliveTriggerData(m_config.nID) + 1);
    m_master.TriggerCurAliveState(nullptr);
}
