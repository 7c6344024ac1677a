#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace BaseCore {

// Cuts a table's text into lines. A line ends with a carriage return and a line feed; a line feed alone is part of it.
// Quotation marks are dropped, and "<n>" is how a cell holds a line break.
class CStringReader {
public:
    explicit CStringReader(std::string_view szString);

    // Looks into the reader's own text. None when that is used up.
    std::optional<std::string_view> GetLine();

private:
    std::string m_szContent;
    size_t m_nIndex = 0;
};

// A parsed table: a line of titles, two lines of notes for the authors, then the rows. Lines that begin with # are notes
// too. Cells stand between commas, as they are written; one that isn't there is empty.
class CCSVNode {
public:
    CCSVNode() = default;
    CCSVNode(const CCSVNode&) = delete; // its cells are views of its own text

    // False when a title stands twice; then there are no rows, and GetRepeatedTitle says which it is.
    bool InitData(std::string_view szContent);

    std::string_view GetValue(int nRows, int nCom) const;
    std::string_view GetValue(int nRows, std::string_view szTital) const { return GetValue(nRows, GetColumn(szTital)); }
    int GetTotalRows() const { return int(m_listRow.size()); }
    int GetTotalComs() const { return int(m_szHead.size()); }

    const std::vector<std::string_view>& GetTitles() const { return m_szHead; }
    std::string_view GetRepeatedTitle() const { return m_szRepeated; }
    int GetTotalCells(int nRows) const;
    // -1 for a title that the table lacks.
    int GetColumn(std::string_view szTital) const;
    // Where a row stands in the file; the titles are line 1.
    int GetLine(int nRows) const { return m_listRow[size_t(nRows)].nLine; }

private:
    struct sRow {
        size_t nBegin; // in m_listCell
        int nLine;
    };

    std::optional<CStringReader> m_reader; // holds the text that the cells are views of
    std::vector<std::string_view> m_szHead;
    std::string_view m_szRepeated;
    std::unordered_map<std::string_view, int> m_DicHead;
    std::vector<std::string_view> m_listCell; // of all rows, one after another
    std::vector<sRow> m_listRow;
};

} // namespace BaseCore
