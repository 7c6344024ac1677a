#include "persistence/sqlite_util.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <bit>
#include <ctime>
#include <stdexcept>

namespace {

static_assert(std::endian::native == std::endian::little, "numbers go into the file as they stand in memory");

// No world comes near these.
constexpr int MAX_VALUE = 4 << 20;
constexpr int MAX_COLUMNS = 50;
constexpr int64_t MAX_BYTES = 128 << 20;    // that are read in all
constexpr int64_t ROW_BYTES = 512;          // that a row takes in memory, however little is in it
constexpr int64_t MAX_WORK = 5'000'000'000; // ns

int64_t WorkingTime()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1'000'000'000 + time.tv_nsec;
}

int IsTooMuchWork(void* pLastMoment)
{
    return WorkingTime() > *static_cast<int64_t*>(pLastMoment);
}

std::string Quoted(std::string_view szName)
{
    const auto isPlain = [](char c) { return std::isalnum(uint8_t(c)) || c == '_'; };
    if (szName.empty() || !std::all_of(szName.begin(), szName.end(), isPlain))
        throw std::runtime_error(fmt::format("'{}' is no name for a table or column", szName));
    return fmt::format("\"{}\"", szName);
}

std::unique_ptr<sqlite3, int (*)(sqlite3*)> Open()
{
    sqlite3* pDB = nullptr;
    const int nResult = sqlite3_open_v2(":memory:", &pDB, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> pOpen(pDB, sqlite3_close);
    if (nResult != SQLITE_OK)
        throw std::runtime_error("the database can't be opened");
    return pOpen;
}

} // namespace

CSqliteQuery::CSqliteQuery(sqlite3* pDB, int64_t& nBytesLeft, const std::string& szStatement)
    : m_pStatement(nullptr, sqlite3_finalize), m_nBytesLeft(nBytesLeft)
{
    sqlite3_stmt* pStatement = nullptr;
    if (sqlite3_prepare_v2(pDB, szStatement.c_str(), -1, &pStatement, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(pDB));
    m_pStatement.reset(pStatement);
}

void CSqliteQuery::Check(int nResult) const
{
    if (nResult != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(sqlite3_db_handle(m_pStatement.get())));
}

bool CSqliteQuery::Step()
{
    const int nResult = sqlite3_step(m_pStatement.get());
    if (nResult != SQLITE_ROW) {
        Check(sqlite3_reset(m_pStatement.get()));
        return false;
    }
    m_nBytesLeft -= ROW_BYTES;
    for (int i = sqlite3_column_count(m_pStatement.get()) - 1; i >= 0; --i) {
        if (const int nType = sqlite3_column_type(m_pStatement.get(), i); nType == SQLITE_TEXT || nType == SQLITE_BLOB)
            m_nBytesLeft -= sqlite3_column_bytes(m_pStatement.get(), i);
    }
    if (m_nBytesLeft < 0)
        throw std::runtime_error("it holds more than any world");
    return true;
}

int CSqliteQuery::FindColumn(std::string_view szName) const
{
    for (int i = sqlite3_column_count(m_pStatement.get()) - 1; i >= 0; --i) {
        if (sqlite3_column_name(m_pStatement.get(), i) == szName)
            return i;
    }
    return -1;
}

void CSqliteQuery::Bind(int nPlace, int32_t nValue)
{
    Check(sqlite3_bind_int(m_pStatement.get(), nPlace + 1, nValue));
}

void CSqliteQuery::Bind(int nPlace, int64_t nValue)
{
    Check(sqlite3_bind_int64(m_pStatement.get(), nPlace + 1, nValue));
}

void CSqliteQuery::Bind(int nPlace, const std::string& szValue)
{
    Check(sqlite3_bind_text(m_pStatement.get(), nPlace + 1, szValue.data(), int(szValue.size()), SQLITE_TRANSIENT));
}

void CSqliteQuery::Bind(int nPlace, const std::array<int32_t, 3>& array)
{
    BindBytes(nPlace, array.data(), sizeof(array));
}

void CSqliteQuery::Bind(int nPlace, const std::map<int32_t, int32_t>& dic)
{
    std::vector<int32_t> list;
    for (const auto& [nKey, nValue] : dic)
        list.insert(list.end(), {nKey, nValue});
    Bind(nPlace, list);
}

void CSqliteQuery::BindBytes(int nPlace, const void* pBytes, size_t nSize)
{
    // Without an address the value would be none in place of an empty one.
    Check(sqlite3_bind_blob64(m_pStatement.get(), nPlace + 1, pBytes ? pBytes : "", nSize, SQLITE_TRANSIENT));
}

void CSqliteQuery::Read(int nColumn, int32_t& nValue) const
{
    if (nColumn >= 0)
        nValue = sqlite3_column_int(m_pStatement.get(), nColumn);
}

void CSqliteQuery::Read(int nColumn, int64_t& nValue) const
{
    if (nColumn >= 0)
        nValue = sqlite3_column_int64(m_pStatement.get(), nColumn);
}

void CSqliteQuery::Read(int nColumn, std::string& szValue) const
{
    if (const auto bytes = ReadBytes(nColumn))
        szValue = *bytes;
}

void CSqliteQuery::Read(int nColumn, std::array<int32_t, 3>& array) const
{
    std::vector<int32_t> list;
    Read(nColumn, list);
    std::copy_n(list.begin(), std::min(list.size(), array.size()), array.begin());
}

void CSqliteQuery::Read(int nColumn, std::map<int32_t, int32_t>& dic) const
{
    std::vector<int32_t> list;
    Read(nColumn, list);
    for (size_t i = 0; i < list.size(); i += 2)
        dic[list[i]] = i + 1 < list.size() ? list[i + 1] : 0;
}

std::optional<std::string_view> CSqliteQuery::ReadBytes(int nColumn) const
{
    sqlite3_stmt* pStatement = m_pStatement.get();
    if (nColumn < 0 || sqlite3_column_type(pStatement, nColumn) == SQLITE_NULL)
        return std::nullopt;
    const auto* pBytes = static_cast<const char*>(sqlite3_column_blob(pStatement, nColumn));
    return std::string_view(pBytes, size_t(sqlite3_column_bytes(pStatement, nColumn)));
}

CSqliteUtil::CSqliteUtil() : m_pDB(Open()), m_nBytesLeft(MAX_BYTES)
{
    Execute("BEGIN");
}

CSqliteUtil::CSqliteUtil(std::string bytes)
    : m_bytes(std::move(bytes)), m_pDB(Open()), m_nBytesLeft(MAX_BYTES), m_nLastMoment(WorkingTime() + MAX_WORK)
{
    sqlite3* pDB = m_pDB.get();
    for (const auto& [nSwitch, bOn] : {std::pair(SQLITE_DBCONFIG_DEFENSIVE, true),
                                       {SQLITE_DBCONFIG_TRUSTED_SCHEMA, false},
                                       {SQLITE_DBCONFIG_ENABLE_LOAD_EXTENSION, false},
                                       {SQLITE_DBCONFIG_ENABLE_TRIGGER, false},
                                       {SQLITE_DBCONFIG_ENABLE_VIEW, false}})
        sqlite3_db_config(pDB, nSwitch, int(bOn), nullptr);
    sqlite3_limit(pDB, SQLITE_LIMIT_LENGTH, MAX_VALUE);
    sqlite3_limit(pDB, SQLITE_LIMIT_COLUMN, MAX_COLUMNS);
    sqlite3_limit(pDB, SQLITE_LIMIT_FUNCTION_ARG, 0); // a column may be computed, but not by a function
    sqlite3_progress_handler(pDB, 1000, IsTooMuchWork, &m_nLastMoment);

    auto* pBytes = reinterpret_cast<unsigned char*>(const_cast<char*>(m_bytes.data())); // only read
    const auto nSize = sqlite3_int64(m_bytes.size());
    if (sqlite3_deserialize(pDB, "main", pBytes, nSize, nSize, SQLITE_DESERIALIZE_READONLY) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(pDB));
    Execute("PRAGMA cell_size_check = ON");
}

void CSqliteUtil::Execute(const std::string& szStatement)
{
    if (sqlite3_exec(m_pDB.get(), szStatement.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(m_pDB.get()));
}

std::string CSqliteUtil::GetBytes()
{
    Execute("COMMIT");
    sqlite3_int64 nSize = 0;
    const std::unique_ptr<unsigned char, void (*)(void*)> pBytes(sqlite3_serialize(m_pDB.get(), "main", &nSize, 0),
                                                                 sqlite3_free);
    if (!pBytes)
        throw std::runtime_error("there is no memory for the database");
    return {reinterpret_cast<const char*>(pBytes.get()), size_t(nSize)};
}

CSqliteQuery CSqliteUtil::CreateTable(std::string_view szTableName, const std::vector<sColumnName>& listColumn)
{
    std::string szColumns, szPlaces;
    for (const auto& [szName, szType] : listColumn) {
        szColumns += fmt::format("{}{} {}", szColumns.empty() ? "" : ", ", Quoted(szName), szType);
        szPlaces += szPlaces.empty() ? "?" : ", ?";
    }
    Execute(fmt::format("CREATE TABLE {} ({})", Quoted(szTableName), szColumns));
    return {m_pDB.get(), m_nBytesLeft, fmt::format("INSERT INTO {} VALUES ({})", Quoted(szTableName), szPlaces)};
}

std::optional<CSqliteQuery> CSqliteUtil::GetTableQuery(std::string_view szTableName)
{
    if (!IsTableExist(szTableName))
        return std::nullopt;
    return CSqliteQuery(m_pDB.get(), m_nBytesLeft, fmt::format("SELECT * FROM {}", Quoted(szTableName)));
}

bool CSqliteUtil::IsTableExist(std::string_view szTableName)
{
    // Views and virtual tables, which run what their author wrote, have no root page.
    CSqliteQuery query(m_pDB.get(), m_nBytesLeft,
                       "SELECT 1 FROM sqlite_master WHERE type = 'table' AND rootpage > 0 AND name = ?");
    query.Bind(0, std::string(szTableName));
    return query.Step();
}
