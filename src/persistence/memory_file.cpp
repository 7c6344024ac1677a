/*
 * Registers a VFS of its own with SQLite, whose one file is a std::string. The constructor copies
 * the default VFS and replaces its file calls, and Open names the copy to sqlite3_open_v2. From
 * then on what SQLite reads and writes of the database goes through Read and Write to the string
 * behind pAppData. The destructor takes the VFS out again.
 */
#include "persistence/memory_file.h"

#include <fmt/format.h>
#include <sqlcipher/sqlite3.h>

#include <cstring>
#include <new>

namespace {

struct sFile : sqlite3_file {
    std::string* pBytes;
};

std::string& BytesOf(sqlite3_file* pFile)
{
    return *static_cast<sFile*>(pFile)->pBytes;
}

int Read(sqlite3_file* pFile, void* pTarget, int nCount, sqlite3_int64 nFrom)
{
    const std::string& bytes = BytesOf(pFile);
    // With 100 bytes, a read of 16 from 96 finds 4 there: these are copied, the other 12 are zero,
    // and the answer is a short read, for which SQLite demands the zeros.
    const size_t nThere = size_t(nFrom) < bytes.size() ? std::min(size_t(nCount), bytes.size() - size_t(nFrom)) : 0;
    std::memset(pTarget, 0, size_t(nCount));
    std::memcpy(pTarget, bytes.data() + (nThere ? nFrom : 0), nThere);
    return nThere == size_t(nCount) ? SQLITE_OK : SQLITE_IOERR_SHORT_READ;
}

int Resize(sqlite3_file* pFile, sqlite3_int64 nSize)
{
    try {
        BytesOf(pFile).resize(size_t(nSize));
    } catch (const std::bad_alloc&) { // the caller is no C++
        return SQLITE_IOERR_NOMEM;
    }
    return SQLITE_OK;
}

int Write(sqlite3_file* pFile, const void* pSource, int nCount, sqlite3_int64 nFrom)
{
    const auto nEnd = size_t(nFrom + nCount);
    // A write past the end grows the string first; a write inside it keeps the size.
    if (nEnd > BytesOf(pFile).size() && Resize(pFile, sqlite3_int64(nEnd)) != SQLITE_OK)
        return SQLITE_IOERR_NOMEM;
    std::memcpy(BytesOf(pFile).data() + nFrom, pSource, size_t(nCount));
    return SQLITE_OK;
}

int FileSize(sqlite3_file* pFile, sqlite3_int64* pSize)
{
    *pSize = sqlite3_int64(BytesOf(pFile).size());
    return SQLITE_OK;
}

// There is one connection, and no disk: locks and flushes have nothing to do.
const sqlite3_io_methods s_methods = {
    .iVersion = 1,
    .xClose = [](sqlite3_file*) { return SQLITE_OK; },
    .xRead = Read,
    .xWrite = Write,
    .xTruncate = Resize,
    .xSync = [](sqlite3_file*, int) { return SQLITE_OK; },
    .xFileSize = FileSize,
    .xLock = [](sqlite3_file*, int) { return SQLITE_OK; },
    .xUnlock = [](sqlite3_file*, int) { return SQLITE_OK; },
    .xCheckReservedLock = [](sqlite3_file*, int* pIsLocked) { return *pIsLocked = 0, SQLITE_OK; },
    .xFileControl = [](sqlite3_file*, int, void*) { return SQLITE_NOTFOUND; },
    .xSectorSize = [](sqlite3_file*) { return 0; },
    .xDeviceCharacteristics = [](sqlite3_file*) { return 0; },
};

int OpenFile(sqlite3_vfs* pVfs, const char*, sqlite3_file* pFile, int nFlags, int* pFlags)
{
    // Without methods SQLite doesn't call xClose on a file that failed to open.
    pFile->pMethods = nullptr;
    if (!(nFlags & SQLITE_OPEN_MAIN_DB)) // journals stay in memory by themselves
        return SQLITE_CANTOPEN;
    pFile->pMethods = &s_methods;
    static_cast<sFile*>(pFile)->pBytes = static_cast<std::string*>(pVfs->pAppData);
    if (pFlags)
        *pFlags = nFlags;
    return SQLITE_OK;
}

} // namespace

CMemoryFile::CMemoryFile(std::string& bytes)
    : m_szName(fmt::format("memory {}", fmt::ptr(this))), m_vfs(std::make_unique<sqlite3_vfs>())
{
    sqlite3_initialize();
    *m_vfs = *sqlite3_vfs_find(nullptr); // for its clock and its random numbers
    // SQLite allocates this many bytes for a file, so it must cover pBytes too.
    m_vfs->szOsFile = sizeof(sFile);
    // SQLite keeps this pointer, so m_szName must stay unchanged while the VFS is registered. The
    // address in it tells living instances apart.
    m_vfs->zName = m_szName.c_str();
    m_vfs->pAppData = &bytes;
    m_vfs->xOpen = OpenFile;
    m_vfs->xDelete = [](sqlite3_vfs*, const char*, int) { return SQLITE_OK; };
    // The answer is that no file is there, so SQLite finds no journal to roll back.
    m_vfs->xAccess = [](sqlite3_vfs*, const char*, int, int* pIsThere) { return *pIsThere = 0, SQLITE_OK; };
    m_vfs->xFullPathname = [](sqlite3_vfs*, const char* szName, int nSize, char* szTarget) {
        sqlite3_snprintf(nSize, szTarget, "%s", szName);
        return SQLITE_OK;
    };
    // Not the default, so connections that name no VFS keep the usual files.
    sqlite3_vfs_register(m_vfs.get(), false);
}

CMemoryFile::~CMemoryFile()
{
    sqlite3_vfs_unregister(m_vfs.get());
}

int CMemoryFile::Open(sqlite3** pConnection)
{
    constexpr int FLAGS = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    // OpenFile ignores the file name; the last argument picks the string.
    return sqlite3_open_v2("save", pConnection, FLAGS, m_szName.c_str());
}
