#pragma once

#include <algorithm>
#include <array>
#include <string>

// The pages outside the game that its buttons open. The start-up profile says where they are.
class COutsideLinks {
public:
    enum eLink { ChatServer, Page, Page_Chinese, Video, Forum, End };

    static void Set(std::array<std::string, End> arrayAddress) { s_arrayAddress = std::move(arrayAddress); }
    // A button without a page isn't shown.
    static bool Has(eLink eWhich) { return !s_arrayAddress[eWhich].empty(); }
    static bool HasAny()
    {
        return std::ranges::any_of(s_arrayAddress, [](const auto& s) { return !s.empty(); });
    }
    // In the system's browser. Without an address nothing happens but a line in the log.
    static void Open(eLink eWhich);

private:
    static inline std::array<std::string, End> s_arrayAddress;
};
