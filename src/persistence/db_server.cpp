/*
 * Keeps the world's save as an encrypted file and moves it between disk and memory. Saving fills a
 * fresh database, encrypts it, loads it back as a trial and only then replaces the file, on
 * m_saveThread; loading, importing and reading single numbers run on the caller's thread.
 * m_DBWorldLock is held while the file is saved, loaded, imported or deleted; a save takes it on
 * the caller's thread and gives it back from its own. Reads fall back to the save before.
 * SetSettings must come first, since the paths and keys depend on m_settings.
 */
#include "persistence/db_server.h"

#include "core/files/encrypt_helper.h"
#include "core/text/language_mgr.h"
#include "engine/app/log.h"
#include "engine/app/posted.h"
#include "engine/app/preferences.h"
#include "engine/app/replace_file.h"
#include "persistence/db_loader.h"
#include "persistence/db_saver.h"
#include "persistence/folder_claim.h"
#include "persistence/save_keys.h"
#include "persistence/sealed_bytes.h"
#include "persistence/sqlite_util.h"

#include <openssl/crypto.h>

#include <fstream>

namespace {

using engine::log::Error;

constexpr uintmax_t MAX_SIZE = 64 << 20; // of a save
constexpr const char* AUTO_SAVE = "auto_save_db";
constexpr int TEXT_IN_USE = 1951;

// The save before this one, which is taken when this one is damaged or gone.
std::filesystem::path Before(const std::filesystem::path& path)
{
    // GameWorld_1.db becomes GameWorld_1.db.before, in the same folder.
    return path.string() + ".before";
}

// Holds the save file, if it becomes free in time.
class CLock {
public:
    explicit CLock(std::binary_semaphore& lock) : m_lock(lock), m_bHeld(lock.try_acquire_for(CDBServer::s_longestWait))
    {}
    ~CLock()
    {
        // Giving back what was never taken would push the semaphore past its maximum of 1.
        if (m_bHeld)
            m_lock.release();
    }
    CLock(const CLock&) = delete;
    CLock& operator=(const CLock&) = delete;
    explicit operator bool() const { return m_bHeld; }

private:
    std::binary_semaphore& m_lock;
    bool m_bHeld;
};

// A file that can't be opened now, and may be whole: it is somebody else's, or too many are open.
struct CLockedFile : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The order of the checks sorts the failures: a missing, oversized or unreadable file throws a
// plain runtime_error, which lets FromSave turn to the save before, while CLockedFile keeps it
// from that.
std::string ReadFile(const std::filesystem::path& path)
{
    if (!std::filesystem::exists(path))
        throw std::runtime_error("it is gone");
    if (!std::ifstream(path).is_open())
        throw CLockedFile("it can't be opened now");
    if (std::filesystem::file_size(path) > MAX_SIZE)
        throw std::runtime_error("it is larger than any save");
    auto bytes = engine::ReadBytes(path);
    if (!bytes)
        throw std::runtime_error("it can't be read");
    return std::move(*bytes);
}

std::string Encrypt(const std::string& database, const sSaveKeys& keys)
{
    // Sealed inside, encrypted outside; Decrypt has to undo them in the reverse order with the
    // same pair of keys.
    return CEncryptHelper::Encrypt(Seal(database, keys.szDatabase), keys.szFile);
}

std::string Decrypt(const std::string& file, const std::vector<sSaveKeys>& listKeys)
{
    for (const sSaveKeys& keys : listKeys) {
        if (auto database = Unseal(CEncryptHelper::Decode(file, keys.szFile), keys.szDatabase))
            return std::move(*database);
    }
    throw std::runtime_error("it is damaged, or was made with other keys");
}

std::unique_ptr<sDBGameWorld> Load(const std::string& file, const std::vector<sSaveKeys>& listKeys)
{
    CSqliteUtil db(Decrypt(file, listKeys));
    return CDBLoader::Load(db);
}

// What a save gives, or the one before it when this one is damaged or gone, and whether it is that one. Throws what is wrong
// with it.
template <class Read>
auto FromSave(const std::filesystem::path& path, Read read)
{
    // The callback runs inside the try as well, so a file that can be read but not decrypted or
    // loaded also leads to the save before. If that one fails too, its own error reaches the
    // caller.
    try {
        return std::pair(read(ReadFile(path)), false);
    } catch (const CLockedFile&) {
        throw;
    } catch (const std::exception& error) {
        if (!std::filesystem::exists(Before(path)))
            throw;
        engine::log::Warning("the save can't be opened, and the one before it is: {}", error.what());
        return std::pair(read(ReadFile(Before(path))), true);
    }
}

// The old save becomes the one before. A damaged one is set aside, and the one before stays.
bool Replace(const std::filesystem::path& path, const std::string& file, const std::vector<sSaveKeys>& listKeys)
{
    try {
        if (std::filesystem::exists(path)) {
            const std::string old = ReadFile(path);
            // The result isn't needed; the call throws when the old save doesn't open, so that a
            // damaged file never overwrites the one before.
            Decrypt(old, listKeys);
            engine::ReplaceFile(Before(path), old);
        }
    } catch (const CLockedFile&) {
        throw;
    } catch (const std::exception& error) {
        engine::log::Warning("the save that is replaced is set aside: {}", error.what());
        return engine::ReplaceFile(path, file, engine::OldFile::IsSetAside);
    }
    return engine::ReplaceFile(path, file);
}

// Answers what went wrong; nothing when the file is in place. Runs on the save's thread.
std::string SaveInThread(const std::filesystem::path& path, const std::vector<sSaveKeys>& listKeys,
                         std::unique_ptr<sDBGameWorld> pWorld)
{
    try {
        CSqliteUtil db;
        CDBSaver::Save(db, *pWorld);
        const std::string file = Encrypt(db.GetBytes(), listKeys.front());
        Load(file, listKeys); // the old save goes only for one that opens
        if (!Replace(path, file, listKeys))
            return "the file can't be written";
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

} // namespace

CDBServer& CDBServer::Instance()
{
    static CDBServer server;
    return server;
}

CDBServer::CDBServer()
{
    // A save may still run while the program ends. It needs the cipher, which goes after this when it came before. Without an
    // option nothing would come.
    OPENSSL_init_crypto(OPENSSL_INIT_LOAD_CONFIG, nullptr);
}

// m_saveThread is declared last and so destroyed first: its join comes before the lock and
// m_bIsSaved go, which Finish still touches.
CDBServer::~CDBServer() = default;

void CDBServer::SetSettings(sSettings settings)
{
    // The claim is on the old folder. A running save has a copy of the pointer, so that folder
    // stays claimed until it ends.
    if (settings.szDBPath != m_settings.szDBPath)
        m_pClaim.reset();
    m_settings = std::move(settings);
}

void CDBServer::Claim()
{
    // An existing claim is kept, unless its folder was removed; then a new one makes the folder
    // again.
    if (!m_pClaim || !std::filesystem::exists(m_settings.szDBPath))
        m_pClaim = std::make_shared<CFolderClaim>(m_settings.szDBPath);
}

bool CDBServer::IsAlone()
{
    try {
        Claim();
    } catch (const CFolderInUse&) {
        // Only another game's claim counts as not alone; a folder that fails for other reasons
        // still gives true.
        return false;
    } catch (const std::exception& error) { // a save will tell
        Error("the saves' folder isn't claimed: {}", error.what());
    }
    return true;
}

std::vector<sSaveKeys> CDBServer::GetKeys() const
{
    return sSaveKeys::Get(m_settings.szDataPath, m_settings.szPassword, IsDBExist(szDBName_GameWorld));
}

void CDBServer::SaveGameWorldDB(const std::string& szFileName, IDBServerHandler* pHandler,
                                std::unique_ptr<sDBGameWorld> pDBGameWorld, int nFlag)
{
    // No waiting here: a second save is refused at once and its world is dropped.
    if (!m_DBWorldLock.try_acquire()) {
        if (pHandler)
            pHandler->OnDBSaveError(TextOf(TEXT_IN_USE), nFlag);
        return;
    }
    engine::Callback<void(std::string)> tell;
    if (pHandler) {
        tell = {pHandler->m_life, [pHandler, nFlag](const std::string& szReason) {
                    szReason.empty() ? pHandler->OnDBSaveSucc(nFlag) : pHandler->OnDBSaveError(szReason, nFlag);
                }};
    }
    // Runs on the save's thread, or on the caller's when something failed before the thread
    // started. The result is stored before the lock is released, and the handler is told only
    // after that, so its callback can start another save.
    const auto Finish = [this, tell](const std::string& szReason) {
        if (!szReason.empty())
            Error("the world wasn't saved: {}", szReason);
        m_bIsSaved = szReason.empty();
        m_DBWorldLock.release();
        engine::Post([tell, szReason] { tell(szReason); });
    };
    // From here the lock is held, and whatever throws must reach Finish, or no later save or load
    // could get it.
    try {
        const auto listKeys = GetKeys();
        Claim();
        pDBGameWorld->nUserID = m_settings.nUserID;
        // The thread gets its own copies of the path, the keys and the claim, because SetSettings
        // may change the members meanwhile. Assigning joins the previous thread, which has given
        // back the lock already and is about to end.
        m_saveThread = std::jthread([=, pClaim = m_pClaim, path = m_settings.szDBPath / szFileName,
                                     pWorld = std::move(pDBGameWorld)]() mutable {
            const std::string szReason = SaveInThread(path, listKeys, std::move(pWorld));
            Finish(szReason);
        });
    } catch (const std::exception& error) { // among them a thread that can't start
        Finish(error.what());
    }
}

bool CDBServer::SaveGameWorldNow(const std::string& szFileName, std::unique_ptr<sDBGameWorld> pDBGameWorld)
{
    const auto FinishSave = [this] {
        if (m_saveThread.joinable())
            m_saveThread.join();
    };
    // A save still running would make the next call refuse this world.
    FinishSave();
    SaveGameWorldDB(szFileName, nullptr, std::move(pDBGameWorld), 0);
    // Only after the join does m_bIsSaved speak of this save.
    FinishSave();
    return m_bIsSaved;
}

bool CDBServer::LoadGameWorldDB(const std::string& szFileName, IDBServerHandler* pHandler, int nFlag)
{
    std::unique_ptr<sDBGameWorld> pWorld;
    bool bIsBefore = false;
    // Stays as it is when there is no save at all, as nothing throws then.
    std::string szReason = "db == null";
    {
        // The block ends the lock before the handler is called, so the handler may save, load or
        // delete without waiting for its own caller.
        const CLock lock(m_DBWorldLock);
        if (!lock) {
            Error("CDBServer LoadGameWorldDB出错，DB已经被占用");
            return false;
        }
        try {
            if (IsDBExist(szFileName)) {
                Claim(); // better told now than when the first hour can't be saved
                const auto listKeys = GetKeys();
                std::tie(pWorld, bIsBefore) = FromSave(m_settings.szDBPath / szFileName,
                                                       [&](const std::string& file) { return Load(file, listKeys); });
            }
        } catch (const std::exception& error) {
            szReason = error.what();
            Error("the saved world wasn't loaded: {}", szReason);
        }
    }
    const bool bLoaded = pWorld != nullptr;
    if (pHandler && bIsBefore)
        pHandler->OnDBDamaged(*pWorld);
    if (pHandler)
        bLoaded ? pHandler->OnDBLoadSucc(std::move(pWorld), nFlag) : pHandler->OnDBLoadError(szReason, nFlag);
    return bLoaded;
}

bool CDBServer::ImportDB(const std::string& szFileName, const std::string& file)
{
    const CLock lock(m_DBWorldLock);
    if (!lock)
        throw std::runtime_error("a save is being written");
    const auto listKeys = GetKeys();
    Claim();
    try {
        // A trial only: the loaded world is thrown away, and the bytes are written as they came.
        Load(file, listKeys);
    } catch (const std::exception& error) {
        Error("a save isn't taken over: {}", error.what());
        return false;
    }
    if (!Replace(m_settings.szDBPath / szFileName, file, listKeys))
        throw std::runtime_error("the save can't be written");
    return true;
}

bool CDBServer::IsDBLocked()
{
    if (!m_DBWorldLock.try_acquire())
        return true;
    m_DBWorldLock.release();
    return false;
}

bool CDBServer::WaitForSave()
{
    // The temporary gives the lock back at once, so this only waits; it reserves nothing.
    return bool(CLock(m_DBWorldLock));
}

bool CDBServer::IsDBExist(const std::string& szDBName) const
{
    std::error_code error;
    const auto path = m_settings.szDBPath / szDBName;
    // The save before counts too, since a load can still use it. A failing query counts as no file
    // instead of throwing.
    return std::filesystem::exists(path, error) || std::filesystem::exists(Before(path), error);
}

bool CDBServer::DeleteDB(const std::string& szDBName)
{
    try {
        const CLock lock(m_DBWorldLock); // a save that ends later would bring it back
        if (!lock)
            throw std::runtime_error("it is being written");
        if (!IsDBExist(szDBName))
            return false;
        Claim();
        const auto path = m_settings.szDBPath / szDBName;
        // The save itself goes last: if an earlier removal fails, it is still there. A file that
        // is absent is no error.
        for (const auto& file : {engine::Aside(path), Before(path), path})
            std::filesystem::remove(file);
    } catch (const std::exception& error) {
        Error("the save wasn't deleted: {}", error.what());
        return false;
    }
    // The lock is free again here, so listeners may use the save files.
    OnDBDeleted();
    return true;
}

std::optional<int64_t> CDBServer::ReadNumber(std::string_view szTable, std::string_view szColumn,
                                             std::string_view szLocked)
{
    const CLock lock(m_DBWorldLock);
    if (!lock) {
        Error("CDBServer {}出错，DB已经被占用", szLocked);
        return std::nullopt;
    }
    if (!IsDBExist(szDBName_GameWorld))
        return 0;
    try {
        const auto listKeys = GetKeys();
        CSqliteUtil db(FromSave(m_settings.szDBPath / szDBName_GameWorld, [&](const std::string& file) {
                           return Decrypt(file, listKeys);
                       }).first);
        auto query = db.GetTableQuery(szTable);
        if (!query) // every save has it
            return std::nullopt;
        // The rows are read into the same variable, so with several of them the last one counts;
        // without rows it stays 0.
        int64_t nNumber = 0;
        while (query->Step())
            query->Read(query->FindColumn(szColumn), nNumber);
        return nNumber;
    } catch (const std::exception&) { // a load will tell
        return std::nullopt;
    }
}

std::optional<int64_t> CDBServer::GetUserIDFromDB()
{
    return ReadNumber("DB_Data", "UserID", "GetUserIDFromDB");
}

std::optional<int32_t> CDBServer::GetGameTimeFromDB()
{
    return ReadNumber("DirectorTable_Prop", "DirectorField_GameTime", "GetGameTimeFromDB");
}

std::optional<int32_t> CDBServer::GetUsedDiamondInGameFromDB()
{
    return ReadNumber("DirectorTable_Prop", "DirectorField_UseDiamond", "GetDirectorUsedDiamondNum");
}

std::chrono::system_clock::time_point CDBServer::GetRealTimeWithDB() const
{
    std::error_code error;
    const auto path = m_settings.szDBPath / szDBName_GameWorld;
    // last_write_time sets the error anew, so only its own failure counts below, not one of
    // exists.
    const auto written =
        std::filesystem::last_write_time(std::filesystem::exists(path, error) ? path : Before(path), error);
    if (error)
        return std::chrono::system_clock::time_point::max();
    return std::chrono::file_clock::to_sys(written);
}

bool CDBServer::IsAutoSaveDB()
{
    // The first question writes the default, which is on.
    if (!engine::preferences::Has(AUTO_SAVE))
        SetSaveDBEnable(true);
    return engine::preferences::GetInt(AUTO_SAVE) == 1;
}

void CDBServer::SetSaveDBEnable(bool bEnable)
{
    engine::preferences::SetInt(AUTO_SAVE, bEnable);
}
