#include "persistence/db_loader.h"

#include "persistence/db_format.h"
#include "persistence/sqlite_util.h"

#include <stdexcept>

namespace {

class CReader {
public:
    explicit CReader(CSqliteUtil& db) : m_db(db) {}

    template <class Records>
    void Props(std::string_view szTable, Records& records)
    {
        auto query = m_db.GetTableQuery(szTable);
        if (!query)
            return;
        std::vector<int> listColumn;
        for (const auto& [szName, nValue] : typename Records::value_type().PropTable)
            listColumn.push_back(query->FindColumn(szName));
        while (query->Step()) {
            auto& record = NewRow(records);
            auto pColumn = listColumn.begin();
            for (auto& [szName, nValue] : record.PropTable)
                query->Read(*pColumn++, nValue);
            record.nConfigID = record.PropTable.Get("EntityBaseField_ConfigID");
            record.nDBID = record.PropTable.Get("EntityBaseField_DBID");
        }
    }

    template <class Record, class Part, class... Row, class... Value>
    void Rows(std::string_view szTable, Record& record, Part part, sDBColumn<Row, Value>... column)
    {
        auto query = m_db.GetTableQuery(szTable);
        while (query && query->Step()) {
            auto& row = NewRow(std::invoke(part, record));
            (query->Read(query->FindColumn(column.szName), row.*column.pValue), ...);
        }
    }

    template <class... Records, class Part, class... Row, class... Value>
    void RowsOf(std::string_view szTable, std::tuple<Records&...> lists, Part part, sDBColumn<Row, Value>... column)
    {
        auto query = m_db.GetTableQuery(szTable);
        if (!query)
            return;
        using PartOfOwner = std::remove_reference_t<decltype(std::invoke(part, Each(std::get<0>(lists)).front()))>;
        std::unordered_map<int32_t, PartOfOwner*> dicOwner;
        const auto AddOwners = [&](auto& list) {
            for (auto& record : Each(list))
                dicOwner[record.nDBID] = &std::invoke(part, record);
        };
        std::apply([&](auto&... list) { (AddOwners(list), ...); }, lists);

        while (query->Step()) {
            int32_t nDBID = 0;
            query->Read(query->FindColumn("DBID"), nDBID);
            const auto owner = dicOwner.find(nDBID);
            if (owner == dicOwner.end())
                continue;
            auto& row = NewRow(*owner->second);
            row.nDBID = nDBID;
            (query->Read(query->FindColumn(column.szName), row.*column.pValue), ...);
        }
    }

private:
    template <class T>
    static T& NewRow(std::vector<T>& list)
    {
        return list.emplace_back();
    }
    template <class T>
    static T& NewRow(std::optional<T>& one)
    {
        return one ? *one : one.emplace();
    }
    template <class T>
    static T& NewRow(T& one)
    {
        return one;
    }

    CSqliteUtil& m_db;
};

} // namespace

std::unique_ptr<sDBGameWorld> CDBLoader::Load(CSqliteUtil& db)
{
    if (!db.IsTableExist("DB_Data")) // an empty file is an empty database, but no empty world
        throw std::runtime_error("it holds no world");
    auto pWorld = std::make_unique<sDBGameWorld>();
    ForEachTable(CReader(db), *pWorld);
    return pWorld;
}
