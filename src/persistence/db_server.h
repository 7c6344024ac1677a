#pragma once

#include "data/save_records.h"
#include "engine/object/callback.h"

#include <chrono>
#include <filesystem>
#include <memory>
#include <semaphore>
#include <thread>

class CFolderClaim;
struct sSaveKeys;

// Who saves or loads a world hears of the outcome here, on the main thread, exactly once, and not when it is gone by then.
struct IDBServerHandler {
    const engine::Tracked m_life;

    virtual ~IDBServerHandler() = default;
    // The save is damaged or gone. The one before it is loaded, and comes next.
    virtual void OnDBDamaged(const sDBGameWorld& /*before*/) {}
    virtual void OnDBLoadSucc(std::unique_ptr<sDBGameWorld> pDBGameWorld, int nFlag) = 0;
    virtual void OnDBLoadError(const std::string& szReason, int nFlag) = 0;
    virtual void OnDBSaveSucc(int nFlag) = 0;
    virtual void OnDBSaveError(const std::string& szReason, int nFlag) = 0;
};

// Owns the save files of the account. A save is written by a thread of its own and replaces the old one in a single step:
// whatever happens, the old or the new one is there, whole. The old one is kept beside it, and read when the new one is damaged
// or gone. Reading never changes the files, and what can't be opened now is never replaced. All of this is for the main thread;
// while a save runs, whoever wants to read, load or delete waits for it.
class CDBServer {
public:
    static constexpr const char* szDBName_GameWorld = "GameWorld_1.db";

    // What the layers above tell it, before the first use and whenever another account comes.
    struct sSettings {
        std::filesystem::path szDataPath; // of the installation; the keys are kept there
        std::filesystem::path szDBPath;   // of the account; the saves are kept there
        int64_t nUserID = 0;
        std::string szPassword = {}; // shared by all devices; empty without servers
    };

    static CDBServer& Instance();
    CDBServer();
    ~CDBServer(); // waits for a running save

    void SetSettings(sSettings settings);

    // Claims the account's folder, which is claimed from the first change on anyway. False when another game has it.
    bool IsAlone();

    // The outcome comes with a later frame; only a save that finds another one running is refused at once.
    void SaveGameWorldDB(const std::string& szFileName, IDBServerHandler* pHandler,
                         std::unique_ptr<sDBGameWorld> pDBGameWorld, int nFlag);
    // For who leaves: it takes as long as it takes. Whether it is written.
    bool SaveGameWorldNow(const std::string& szFileName, std::unique_ptr<sDBGameWorld> pDBGameWorld);
    // The handler is called before this returns, but not when a save runs for too long. False when nothing was loaded.
    bool LoadGameWorldDB(const std::string& szFileName, IDBServerHandler* pHandler, int nFlag);
    // Puts a save that came from elsewhere in its place. False when no world can be loaded from it; then nothing changes.
    // Throws std::runtime_error when it can't be written.
    bool ImportDB(const std::string& szFileName, const std::string& file);

    bool IsDBLocked();
    // False when it runs for too long.
    bool WaitForSave();
    bool IsDBExist(const std::string& szDBName) const;
    // False when there is no such save, and when it can't be deleted now.
    bool DeleteDB(const std::string& szDBName);
    engine::Event<> OnDBDeleted;
    static inline std::chrono::seconds s_longestWait{3}; // of the main thread, for a running save

    // What the world's save says: 0 when there is no save, none when it can't be read now.
    std::optional<int64_t> GetUserIDFromDB();
    std::optional<int32_t> GetGameTimeFromDB();
    std::optional<int32_t> GetUsedDiamondInGameFromDB();
    // When it was written; the end of time when there is none.
    std::chrono::system_clock::time_point GetRealTimeWithDB() const;

    // Numbers that tell the entities of one world apart in its save.
    uint32_t GetDBID() { return ++m_DBID; }
    void RecordDBID(uint32_t nDBID) { m_DBID = std::max(m_DBID, nDBID); }
    void ResetDBID() { m_DBID = 0; }

    bool IsAutoSaveDB();
    void SetSaveDBEnable(bool bEnable);

private:
    void Claim();
    std::vector<sSaveKeys> GetKeys() const;
    std::optional<int64_t> ReadNumber(std::string_view szTable, std::string_view szColumn, std::string_view szLocked);

    sSettings m_settings;
    uint32_t m_DBID = 0;
    std::shared_ptr<CFolderClaim> m_pClaim; // on the account's folder, from the first change to it
    std::binary_semaphore m_DBWorldLock{1}; // raised while the save file is in use
    bool m_bIsSaved = false;                // by the last save
    std::jthread m_saveThread;
};
