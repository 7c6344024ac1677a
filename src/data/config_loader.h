#pragma once

#include "data/config_source.h"

#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace BaseCore {
class CCSVNode;
}
class CCell;
struct sRowReading;

// One column of a table: how its cells are written, and how one gets into a row's record.
struct sColumn {
    std::string szTitle;
    std::string szForm; // for people, like "integers joined by +"
    std::function<bool(void* pRow, CCell& cell)> read;
    bool bReadEmpty = false; // an empty cell keeps the record's default, but for the few that care
};

// What makes one table differ from the others, besides its columns. The first column is the key.
struct sTableForm {
    enum eTellKey { AsNumber, AsWritten, Never };

    const char* szName;               // of the file
    const char* szRowError;           // told, with its key, of a row that can't be read and is dropped
    const char* szNotFound = nullptr; // told, with the key, when someone asks for a row that isn't there
    bool bSkipZero = false;           // a row of key 0 is no row
    eTellKey eTell = AsNumber;
};

// Turns the rows of one table into records that everyone shares and nobody changes. A loader class is its list of
// columns; reading is the same for all.
class CConfigLoaderBase {
public:
    CConfigLoaderBase(eGameConfigType eConfigType, const sTableForm& table);
    virtual ~CConfigLoaderBase() = default;

    virtual bool Create()
    {
        Clear();
        return true;
    }
    virtual void Clear();
    // Reads the table of this name from the text assets. One that isn't there leaves the loader empty.
    virtual void LoadConfig();
    // Replaces all rows by those of the table.
    virtual void OnFileLoad(const BaseCore::CCSVNode& table);
    // The rows of the same table, read in another language, in place of its own. Each stays where it is.
    virtual void TakeRows(const CConfigLoaderBase&) {}
    // Links to other tables; all of them are loaded by then.
    virtual void OrganizeConnectConfig() {}
    void Release() { Clear(); }

    using Make = std::unique_ptr<CConfigLoaderBase> (*)();
    // By the number of the table; none for the reserved ones.
    static std::array<Make, size_t(eGameConfigType::End)>& Makers();

    void Attach(const sConfigSource& source) { m_pSource = &source; }
    eGameConfigType GetConfigType() const { return m_eConfigType; }
    const char* GetName() const { return m_table.szName; }
    const std::vector<sColumn>& GetColumns() const { return m_listColumn; }
    // Whether a cell that names one of this table's things may say so.
    virtual bool HasKey(int32_t nKey) const { return m_dicPlace.contains(nKey); }
    bool IsRead() const { return m_bRead; } // else it is left out, and has told why

protected:
    static constexpr size_t NONE = size_t(-1);

    // A record for a row, with its defaults. None passes the row over.
    virtual void* NewRow(const BaseCore::CCSVNode& table, int nRow, int32_t nKey) = 0;
    // Whether a row of before stands where the new one would: only one of them is ever found.
    virtual bool IsTaken(int32_t) const { return false; }
    // It is filled; or it can't be.
    virtual void KeepRow(int32_t nKey) = 0;
    virtual void DropRow() = 0;
    virtual void OnTableRead() {}

    // The place of a key in the order in which the keys came. NONE, and the log is told, for one that isn't there.
    size_t Find(int32_t nKey) const;
    // The same, silently.
    size_t PlaceOf(int32_t nKey) const;
    // A new key gets the next place.
    size_t MakePlace(int32_t nKey) { return m_dicPlace.emplace(nKey, m_dicPlace.size()).first->second; }
    const sConfigSource& Source() const { return *m_pSource; }

    std::vector<sColumn> m_listColumn;

private:
    // `listCom` is where each column stands in the table.
    void ReadRow(const BaseCore::CCSVNode& table, const std::vector<int>& listCom, int nRow);
    bool ReadCells(const BaseCore::CCSVNode& table, const std::vector<int>& listCom, int nRow, const sRowReading& row,
                   void* pRow) const;
    void TellWrong(CCell& cell, const sColumn& column, std::string_view szKey) const;
    bool CheckLineEnds(std::string_view szText) const;
    void CheckTitles(const BaseCore::CCSVNode& table) const;
    void TellTitle(std::string_view szTitle, const std::string& szMessage) const;

    const eGameConfigType m_eConfigType;
    const sTableForm m_table;
    const sConfigSource* m_pSource = nullptr;
    std::unordered_map<int32_t, size_t> m_dicPlace;
    bool m_bRead = false;
};

// Makes the data centre load a table. One stands beside every loader:
//
//   static const RegisteredLoader<CCampConfigLoader> s_camp;
template <class Loader>
struct RegisteredLoader {
    RegisteredLoader()
    {
        CConfigLoaderBase::Makers()[size_t(Loader::TYPE)] = []() -> std::unique_ptr<CConfigLoaderBase> {
            return std::make_unique<Loader>();
        };
    }
};

// Holds the records of a table, which stay where they are until the table is cleared.
template <class Record, eGameConfigType CONFIG_TYPE>
class CConfigRecords : public CConfigLoaderBase {
public:
    static constexpr eGameConfigType TYPE = CONFIG_TYPE;

    explicit CConfigRecords(const sTableForm& table) : CConfigLoaderBase(TYPE, table) {}
    void Clear() override
    {
        CConfigLoaderBase::Clear();
        m_listRow.clear();
    }
    void TakeRows(const CConfigLoaderBase& other) override
    {
        const std::deque<Record>& listRow = static_cast<const CConfigRecords&>(other).m_listRow;
        std::copy_n(listRow.begin(), std::min(listRow.size(), m_listRow.size()), m_listRow.begin());
    }

protected:
    void* NewRow(const BaseCore::CCSVNode&, int, int32_t) override { return &m_listRow.emplace_back(); }
    void DropRow() override { m_listRow.pop_back(); }

    std::deque<Record> m_listRow;
};

// A table with one row a key. Of two, the later one holds, in the place of the first.
template <class Record, eGameConfigType CONFIG_TYPE>
class CConfigTable : public CConfigRecords<Record, CONFIG_TYPE> {
public:
    using CConfigRecords<Record, CONFIG_TYPE>::CConfigRecords;

    // None for a key that isn't there.
    const Record* GetConfig(int32_t nID) const
    {
        const size_t nPlace = this->Find(nID);
        return nPlace == this->NONE ? nullptr : m_listConfig[nPlace];
    }
    // In the order in which the keys came.
    std::span<const Record* const> GetAllConfig() const { return m_listConfig; }
    void Clear() override
    {
        CConfigRecords<Record, CONFIG_TYPE>::Clear();
        m_listConfig.clear();
    }

protected:
    template <class Test>
    std::vector<const Record*> Select(Test test) const
    {
        std::vector<const Record*> list;
        std::copy_if(m_listConfig.begin(), m_listConfig.end(), std::back_inserter(list),
                     [&](const Record* pRow) { return test(*pRow); });
        return list;
    }
    bool IsTaken(int32_t nKey) const override { return this->PlaceOf(nKey) != this->NONE; }
    void KeepRow(int32_t nKey) override { Put(nKey, this->m_listRow.back()); }
    void Put(int32_t nKey, Record& row)
    {
        const size_t nPlace = this->MakePlace(nKey);
        m_listConfig.resize(std::max(m_listConfig.size(), nPlace + 1));
        m_listConfig[nPlace] = &row;
    }

    std::vector<Record*> m_listConfig;
};

// A table whose rows with the same key belong together, in the order of the file.
template <class Record, eGameConfigType CONFIG_TYPE>
class CConfigGroupTable : public CConfigRecords<Record, CONFIG_TYPE> {
public:
    using Group = std::span<const Record* const>;
    using CConfigRecords<Record, CONFIG_TYPE>::CConfigRecords;

    void Clear() override
    {
        CConfigRecords<Record, CONFIG_TYPE>::Clear();
        m_listGroup.clear();
    }

protected:
    // Empty for a key that isn't there.
    Group GetGroup(int32_t nKey) const
    {
        const size_t nPlace = this->Find(nKey);
        return nPlace == this->NONE ? Group() : Group(m_listGroup[nPlace]);
    }
    // Where each character may have a row: its own, or else everybody's, which is that of character 0.
    Record* FindConfig(int32_t nKey, int32_t nCharacterID) const
    {
        const size_t nPlace = this->Find(nKey);
        if (nPlace == this->NONE)
            return nullptr;
        Record* pCommon = nullptr;
        for (Record* pRow : m_listGroup[nPlace]) {
            if (pRow->nCharacterID == nCharacterID)
                return pRow;
            if (!pCommon && pRow->nCharacterID == 0)
                pCommon = pRow;
        }
        return pCommon;
    }
    bool IsTaken(int32_t nKey) const override
    {
        const size_t nPlace = this->PlaceOf(nKey);
        if constexpr (requires(Record & row) { row.nCharacterID; }) {
            return nPlace != this->NONE &&
                   std::any_of(m_listGroup[nPlace].begin(), m_listGroup[nPlace].end(),
                               [&](auto* pRow) { return pRow->nCharacterID == this->m_listRow.back().nCharacterID; });
        }
        return false;
    }
    void KeepRow(int32_t nKey) override
    {
        const size_t nPlace = this->MakePlace(nKey);
        m_listGroup.resize(std::max(m_listGroup.size(), nPlace + 1));
        m_listGroup[nPlace].push_back(&this->m_listRow.back());
    }

    std::vector<std::vector<Record*>> m_listGroup; // in the order in which the keys came
};
