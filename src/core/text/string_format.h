#pragma once

#include <fmt/format.h>

#include <span>
#include <string>
#include <string_view>

// Works out the marks in the texts of the language files: "<CB>", "<CR>", "<CG>", "<CY>", "<CGY>" begin a colour that
// "<CEND>" ends, "<R>" breaks the line, and each "<P>" is a place for a value: {0}, {1} ...
class CStringFormat {
public:
    static std::string GetStringAfterReplace(std::string_view szReplace);
    // The places for values alone.
    static std::string ReplaceParam(std::string_view szReplace);
    // The colours, made for light panels, as they must be on a dark one.
    static std::string GetStringChangeColorOnBlackPanel(std::string_view szReplace);

    // Puts values into their places. A place without a value stays empty, and a value without a place is left out.
    template <class... Values>
    static std::string Fill(std::string_view szFormat, const Values&... values)
    {
        const std::string arrayText[] = {fmt::format("{}", values)..., ""};
        return FillTexts(szFormat, std::span(arrayText, sizeof...(values)));
    }

private:
    static std::string FillTexts(std::string_view szFormat, std::span<const std::string> arrayText);
};
