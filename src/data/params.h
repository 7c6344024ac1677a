#pragma once

#include "data/cell.h"

#include <tuple>

// How the parameters of scripts, conditions and goals are written, by what they are read into. An empty cell is an empty
// list, and no number.
inline bool ReadParam(std::string_view szCell, int32_t& nValue)
{
    return ParseNumber(szCell, nValue);
}
inline bool ReadParam(std::string_view szCell, std::string& szValue)
{
    szValue = szCell;
    return true;
}
inline bool ReadParam(std::string_view szCell, bool& bValue)
{
    int32_t nValue = 0;
    const bool bRead = ParseNumber(szCell, nValue);
    bValue = nValue == 1;
    return bRead;
}
template <class Enum>
    requires std::is_enum_v<Enum>
bool ReadParam(std::string_view szCell, Enum& eValue)
{
    int32_t nValue = 0;
    const bool bRead = ParseNumber(szCell, nValue);
    eValue = Enum(nValue);
    return bRead;
}
template <class Number>
bool ReadParam(std::string_view szCell, std::vector<Number>& listValue)
{
    return szCell.empty() || EachPart(szCell, '+', [&](std::string_view szPart) {
               return ParseNumber(szPart, listValue.emplace_back());
           });
}

// The first cells of a row into a tuple of values, one into each. False when one of them can't be read.
template <class Row, class Values>
bool ReadParams(const Row& row, Values&& values)
{
    const std::string* const arrayCell[] = {&row.szParam_1, &row.szParam_2, &row.szParam_3};
    return std::apply([pCell = &arrayCell[0]](auto&... value) mutable { return (ReadParam(**pCell++, value) && ...); },
                      values);
}
