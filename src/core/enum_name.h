#pragma once

#include <array>
#include <cstddef>
#include <string_view>
#include <utility>

// The names of an enumeration's members as the code has them, by value from 0 to below END; empty for a value without a
// member. Tables and saves call members by these names.
//
//   EnumNames<eColour, 3>[Red] == "Red"
namespace detail {

template <auto VALUE>
constexpr std::string_view EnumName()
{
    // "... [with auto VALUE = CUIDefine::UI_Main; ...]", or "(CUIDefine::eUIWnd)69" for a value without a member.
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("VALUE = ") + 8);
    name = name.substr(0, name.find_first_of(";]"));
    return name.front() == '(' ? std::string_view() : name.substr(name.rfind(':') + 1);
}

template <class Enum, size_t... VALUE>
constexpr auto EnumNameList(std::index_sequence<VALUE...>)
{
    return std::array<std::string_view, sizeof...(VALUE)>{EnumName<Enum(VALUE)>()...};
}

} // namespace detail

template <class Enum, size_t END>
constexpr auto EnumNames = detail::EnumNameList<Enum>(std::make_index_sequence<END>());
