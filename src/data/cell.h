#pragma once

#include "core/enum_name.h"
#include "core/protected_value.h"
#include "data/config_source.h"
#include "data/ordered_map.h"
#include "data/table_audit.h"

// A decimal number, with a sign and blanks around it if need be; the same in every locale.
bool ParseNumber(std::string_view szText, int32_t& nValue);
bool ParseNumber(std::string_view szText, float& fValue);

// All parts of a text; false when one is no number.
bool ParseNumbers(std::string_view szText, char cBetween, std::vector<int32_t>& listNumber);
std::vector<std::string> SplitText(std::string_view szText, char cBetween);

// Calls f with every part until one answers false, and says whether none did. A text without the separator is one part.
template <class Function>
bool EachPart(std::string_view szText, char cBetween, Function f)
{
    for (size_t begin = 0; begin <= szText.size();) {
        const size_t end = std::min(szText.find(cBetween, begin), szText.size());
        if (!f(szText.substr(begin, end - begin)))
            return false;
        begin = end + 1;
    }
    return true;
}

// The two sides of "key=value"; none when the text has another form.
std::optional<std::pair<std::string_view, std::string_view>> SplitPair(std::string_view szText);

// A row, or an entry of a data asset, on its way into a record.
struct sRowReading {
    const sConfigSource& source;
    std::string_view szFile;
    int nLine;
    int32_t nKey;
};

// A cell on its way into a record. What reads it answers false when it is none of its kind; the row is dropped then.
class CCell {
public:
    CCell(const sRowReading& row, std::string_view szTitle, std::string_view szCellText)
        : szText(szCellText), m_row(row), m_szTitle(szTitle)
    {}

    const std::string_view szText;
    int32_t Key() const { return m_row.nKey; }
    const sConfigSource& Source() const { return m_row.source; }

    bool Read(int32_t& nValue, const Refer& refer = {});
    bool Read(float& fValue, const Refer& refer = {});
    bool Read(inte& nValue, const Refer& refer = {});
    bool Read(bool& bValue, const Refer& refer = {}); // 1 is true, every other integer false
    bool Read(std::string& szValue, const Refer& refer = {});
    bool Read(std::vector<int32_t>& listValue, const Refer& refer = {}, char cBetween = '+');
    bool Read(std::vector<std::string>& listValue, const Refer& refer = {}, char cBetween = '+');
    // key=value entries.
    bool Read(IntMap& dicValue, char cBetween, const Refer& refer = {});
    // "first+last", which stands for all integers from the one to the other.
    bool ReadRange(std::vector<int32_t>& listValue, const Refer& refer = {});
    template <class Enum>
        requires std::is_enum_v<Enum>
    bool Read(Enum& eValue, const Refer& refer = {})
    {
        int32_t nValue = 0;
        if (!Read(nValue, refer))
            return false;
        eValue = ToKind<Enum>(nValue);
        return true;
    }
    template <class Enum>
    Enum ToKind(int32_t nValue)
    {
        constexpr auto& NAMES = EnumNames<Enum, 128>;
        if (size_t(nValue) < NAMES.size() && NAMES[size_t(nValue)].empty())
            Note(fmt::format("the game knows no kind {}", nValue));
        return Enum(nValue);
    }

    // Gives each of `list` its part. False when there are too few; of too many only the checker hears.
    template <class Entry, class Part, class Give>
    bool Pair(std::vector<Entry>& list, std::vector<Part>& listPart, Give give)
    {
        if (listPart.size() < list.size())
            return false;
        if (listPart.size() > list.size())
            Note(fmt::format("{} parts, where {} belong", listPart.size(), list.size()));
        for (size_t i = 0; i < list.size(); ++i)
            give(list[i], listPart[i]);
        return true;
    }

    // Tells the log, or the checker, something that the row survives.
    void Tell(const std::string& szMessage);
    // The same, and the row is dropped without its table's own line.
    bool Drop(const std::string& szMessage);
    bool IsTold() const { return m_bTold; }
    // For the checker only: a fault that the game doesn't mind.
    void Note(const std::string& szMessage);
    // For the checker only: this cell names that.
    void Names(const Refer& refer, int32_t nID);
    void Names(const Refer& refer, std::string_view szName);
    // The same for a part of it, which is an asset's name or else a number.
    void PartNames(const Refer& refer, std::string_view szPart);
    // The same for all its parts that are joined by +, each with more behind a = if need be.
    void NamesAll(const Refer& refer);

private:
    sTablePlace Place() const;

    const sRowReading& m_row;
    const std::string_view m_szTitle;
    bool m_bTold = false;
};
