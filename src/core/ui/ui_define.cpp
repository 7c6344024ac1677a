#include "core/ui/ui_define.h"

#include "core/enum_name.h"
#include "core/ui/ui_mgr.h"

#include <charconv>

std::optional<CUIDefine::eUIWnd> CUIDefine::FindWnd(std::string_view szName)
{
    int32_t nWnd = 0;
    const auto [end, error] = std::from_chars(szName.data(), szName.data() + szName.size(), nWnd);
    if (error == std::errc() && end == szName.data() + szName.size())
        return eUIWnd(nWnd);
    constexpr auto& names = EnumNames<eUIWnd, UI_Main_Intro + 1>;
    if (const auto found = std::ranges::find(names, szName); found != names.end() && !szName.empty())
        return eUIWnd(found - names.begin());
    for (const eUILayout eLayout : {MainLayout, GameLayout, CommonLayout}) {
        for (const sWndMaker& maker : sWndMaker::Of(eLayout)) {
            if (maker.szTemplateName == szName)
                return maker.eWnd;
        }
    }
    return {};
}
