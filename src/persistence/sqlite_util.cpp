#include "persistence/sqlite_util.h"

#include <fmt/format.h>
#define SQLITE_HAS_CODEC // declares sqlite3_key
#include <sqlcipher/sqlite3.h>

#include <bit>
#include <cstring>
#include <stdexcept>

namespace {

static_assert(std::endian::native == std::endian::little, "numbers go into the file as they stand in memory");

constexpr int MAX_ROWS = 1'000'000; // of one table; no world comes near it

// The cipher's parameters belong to the file's form: each is named here, so that no default of another version of the
// library can change it.
constexpr const char* FORM = "PRAGMA cipher_compatibility = 3;"
                             "PRAGMA cipher_page_size = 4096;"
                             "PRAGMA kdf_iter = 64000;"
                             "PRAGMA cipher_use_hmac = ON;"
                             "PRAGMA journal_mode = MEMORY;"
                             "PRAGMA temp_store = MEMORY;"
                             "PRAGMA cell_size_check = ON;";

std::string Quoted(std::string_view szName)
{
    const auto isPlain = [](char c) { return std::isalnum(uint8_t(c)) || c == '_'; };
    if (szName.empty() || !std::all_of(szName.begin(), szName.end(), isPlain))
        throw std::runtime_error(fmt::format("'{}' is no name for a table or column", szName));
    return fmt::format("\"{}\"", szName);
}

} // namespace

CSqliteQuery::CSqliteQuery(sqlite3* pDB, const std::string& szStatement) : m_pStatement(nullptr, sqlite3_finalize)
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
    if (++m_nRows > MAX_ROWS)
        throw std::runtime_error("a table has more rows than any world");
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

CSqliteUtil::CSqliteUtil(std::string bytes, const std::string& szKey)
    : m_bytes(std::move(bytes)), m_file(m_bytes), m_pDB(nullptr, sqlite3_close)
{
    sqlite3* pDB = nullptr;
    const int nResult = m_file.Open(&pDB);
    m_pDB.reset(pDB);
    if (nResult != SQLITE_OK || sqlite3_key(pDB, szKey.data(), int(szKey.size())) != SQLITE_OK)
        throw std::runtime_error("the database can't be opened");
    sqlite3_enable_load_extension(pDB, false);
    if (!m_bytes.empty())
        sqlite3_limit(pDB, SQLITE_LIMIT_LENGTH, int(m_bytes.size())); // no value is longer than the file that holds it
    Execute(FORM);
    Execute("BEGIN");
}

void CSqliteUtil::Execute(const std::string& szStatement)
{
    if (sqlite3_exec(m_pDB.get(), szStatement.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(m_pDB.get()));
}

void CSqliteUtil::Commit()
{
    // The cipher hands out a damaged page that continues a long value as if it were good. It fails every later read of the
    // transaction, though, so there must be one.
    IsTableExist("");
    Execute("COMMIT");
}

CSqliteQuery CSqliteUtil::CreateTable(std::string_view szTableName, const std::vector<sColumnName>& listColumn)
{
    std::string szColumns, szPlaces;
    for (const auto& [szName, szType] : listColumn) {
        szColumns += fmt::format("{}{} {}", szColumns.empty() ? "" : ", ", Quoted(szName), szType);
        szPlaces += szPlaces.empty() ? "?" : ", ?";
    }
    Execute(fmt::format("CREATE TABLE {} ({})", Quoted(szTableName), szColumns));
    return {m_pDB.get(), fmt::format("INSERT INTO {} VALUES ({})", Quoted(szTableName), szPlaces)};
}

std::optional<CSqliteQuery> CSqliteUtil::GetTableQuery(std::string_view szTableName)
{
    if (!IsTableExist(szTableName))
        return std::nullopt;
    return CSqliteQuery(m_pDB.get(), fmt::format("SELECT * FROM {}", Quoted(szTableName)));
}

bool CSqliteUtil::IsTableExist(std::string_view szTableName)
{
    // Views and virtual tables, which run what their author wrote, have no root page.
    CSqliteQuery query(m_pDB.get(), "SELECT 1 FROM sqlite_master WHERE type = 'table' AND rootpage > 0 AND name = ?");
    query.Bind(0, std::string(szTableName));
    return query.Step();
}
