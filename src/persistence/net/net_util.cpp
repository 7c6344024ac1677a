/*
 * Gives the MD5 of texts as CStreamUtil writes it.
 */
#include "persistence/net/net_util.h"

#include <fmt/format.h>

namespace Server {

std::string CNetUtil::MD5(std::string_view szString)
{
    return CStreamUtil::GetMD5Hash({reinterpret_cast<const uint8_t*>(szString.data()), szString.size()});
}

std::string CNetUtil::MD5(const std::vector<std::string>& listContent)
{
    // Nothing stands between the parts: "ab", "c" hash like "a", "bc".
    return MD5(fmt::format("{}", fmt::join(listContent, "")));
}

} // namespace Server
