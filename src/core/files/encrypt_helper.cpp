#include "core/files/encrypt_helper.h"

#include <stdexcept>

namespace {

void Scramble(std::string& byStream, size_t nFrom, std::string_view szKey)
{
    if (szKey.empty())
        throw std::invalid_argument("CEncryptHelper error : no key");
    size_t nKey = 0;
    for (size_t i = nFrom; i < byStream.size(); ++i) {
        byStream[i] ^= szKey[nKey];
        nKey = nKey + 1 == szKey.size() ? 0 : nKey + 1;
    }
}

} // namespace

std::string CEncryptHelper::Encrypt(std::string byStream, std::string_view EncryptKey)
{
    if (IsEncrypt(byStream))
        return byStream;
    byStream.insert(0, ENCRYPT_HEAD);
    Scramble(byStream, ENCRYPT_HEAD.size(), EncryptKey);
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
