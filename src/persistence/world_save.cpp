#include "persistence/world_save.h"

#include "engine/app/log.h"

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

void CWorldSave::OnDBLoadError(const std::string& szReason, int)
{
    engine::log::Error("CWorldSave Load error : {}", szReason);
}

void CWorldSave::Save(std::unique_ptr<sDBGameWorld> pDBGameWorld, engine::Callback<void(bool)> onSaved)
{
    m_onSaved = std::move(onSaved);
    Server().SaveGameWorldDB(CDBServer::szDBName_GameWorld, this, std::move(pDBGameWorld), 0);
}

void CWorldSave::OnDBSaveError(const std::string& szReason, int)
{
    engine::log::Error("CWorldSave Save error : {}", szReason);
    Answer(false);
}
