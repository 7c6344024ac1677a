#pragma once

#include <string>
#include <string_view>
#include <utility>

// Tables and code call pictures by the names of files, "icon_axe.png"; the engine calls them without an ending, and all
// other resources the same.
namespace ResName {

inline constexpr std::pair<std::string_view, std::string_view> ENDINGS[] = {
    {"Sprite", ".png"}, {"Texture", ".texture"},       {"Pixels", ".texture"}, {"Half", ".texture"},
    {"Clip", ".clip"},  {"Controller", ".controller"}, {"NavMesh", ".paths"},  {"Font", ".font"}};

inline std::string OfAsset(std::string_view szKind, std::string_view szAsset)
{
    std::string szName(szAsset);
    for (const auto& [szKnown, szEnding] : ENDINGS) {
        if (szKnown == szKind)
            szName += szEnding;
    }
    return szName;
}

inline std::string_view ToAsset(std::string_view szName)
{
    for (const auto& [szKind, szEnding] : ENDINGS) {
        if (szName.ends_with(szEnding))
            szName.remove_suffix(szEnding.size());
    }
    return szName;
}

} // namespace ResName
