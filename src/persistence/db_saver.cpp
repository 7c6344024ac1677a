/*
 * Writes the records of a world into tables, one row for each step of an insert. ForEachTable is
 * handed the writer, whose Props, Rows and RowsOf create a table and bind the values by position.
 * So the order of the columns given to CreateTable must also be the order of the binds.
 */
#include "persistence/db_saver.h"

#include "persistence/db_format.h"
#include "persistence/sqlite_util.h"

namespace {

class CWriter {
public:
    explicit CWriter(CSqliteUtil& db) : m_db(db) {}

    template <class Records>
    void Props(std::string_view szTable, const Records& records)
    {
        if (Each(records).empty())
            return;
        std::vector<CSqliteUtil::sColumnName> listColumn;
        // The first record decides the columns; later ones are read by these names, so a property
        // that only a later record has gets no column.
        for (const auto& [szName, nValue] : Each(records).front().PropTable)
            listColumn.push_back({szName, ColumnType<int32_t>});
        CSqliteQuery insert = m_db.CreateTable(szTable, listColumn);
        for (const auto& record : Each(records)) {
            for (size_t i = 0; i < listColumn.size(); ++i)
                insert.Bind(int(i), record.PropTable.Get(listColumn[i].szName));
            insert.Step();
        }
    }

    template <class Record, class Part, class... Row, class... Value>
    void Rows(std::string_view szTable, const Record& record, Part part, sDBColumn<Row, Value>... column)
    {
        // Unlike the other two, this makes the table even when there are no rows.
        CSqliteQuery insert = m_db.CreateTable(szTable, {{column.szName, ColumnType<Value>}...});
        for (const auto& row : Each(std::invoke(part, record))) {
            int nPlace = 0;
            (insert.Bind(nPlace++, row.*column.pValue), ...);
            insert.Step();
        }
    }

    template <class... Records, class Part, class... Row, class... Value>
    void RowsOf(std::string_view szTable, std::tuple<Records&...> lists, Part part, sDBColumn<Row, Value>... column)
    {
        // One list with records is enough for the table, which all the lists share.
        if (std::apply([](auto&... list) { return (Each(list).empty() && ...); }, lists))
            return;
        CSqliteQuery insert =
            m_db.CreateTable(szTable, {{"DBID", ColumnType<int32_t>}, {column.szName, ColumnType<Value>}...});
        const auto WriteList = [&](auto& list) {
            for (const auto& record : Each(list)) {
                for (const auto& row : Each(std::invoke(part, record))) {
                    // A row is left out only when each of its columns has empty() and is empty; a
                    // number among them keeps it.
                    if ((IsEmpty(row.*column.pValue) && ...))
                        continue; // nothing to remember
                    int nPlace = 0;
                    insert.Bind(nPlace++, record.PropTable.Get("EntityBaseField_DBID"));
                    (insert.Bind(nPlace++, row.*column.pValue), ...);
                    insert.Step();
                }
            }
        };
        std::apply([&](auto&... list) { (WriteList(list), ...); }, lists);
    }

private:
    template <class Value>
    static bool IsEmpty(const Value& value)
    {
        if constexpr (requires { value.empty(); })
            return value.empty();
        else
            return false;
    }

    CSqliteUtil& m_db;
};

} // namespace

void CDBSaver::Save(CSqliteUtil& db, const sDBGameWorld& world)
{
    ForEachTable(CWriter(db), world);
}
