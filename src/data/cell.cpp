#include "data/cell.h"

#include "engine/app/log.h"

#include <charconv>

namespace {

template <class Number>
bool Parse(std::string_view text, Number& value)
{
    const size_t first = text.find_first_not_of(" \t");
    if (first == std::string_view::npos)
        return false;
    text = text.substr(first, text.find_last_not_of(" \t") + 1 - first);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number parsed;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    value = parsed;
    return true;
}

} // namespace

bool ParseNumber(std::string_view szText, int32_t& nValue)
{
    return Parse(szText, nValue);
}

bool ParseNumber(std::string_view szText, float& fValue)
{
    float fParsed = 0;
    if (!Parse(szText, fParsed) || !std::isfinite(fParsed))
        return false;
    fValue = fParsed;
    return true;
}

bool ParseNumbers(std::string_view szText, char cBetween, std::vector<int32_t>& listNumber)
{
    return EachPart(szText, cBetween, [&](std::string_view szPart) {
        int32_t nNumber = 0;
        const bool bRead = ParseNumber(szPart, nNumber);
        if (bRead)
            listNumber.push_back(nNumber);
        return bRead;
    });
}

std::vector<std::string> SplitText(std::string_view szText, char cBetween)
{
    std::vector<std::string> listPart;
    EachPart(szText, cBetween, [&](std::string_view szPart) {
        listPart.emplace_back(szPart);
        return true;
    });
    return listPart;
}

std::optional<std::pair<std::string_view, std::string_view>> SplitPair(std::string_view szText)
{
    const size_t equals = szText.find('=');
    if (equals == std::string_view::npos || szText.find('=', equals + 1) != std::string_view::npos)
        return std::nullopt;
    return std::pair(szText.substr(0, equals), szText.substr(equals + 1));
}

bool CCell::Read(int32_t& nValue, const Refer& refer)
{
    if (!ParseNumber(szText, nValue))
        return false;
    Names(refer, nValue);
    return true;
}

bool CCell::Read(float& fValue, const Refer&)
{
    return ParseNumber(szText, fValue);
}

bool CCell::Read(inte& nValue, const Refer& refer)
{
    int32_t nPlain = 0;
    const bool bRead = Read(nPlain, refer);
    nValue = nPlain;
    return bRead;
}

bool CCell::Read(bool& bValue, const Refer&)
{
    int32_t nValue = 0;
    const bool bRead = ParseNumber(szText, nValue);
    bValue = nValue == 1;
    return bRead;
}

bool CCell::Read(std::string& szValue, const Refer& refer)
{
    szValue = szText;
    Names(refer, szText);
    return true;
}

bool CCell::Read(std::vector<int32_t>& listValue, const Refer& refer, char cBetween)
{
    if (!ParseNumbers(szText, cBetween, listValue))
        return false;
    for (const int32_t nValue : listValue)
        Names(refer, nValue);
    return true;
}

bool CCell::Read(std::vector<std::string>& listValue, const Refer&, char cBetween)
{
    listValue = SplitText(szText, cBetween);
    return true;
}

bool CCell::Read(IntMap& dicValue, char cBetween, const Refer& refer)
{
    return EachPart(szText, cBetween, [&](std::string_view szPart) {
        const auto pair = SplitPair(szPart);
        int32_t nKey = 0;
        int32_t nValue = 0;
        if (!pair || !ParseNumber(pair->first, nKey) || !ParseNumber(pair->second, nValue))
            return false;
        dicValue.Set(nKey, nValue);
        Names(refer, nKey);
        return true;
    });
}

bool CCell::ReadRange(std::vector<int32_t>& listValue, const Refer& refer)
{
    std::vector<int32_t> listEnd;
    if (!Read(listEnd) || listEnd.size() < 2)
        return false;
    for (int64_t nValue = listEnd[0]; nValue <= listEnd[1]; ++nValue) {
        listValue.push_back(int32_t(nValue));
        Names(refer, int32_t(nValue));
    }
    return true;
}

void CCell::Tell(const std::string& szMessage)
{
    if (sTableAudit* pAudit = Source().pAudit)
        pAudit->listFault.push_back({Place(), szMessage});
    else
        engine::log::Write(engine::log::Level::Error, szMessage);
}

bool CCell::Drop(const std::string& szMessage)
{
    Tell(szMessage);
    m_bTold = true;
    return false;
}

void CCell::Note(const std::string& szMessage)
{
    if (Source().pAudit)
        Tell(szMessage);
}

void CCell::Names(const Refer& refer, int32_t nID)
{
    if (sTableAudit* pAudit = Source().pAudit; pAudit && refer.index() != 0 && nID != 0)
        pAudit->listReference.push_back({Place(), refer, nID, {}});
}

void CCell::Names(const Refer& refer, std::string_view szName)
{
    if (sTableAudit* pAudit = Source().pAudit; pAudit && refer.index() != 0 && !szName.empty())
        pAudit->listReference.push_back({Place(), refer, 0, std::string(szName)});
}

void CCell::PartNames(const Refer& refer, std::string_view szPart)
{
    const auto* pContent = std::get_if<eContent>(&refer);
    int32_t nID = 0;
    if (pContent && *pContent != eContent::Text)
        Names(refer, szPart);
    else if (ParseNumber(szPart, nID))
        Names(refer, nID);
    else
        Note(fmt::format("\"{}\" should be a number", szPart));
}

void CCell::NamesAll(const Refer& refer)
{
    if (!Source().pAudit || szText.empty())
        return;
    EachPart(szText, '+', [&](std::string_view szPart) {
        PartNames(refer, szPart.substr(0, szPart.find('=')));
        return true;
    });
}

sTablePlace CCell::Place() const
{
    return {std::string(m_row.szFile), m_row.nLine, std::string(m_szTitle)};
}
