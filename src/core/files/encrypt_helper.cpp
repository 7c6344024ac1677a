#include "core/files/encrypt_helper.h"

#include <cstring>
#include <stdexcept>

namespace {

// Eight bytes at a time: bundles are large, and a game waits for them. After eight lengths of the key both begin anew.
void Scramble(std::span<char> byStream, uint64_t nAt, std::string_view szKey)
{
    if (szKey.empty())
        throw std::invalid_argument("CEncryptHelper error : no key");
    std::string szEight;
    for (size_t i = 0; i <= sizeof(uint64_t); ++i)
        szEight += szKey;
    szEight = szEight.substr(nAt % szKey.size(), sizeof(uint64_t) * szKey.size());
    size_t nFrom = 0, nKey = 0;
    for (; nFrom + sizeof(uint64_t) <= byStream.size(); nFrom += sizeof(uint64_t)) {
        uint64_t uBytes = 0, uKey = 0;
        std::memcpy(&uBytes, &byStream[nFrom], sizeof(uBytes));
        std::memcpy(&uKey, &szEight[nKey], sizeof(uKey));
        uBytes ^= uKey;
        std::memcpy(&byStream[nFrom], &uBytes, sizeof(uBytes));
        nKey = (nKey + sizeof(uKey)) % szEight.size();
    }
    for (; nFrom < byStream.size(); ++nFrom)
        byStream[nFrom] ^= szEight[nKey++];
}

} // namespace

std::string CEncryptHelper::Encrypt(std::string byStream, std::string_view EncryptKey)
{
    if (IsEncrypt(byStream))
        return byStream;
    byStream.insert(0, ENCRYPT_HEAD);
    Scramble(std::span(byStream).subspan(ENCRYPT_HEAD.size()), 0, EncryptKey);
    return byStream;
}

std::string CEncryptHelper::Decode(std::string byStream, std::string_view EncryptKey)
{
    if (!IsEncrypt(byStream))
        return byStream;
    byStream.erase(0, ENCRYPT_HEAD.size());
    Scramble(byStream, 0, EncryptKey);
    return byStream;
}

void CEncryptHelper::DecodePart(std::span<char> byPart, uint64_t nFrom, std::string_view EncryptKey)
{
    Scramble(byPart, nFrom, EncryptKey);
}
