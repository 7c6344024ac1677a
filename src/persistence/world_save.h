#pragma once

#include "entity/world_save.h"
#include "persistence/db_server.h"

// The account's save file, as worlds see it.
class CWorldSave : public IWorldSave, private IDBServerHandler {
public:
    static CWorldSave& Instance();

    bool IsDBExist() override { return Server().IsDBExist(CDBServer::szDBName_GameWorld); }
    std::optional<int64_t> GetUserIDFromDB() override { return Server().GetUserIDFromDB(); }
    std::optional<int32_t> GetUsedDiamondInGameFromDB() override { return Server().GetUsedDiamondInGameFromDB(); }
    std::unique_ptr<sDBGameWorld> Load() override;
    void Save(std::unique_ptr<sDBGameWorld> pDBGameWorld, engine::Callback<void(bool)> onSaved) override;
    bool SaveNow(std::unique_ptr<sDBGameWorld> pDBGameWorld) override
    {
        return Server().SaveGameWorldNow(CDBServer::szDBName_GameWorld, std::move(pDBGameWorld));
    }
    bool IsAutoSaveDB() override { return Server().IsAutoSaveDB(); }
    int32_t GetDBID() override { return int32_t(Server().GetDBID()); }
    void RecordDBID(int32_t nDBID) override { Server().RecordDBID(uint32_t(nDBID)); }
    void ResetDBID() override { Server().ResetDBID(); }

private:
    static CDBServer& Server() { return CDBServer::Instance(); }
    void OnDBDamaged(const sDBGameWorld& before) override;
    void OnDBLoadSucc(std::unique_ptr<sDBGameWorld> pDBGameWorld, int) override { m_pLoaded = std::move(pDBGameWorld); }
    void OnDBLoadError(const std::string&, int) override {}
    void OnDBSaveSucc(int nFlag) override { Answer(nFlag, true); }
    void OnDBSaveError(const std::string&, int nFlag) override { Answer(nFlag, false); }
    void Answer(int nFlag, bool bSaved) { m_dicOnSaved.extract(nFlag).mapped()(bSaved); }

    std::unique_ptr<sDBGameWorld> m_pLoaded;
    std::map<int, engine::Callback<void(bool)>> m_dicOnSaved; // by the flag of the save
    int m_nLastFlag = 0;
};
