#include "core/files/csv_reader.h"

namespace BaseCore {

namespace {

constexpr int CSV_DATA_LINE = 3;

void Split(std::string_view szLine, std::vector<std::string_view>& listCell)
{
    for (size_t begin = 0; begin <= szLine.size();) {
        const size_t end = std::min(szLine.find(',', begin), szLine.size());
        listCell.push_back(szLine.substr(begin, end - begin));
        begin = end + 1;
    }
}

} // namespace

CStringReader::CStringReader(std::string_view szString)
{
    m_szContent.reserve(szString.size());
    for (size_t i = 0; i < szString.size(); ++i) {
        if (szString[i] == '"')
            continue;
        const bool isBreak = szString.substr(i, 3) == "<n>";
        m_szContent += isBreak ? '\n' : szString[i];
        i += isBreak ? 2 : 0;
    }
}

std::optional<std::string_view> CStringReader::GetLine()
{
    if (m_nIndex >= m_szContent.size())
        return std::nullopt;
    const std::string_view rest = std::string_view(m_szContent).substr(m_nIndex);
    const size_t end = rest.find('\r');
    if (end == std::string_view::npos) {
        m_nIndex = m_szContent.size();
        return rest;
    }
    const bool whole = rest.substr(end, 2) == "\r\n";
    m_nIndex += end + (whole ? 2 : 1);
    return rest.substr(0, whole ? end : end + 1); // a carriage return alone stays in its line
}

bool CCSVNode::InitData(std::string_view szContent)
{
    m_szHead.clear();
    m_szRepeated = {};
    m_DicHead.clear();
    m_listCell.clear();
    m_listRow.clear();
    m_reader.emplace(szContent);

    if (const auto line = m_reader->GetLine())
        Split(*line, m_szHead);
    for (size_t i = 0; i < m_szHead.size(); ++i) {
        if (!m_szHead[i].empty() && !m_DicHead.emplace(m_szHead[i], int(i)).second) {
            m_szRepeated = m_szHead[i];
            return false;
        }
    }
    for (int nLine = 1; const auto line = m_reader->GetLine(); ++nLine) {
        if (nLine < CSV_DATA_LINE || line->starts_with('#'))
            continue;
        m_listRow.push_back({m_listCell.size(), nLine + 1});
        Split(*line, m_listCell);
    }
    return true;
}

std::string_view CCSVNode::GetValue(int nRows, int nCom) const
{
    if (nRows < 0 || nRows >= GetTotalRows() || nCom < 0)
        return {};
    return nCom < GetTotalCells(nRows) ? m_listCell[m_listRow[size_t(nRows)].nBegin + size_t(nCom)]
                                       : std::string_view();
}

int CCSVNode::GetTotalCells(int nRows) const
{
    const size_t nNext = size_t(nRows) + 1;
    return int((nNext < m_listRow.size() ? m_listRow[nNext].nBegin : m_listCell.size()) - m_listRow[nNext - 1].nBegin);
}

int CCSVNode::GetColumn(std::string_view szTital) const
{
    const auto found = m_DicHead.find(szTital);
    return found == m_DicHead.end() ? -1 : found->second;
}

} // namespace BaseCore
