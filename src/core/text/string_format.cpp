/*
 * Turns marks in texts into line breaks, colour tags and numbered places, and later puts values
 * into those places. GetStringAfterReplace does the first part, numbering places before it
 * replaces the other marks. FillTexts reads the numbered places that this leaves, and the change
 * for dark panels looks for the colour tags it wrote.
 */
#include "core/text/string_format.h"

#include "core/text/ui_text_prop.h"

#include <charconv>

namespace {

using Color = CUIDefine::sTextProp;

struct sReplacement {
    std::string_view szFrom;
    std::string_view szTo;
};

std::string ReplaceAll(std::string szText, std::span<const sReplacement> arrayReplacement)
{
    for (const auto& [szFrom, szTo] : arrayReplacement) {
        // The search goes on behind the inserted text, so a replacement that contains its own mark
        // can't loop forever.
        for (size_t nAt = szText.find(szFrom); nAt != std::string::npos; nAt = szText.find(szFrom, nAt + szTo.size()))
            szText.replace(nAt, szFrom.size(), szTo);
    }
    return szText;
}

} // namespace

std::string CStringFormat::ReplaceParam(std::string_view szReplace)
{
    constexpr std::string_view szParam = "<P>";
    std::string szText(szReplace);
    int nReplaceTime = 0;
    // Places are numbered from left to right: "<P>/<P>" becomes "{0}/{1}". Doubled braces in the
    // format stand for single ones.
    for (size_t nAt = szText.find(szParam); nAt != std::string::npos; nAt = szText.find(szParam, nAt))
        szText.replace(nAt, szParam.size(), fmt::format("{{{}}}", nReplaceTime++));
    return szText;
}

std::string CStringFormat::GetStringAfterReplace(std::string_view szReplace)
{
    static constexpr sReplacement MARKS[] = {
        {"<R>", "\n"},
        {"<CB>", Color::szFormatBlue},
        {"<CR>", Color::szFormatRed},
        {"<CG>", Color::szFormatGreen},
        {"<CY>", Color::szFormatYellow},
        {"<CGY>", Color::szFormatGray},
        {"<CEND>", "</color>"},
    };
    return ReplaceAll(ReplaceParam(szReplace), MARKS);
}

std::string CStringFormat::GetStringChangeColorOnBlackPanel(std::string_view szReplace)
{
    // Gray has no entry here and keeps its colour.
    static constexpr sReplacement COLORS[] = {
        {Color::szFormatBlue, Color::szFormatBlue_BlackPanel},
        {Color::szFormatRed, Color::szFormatRed_BlackPanel},
        {Color::szFormatGreen, Color::szFormatGreen_BlackPanel},
        {Color::szFormatYellow, Color::szFormatYellow_BlackPanel},
    };
    return ReplaceAll(std::string(szReplace), COLORS);
}

// Braces around anything but a number are part of the text.
std::string CStringFormat::FillTexts(std::string_view szFormat, std::span<const std::string> arrayText)
{
    std::string szText;
    while (!szFormat.empty()) {
        // Without another brace this is the whole length, so the rest is copied and the loop ends.
        const size_t nOpen = std::min(szFormat.find('{'), szFormat.size());
        szText += szFormat.substr(0, nOpen);
        szFormat.remove_prefix(nOpen);
        if (szFormat.empty())
            break;
        size_t nPlace = 0;
        const char* pEnd = szFormat.data() + szFormat.size();
        const auto [pNext, error] = std::from_chars(szFormat.data() + 1, pEnd, nPlace);
        // Only the brace is copied here and the rest is read on as text, so "{a}" stays whole. A
        // number too large for size_t stays as text too.
        if (error != std::errc() || pNext == pEnd || *pNext != '}') {
            szText += '{';
            szFormat.remove_prefix(1);
            continue;
        }
        // With the single value "3", "{0} of {5}" becomes "3 of ". Values go straight to the
        // result, so braces inside them aren't filled again.
        if (nPlace < arrayText.size())
            szText += arrayText[nPlace];
        szFormat.remove_prefix(size_t(pNext - szFormat.data()) + 1);
    }
    return szText;
}
