#include "entity/npc.h"

#include "data/save_records.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/part_needs.h"

static const CWorldBuildStep s_step(eWorldBuild::NPC, [](CGameWorld& world) {
    for (const sNpcConfig* pConfig : Table<CNpcConfigLoader>().GetAllConfig()) {
        sEntityNPCBuild build(pConfig->nID);
        build.pScene = world.GetScene(pConfig->nBelongScene);
        CNPC::create(build);
    }
});

CNPC* CNPC::create(const sEntityNPCBuild& build)
{
    return Table<CNpcConfigLoader>().GetConfig(build.nConfigID) ? Make<CNPC>(build) : nullptr;
}

bool CNPC::OnCreate(const sEntityBaseBuild& build)
{
    EntitySystem().AddEntityMgr(CEntitySystem::NPC, GetUID(), *this);
    return CMonster::OnCreate(build);
}

bool CNPC::Active()
{
    if (auto* pFight = GetPart<IFightPart>(); pFight && !IsDead())
        pFight->FillHP();
    return CMonster::Active();
}

bool CNPC::IsCanExchange(int32_t nExchangeID) const
{
    return std::ranges::find(m_listExchangeID, nExchangeID) == m_listExchangeID.end();
}

void CNPC::RecordExchangeID(int32_t nExchangeID)
{
    if (IsCanExchange(nExchangeID))
        m_listExchangeID.push_back(nExchangeID);
}

std::vector<const sExchangeConfig*> CNPC::GetExchangeList() const
{
    auto listExchange = Table<CExchangeConfigLoader>().GetConfigListByNpcID(GetConfigID());
    std::erase_if(listExchange, [this](const sExchangeConfig* pConfig) { return !IsCanExchange(pConfig->nID); });
    return listExchange;
}

// --- Saving

void CNPC::RequestCreateDB()
{
    Restore(*this, &sDBGameWorld::list_DBNpc, [this](sDBNPC& record) { FillNewRecord(record); });
}

bool CNPC::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!CMonster::OnSetDataFromDB(pRecord))
        return false;
    m_listExchangeID = static_cast<const sDBNPC*>(pRecord)->listExchangeID;
    return true;
}

bool CNPC::OnExportDataToDB(sDBEntityBase* pRecord)
{
    if (!CMonster::OnExportDataToDB(pRecord))
        return false;
    static_cast<sDBNPC*>(pRecord)->listExchangeID = m_listExchangeID;
    return true;
}
