#include "persistence/world_save.h"

CWorldSave& CWorldSave::Instance()
{
    static CWorldSave worldSave;
    return worldSave;
}

std::unique_ptr<sDBGameWorld> CWorldSave::Load()
{
    Server().LoadGameWorldDB(CDBServer::szDBName_GameWorld, this, 0);
    return std::move(m_pLoaded);
}

void CWorldSave::Save(std::unique_ptr<sDBGameWorld> pDBGameWorld, engine::Callback<void(bool)> onSaved)
{
    Server().WaitForSave(); // of a world that was left
    m_dicOnSaved[++m_nLastFlag] = std::move(onSaved);
    Server().SaveGameWorldDB(CDBServer::szDBName_GameWorld, this, std::move(pDBGameWorld), m_nLastFlag);
}
