#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

// A prepared statement. Parameters and columns are counted from 0. Reading a value that is missing, or that can't be what
// is asked for, leaves the target as it was.
class CSqliteQuery {
public:
    CSqliteQuery(sqlite3* pDB, int64_t& nBytesLeft, const std::string& szStatement);

    // Goes on to the next row; false when there is none. The statement can then be run again.
    bool Step();
    // Where a column stands; -1 when the table lacks it.
    int FindColumn(std::string_view szName) const;

    void Bind(int nPlace, int32_t nValue);
    void Bind(int nPlace, int64_t nValue);
    void Bind(int nPlace, const std::string& szValue);
    template <class T>
    void Bind(int nPlace, const std::vector<T>& list)
    {
        BindBytes(nPlace, list.data(), list.size() * sizeof(T));
    }
    void Bind(int nPlace, const std::array<int32_t, 3>& array);
    void Bind(int nPlace, const std::map<int32_t, int32_t>& dic);

    void Read(int nColumn, int32_t& nValue) const;
    void Read(int nColumn, int64_t& nValue) const;
    void Read(int nColumn, std::string& szValue) const;
    template <class T>
    void Read(int nColumn, std::vector<T>& list) const
    {
        if (const auto bytes = ReadBytes(nColumn); bytes && bytes->size() % sizeof(T) == 0) {
            list.resize(bytes->size() / sizeof(T));
            std::copy(bytes->begin(), bytes->end(), reinterpret_cast<char*>(list.data()));
        }
    }
    void Read(int nColumn, std::array<int32_t, 3>& array) const;
    void Read(int nColumn, std::map<int32_t, int32_t>& dic) const;

private:
    void BindBytes(int nPlace, const void* pBytes, size_t nSize);
    std::optional<std::string_view> ReadBytes(int nColumn) const;
    void Check(int nResult) const;

    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> m_pStatement;
    int64_t& m_nBytesLeft; // that may be read
};

// How the columns of a value are declared.
template <class T>
constexpr std::string_view ColumnType =
    "BLOB"; // bytes, or little-endian numbers of 32 bits without anything around them
template <>
inline constexpr std::string_view ColumnType<int32_t> = "INTEGER";
template <>
inline constexpr std::string_view ColumnType<int64_t> = "BIGINT";
template <>
inline constexpr std::string_view ColumnType<std::string> = "TEXT";

// A database in memory. What goes wrong in it throws std::runtime_error. It may hold what a stranger wrote: nothing in it is
// run, and there is an end to what it may cost to read.
class CSqliteUtil {
public:
    struct sColumnName {
        std::string_view szName;
        std::string_view szType;
    };

    // A new one, to be written.
    CSqliteUtil();
    // One to be read.
    explicit CSqliteUtil(std::string bytes);
    CSqliteUtil(const CSqliteUtil&) = delete;
    CSqliteUtil& operator=(const CSqliteUtil&) = delete;

    void Execute(const std::string& szStatement);
    // Answers the statement that inserts a row.
    CSqliteQuery CreateTable(std::string_view szTableName, const std::vector<sColumnName>& listColumn);
    // All rows of a table; none when there is no such table.
    std::optional<CSqliteQuery> GetTableQuery(std::string_view szTableName);
    bool IsTableExist(std::string_view szTableName);
    // The whole of it, as a file would hold it.
    std::string GetBytes();

private:
    const std::string m_bytes;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> m_pDB;
    int64_t m_nBytesLeft;      // that may be read
    int64_t m_nLastMoment = 0; // for reading, in this thread's working time
};
