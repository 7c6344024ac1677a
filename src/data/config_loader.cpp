/*
 * Turns one CSV table into records, column by column, and tells the log or the audit what is wrong
 * with it. LoadConfig fetches and checks the text; OnFileLoad clears the old rows and passes each
 * new one to ReadRow, where the derived loader's NewRow makes a record, ReadCells fills it, and
 * KeepRow or DropRow settles it. Attach has to come before LoadConfig, since Source() dereferences
 * the pointer that it sets. With an audit, reading goes on past a bad cell to collect further
 * faults.
 */
#include "data/config_loader.h"

#include "core/files/csv_reader.h"
#include "data/cell.h"
#include "engine/app/log.h"

CConfigLoaderBase::CConfigLoaderBase(eGameConfigType eConfigType, const sTableForm& table)
    : m_eConfigType(eConfigType), m_table(table)
{}

std::array<CConfigLoaderBase::Make, size_t(eGameConfigType::End)>& CConfigLoaderBase::Makers()
{
    // Being local, the array is constructed on the first call, so loaders registered by static
    // objects in other files find it ready in whatever order those are initialised. Numbers that
    // nobody registers stay null.
    static std::array<Make, size_t(eGameConfigType::End)> makers{};
    return makers;
}

void CConfigLoaderBase::Clear()
{
    m_dicPlace.clear();
}

void CConfigLoaderBase::LoadConfig()
{
    const auto text = Source().assets.GetTextAsset(m_table.szName);
    if (!text) {
        if (Source().pAudit) // the log has heard it from the source
            TellTitle("", "this table isn't there");
        return;
    }
    // One CR LF anywhere is enough to pass here; a text with mixed ends is turned away only by
    // CheckLineEnds, under an audit.
    if (text->find("\r\n") == std::string::npos)
        return TellTitle("", "the lines don't end with a carriage return and a line feed; the table is left out");
    if (Source().pAudit && !CheckLineEnds(*text))
        return;
    BaseCore::CCSVNode table;
    if (!table.InitData(*text))
        return TellTitle(table.GetRepeatedTitle(), "this column stands twice; the table is left out");
    OnFileLoad(table);
    m_bRead = true;
}

void CConfigLoaderBase::OnFileLoad(const BaseCore::CCSVNode& table)
{
    // This is virtual, so the derived loaders empty their record lists together with the key map;
    // places of old keys would otherwise be handed to new rows.
    Clear();
    if (Source().pAudit)
        CheckTitles(table);
    // Runs parallel to m_listColumn: the file may order its columns freely, while cells are read
    // in the loader's order.
    std::vector<int> listCom;
    for (const sColumn& column : m_listColumn)
        listCom.push_back(table.GetColumn(column.szTitle));
    for (int nRow = 0; nRow < table.GetTotalRows(); ++nRow)
        ReadRow(table, listCom, nRow);
    OnTableRead();
}

void CConfigLoaderBase::ReadRow(const BaseCore::CCSVNode& table, const std::vector<int>& listCom, int nRow)
{
    const std::string_view szKey = table.GetValue(nRow, listCom.front());
    if (szKey.empty())
        return;
    int32_t nKey = 0;
    const bool bKey = ParseNumber(szKey, nKey);
    // bKey matters here: a key that isn't a number must go on to be reported, not pass for a zero
    // row.
    if (bKey && nKey == 0 && m_table.bSkipZero)
        return;
    const sRowReading row{Source(), m_table.szName, table.GetLine(nRow), nKey};
    CCell key(row, m_listColumn.front().szTitle, szKey);
    if (!bKey)
        return TellWrong(key, m_listColumn.front(), szKey);
    if (Source().pAudit && table.GetTotalCells(nRow) != table.GetTotalComs()) {
        return key.Note(fmt::format("{} cells under {} titles: a comma too many or too few", table.GetTotalCells(nRow),
                                    table.GetTotalComs()));
    }
    void* pRow = NewRow(table, nRow, nKey);
    if (!pRow)
        return key.Note("there is nothing that this row could belong to");

    // The key column is read once more here, as column 0, to get into the record itself.
    const bool bRead = ReadCells(table, listCom, nRow, row, pRow);
    // Asked after the cells are read, because a group table compares the new record's character,
    // and before KeepRow, after which the row would find itself.
    if (Source().pAudit && IsTaken(nKey))
        key.Note(fmt::format("there is another row {}", nKey));
    if (bRead || Source().pAudit) // for the checker, what names a faulty row isn't one more fault
        KeepRow(nKey);
    else
        DropRow();
}

// The game stops at the first fault; the checker wants all of them.
bool CConfigLoaderBase::ReadCells(const BaseCore::CCSVNode& table, const std::vector<int>& listCom, int nRow,
                                  const sRowReading& row, void* pRow) const
{
    bool bRead = true;
    for (size_t i = 0; i < m_listColumn.size() && (bRead || Source().pAudit); ++i) {
        const std::string_view szText = table.GetValue(nRow, listCom[i]);
        if (szText.empty() && !m_listColumn[i].bReadEmpty)
            continue;
        CCell cell(row, m_listColumn[i].szTitle, szText);
        if (m_listColumn[i].read(pRow, cell))
            continue;
        TellWrong(cell, m_listColumn[i], table.GetValue(nRow, listCom.front()));
        bRead = false;
    }
    return bRead;
}

// The log hears which row is lost, the checker what is wrong with the cell.
void CConfigLoaderBase::TellWrong(CCell& cell, const sColumn& column, std::string_view szKey) const
{
    // A reader that has already told its own fault isn't followed by the general message.
    if (cell.IsTold())
        return;
    if (Source().pAudit)
        cell.Tell(fmt::format("\"{}\" should be: {}", cell.szText, column.szForm));
    else if (m_table.eTell == sTableForm::Never)
        cell.Tell(m_table.szRowError);
    else if (m_table.eTell == sTableForm::AsWritten)
        cell.Tell(fmt::format("{}{}", m_table.szRowError, szKey));
    else
        cell.Tell(fmt::format("{}{}", m_table.szRowError, cell.Key()));
}

// The game takes a line feed alone for a part of the line, and loses the next row.
bool CConfigLoaderBase::CheckLineEnds(std::string_view szText) const
{
    int nLine = 1;
    for (size_t nEnd = szText.find('\n'); nEnd != std::string_view::npos; nEnd = szText.find('\n', nEnd + 1), ++nLine) {
        if (nEnd == 0 || szText[nEnd - 1] != '\r') {
            Source().pAudit->listFault.push_back({{m_table.szName, nLine, "end of the line"}, "it isn't CR LF"});
            return false;
        }
    }
    return true;
}

// Titles that end with "_Text" head the authors' own copy of a text.
void CConfigLoaderBase::CheckTitles(const BaseCore::CCSVNode& table) const
{
    // Compares both ways, titles without a reader and readers without a title. Neither finding
    // keeps the table from being read.
    for (const std::string_view szTitle : table.GetTitles()) {
        const auto isIt = [&](const sColumn& column) { return column.szTitle == szTitle; };
        if (!szTitle.empty() && !szTitle.ends_with("_Text") &&
            std::none_of(m_listColumn.begin(), m_listColumn.end(), isIt))
            TellTitle(szTitle, "nothing reads this column");
    }
    for (const sColumn& column : m_listColumn) {
        if (table.GetColumn(column.szTitle) < 0)
            TellTitle(column.szTitle, "this column is read, and isn't there");
    }
}

void CConfigLoaderBase::TellTitle(std::string_view szTitle, const std::string& szMessage) const
{
    if (sTableAudit* pAudit = Source().pAudit)
        pAudit->listFault.push_back({{m_table.szName, 1, std::string(szTitle)}, szMessage});
    else
        engine::log::Error("{} {} error : {}", m_table.szName, szTitle, szMessage);
}

size_t CConfigLoaderBase::PlaceOf(int32_t nKey) const
{
    const auto found = m_dicPlace.find(nKey);
    return found == m_dicPlace.end() ? NONE : found->second;
}

size_t CConfigLoaderBase::Find(int32_t nKey) const
{
    const size_t nPlace = PlaceOf(nKey);
    // A table without szNotFound gets NONE silently.
    if (nPlace == NONE && m_table.szNotFound)
        engine::log::Error("{}{}", m_table.szNotFound, nKey);
    return nPlace;
}
