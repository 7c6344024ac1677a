#include "entity/monster.h"

#include "core/event/listen.h"
#include "data/fields/monster.h"
#include "data/save_records.h"
#include "data/table.h"
#include "entity/game_world.h"

static const CWorldBuildStep s_step(eWorldBuild::Monster, [](CGameWorld& world) {
    const CNpcConfigLoader& npcs = Table<CNpcConfigLoader>();
    for (const sMonsterConfig* pConfig : Table<CMonsterConfigLoader>().GetAllConfig()) {
        if (npcs.HasKey(pConfig->nID) && npcs.GetConfig(pConfig->nID) == pConfig) // it becomes a CNPC
            continue;
        sEntityMonsterBuild build(pConfig->nID);
        build.pScene = world.GetScene(pConfig->nBelongScene);
        CMonster::create(build);
    }
});

CMonster* CMonster::create(const sEntityMonsterBuild& build)
{
    return Make<CMonster>(build);
}

CMonster* CMonster::Find(int32_t nConfigID)
{
    auto* pNPC = EntitySystem().FindFirst<CMonster>(CEntitySystem::NPC, nConfigID);
    return pNPC ? pNPC : EntitySystem().FindFirst<CMonster>(CEntitySystem::Monster, nConfigID);
}

bool CMonster::OnCreate(const sEntityBaseBuild& build)
{
    CEntityUnit::OnCreate(build);
    m_pConfig = Table<CMonsterConfigLoader>().GetConfig(build.nConfigID);
    if (!m_pConfig)
        return false;
    EntitySystem().AddEntityMgr(CEntitySystem::Monster, GetUID(), *this);
    InitPropValue();
    BindPart(UnitPart_FightPart);
    BindPart(WorldPart_PackPart);
    RequestCreateDB();
    EnterSave();

    for (int32_t nState = 0; nState < int32_t(eMonsterAliveState::End); ++nState)
        m_arrayAliveState.push_back(CMonsterAliveState_Base::Make(eMonsterAliveState(nState), *this));
    GetCurAliveState()->Enter();
    if (!IsDead())
        TriggerCurAliveState(nullptr);
    return true;
}

void CMonster::InitPropValue()
{
    const std::pair<int32_t, int32_t> listValue[] = {
        {UnitField_Hp_Cur, m_pConfig->nHP},
        {UnitField_Hp_Max, m_pConfig->nHP},
        {UnitField_MoveSpeed_Slow, m_pConfig->nWalkSpeed},
        {UnitField_MoveSpeed_Fast, m_pConfig->nRunSpeed},
        {MonsterField_HP_Percent, 100},
        {MonsterField_AttackPower_1, m_pConfig->nAttackValue_1},
        {MonsterField_AttackPower_2, m_pConfig->nAttackValue_2},
        {MonsterField_AttackPower_3, m_pConfig->nAttackValue_3},
    };
    for (const auto& [nSlot, nValue] : listValue)
        SetPropNum(CPropValue::Original, nSlot, nValue);
}

void CMonster::OnRelease()
{
    for (const auto& pState : m_arrayAliveState)
        pState->Release();
    if (IMonsterRoot* pRoot = GetMonsterRoot())
        pRoot->Release();
    DropFigure();
}

// --- Whether it lives

CMonsterAliveState_Base* CMonster::GetAliveState(eMonsterAliveState eState) const
{
    return size_t(eState) < m_arrayAliveState.size() ? m_arrayAliveState[size_t(eState)].get() : nullptr;
}

eMonsterAliveState CMonster::GetCurAliveStateEnum() const
{
    return eMonsterAliveState(GetPropNum(CPropValue::Original, MonsterField_AliveState));
}

void CMonster::TriggerCurAliveState(CCharacter* pInitiator)
{
    if (CMonsterAliveState_Base* pState = GetCurAliveState())
        pState->Trigger(pInitiator);
}

void CMonster::RecordAliveStateID(eMonsterAliveState eState)
{
    SetPropNum(CPropValue::Original, MonsterField_AliveState, int32_t(eState));
}

void CMonster::GotoNextAliveState(eMonsterAliveState eState)
{
    const int32_t nNext = (int32_t(eState) + 1) % int32_t(eMonsterAliveState::End);
    if (CMonsterAliveState_Base* pNext = GetAliveState(eMonsterAliveState(nNext)))
        pNext->Enter();
}

int32_t CMonster::GetAliveTriggerData(int32_t nID) const
{
    const auto found = m_dicAliveTriggerData.find(nID);
    return found == m_dicAliveTriggerData.end() ? 0 : found->second;
}

void CMonster::Respawn()
{
    InitPropValue();
    Fire<eMSG::Game_Unit_HP_Change>({GetUID()});
    const CScene* pScene = CGameWorld::ActiveScene();
    if (IMonsterRoot* pRoot = GetMonsterRoot(); pRoot && pScene && pScene->GetConfigID() == m_pConfig->nBelongScene)
        pRoot->RespawnMonsterRoot();
}

// --- Its figure

int32_t CMonster::GetBelongScene() const
{
    return GetScene() ? GetScene()->GetConfigID() : m_pConfig->nBelongScene;
}

void CMonster::BindMonsterRoot(IMonsterRoot* pRoot)
{
    m_pRoot = pRoot;
    m_pRootObject = pRoot ? &pRoot->GetRootObject() : nullptr;
}

void CMonster::DisActive()
{
    CSavedLevel::DisActive();
    if (IMonsterRoot* pRoot = GetMonsterRoot()) {
        pRoot->ShutDown();
        pRoot->Release();
    }
    DropFigure();
}

void CMonster::DropFigure()
{
    BindMonsterRoot(nullptr);
    if (m_pGameObj)
        m_pGameObj->DestroyNow();
}

float CMonster::GetColliderRadius() const
{
    const IMonsterRoot* pRoot = GetMonsterRoot();
    return pRoot && pRoot->CanReceiveDamageWithCurState() ? GetHitRadius(*m_pRootObject) : 0;
}

// --- Saving

void CMonster::RequestCreateDB()
{
    Restore(*this, &sDBGameWorld::list_DBMonster, [this](sDBMonster& record) { FillNewRecord(record); });
}

void CMonster::FillNewRecord(sDBMonster& record) const
{
    const auto eState = m_pConfig->bDefaultDead ? eMonsterAliveState::Dead : eMonsterAliveState::Live;
    record.PropTable["MonsterField_HP_Percent"] = 100;
    record.PropTable["MonsterField_AliveState"] = int32_t(eState);
}

// A save keeps its health in percent: its table may give it more, or less, by the time it is read.
bool CMonster::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!CSavedLevel::OnSetDataFromDB(pRecord))
        return false;
    m_dicAliveTriggerData = static_cast<const sDBMonster*>(pRecord)->dicAliveTriggerData;
    if (GetCurAliveStateEnum() >= eMonsterAliveState::End || GetCurAliveStateEnum() < eMonsterAliveState::Live)
        RecordAliveStateID(eMonsterAliveState::Live);
    const int32_t nPercent = GetPropNum(CPropValue::AfterCul, MonsterField_HP_Percent);
    SetPropNum(CPropValue::Original, UnitField_Hp_Cur, int32_t(float(nPercent) / 100 * float(GetMaxHP())));
    return true;
}

bool CMonster::OnExportDataToDB(sDBEntityBase* pRecord)
{
    if (!pRecord)
        return false;
    if (const int32_t nMax = GetMaxHP(); nMax > 0) {
        const float fPart = float(GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur)) / float(nMax);
        SetPropNum(CPropValue::Original, MonsterField_HP_Percent, int32_t(std::ceil(fPart * 100)));
    }
    static_cast<sDBMonster*>(pRecord)->dicAliveTriggerData = m_dicAliveTriggerData;
    return CSavedLevel::OnExportDataToDB(pRecord);
}
