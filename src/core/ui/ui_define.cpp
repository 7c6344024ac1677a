#include "core/ui/ui_define.h"

#include "core/enum_name.h"

#include <charconv>

std::optional<CUIDefine::eUIWnd> CUIDefine::FindWnd(std::string_view szName)
{
    constexpr auto& names = EnumNames<eUIWnd, 1000>; // no id has more than three digits
    int32_t nWnd = 0;
    const auto [end, error] = std::from_chars(szName.data(), szName.data() + szName.size(), nWnd);
    if (error == std::errc() && end == szName.data() + szName.size())
        return eUIWnd(nWnd);
    const auto found = szName.empty() ? names.end() : std::find(names.begin(), names.end(), szName);
    return found == names.end() ? std::nullopt : std::optional(eUIWnd(found - names.begin()));
}
