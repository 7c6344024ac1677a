#include "persistence/save_keys.h"

#include "engine/app/kept_text.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <sstream>
#include <stdexcept>

namespace {

using KeyList = std::vector<sSaveKeys>;

constexpr const char* NOT_MADE = "the keys of the saves can't be made";

std::string RandomKey()
{
    std::array<uint8_t, 32> bytes;
    if (RAND_bytes(bytes.data(), int(bytes.size())) != 1)
        throw std::runtime_error(NOT_MADE);
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

// The same on every device.
std::string SharedKey(const std::string& szPassword, std::string_view szPurpose)
{
    constexpr int nRounds = 50000;
    std::array<uint8_t, 32> bytes;
    if (PKCS5_PBKDF2_HMAC(szPassword.data(), int(szPassword.size()), reinterpret_cast<const uint8_t*>(szPurpose.data()),
                          int(szPurpose.size()), nRounds, EVP_sha256(), int(bytes.size()), bytes.data()) != 1)
        throw std::runtime_error(NOT_MADE);
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

const sSaveKeys& SharedKeys(const std::string& szPassword)
{
    static std::string s_szPassword;
    static sSaveKeys s_keys; // they take a while
    if (s_szPassword != szPassword) {
        s_keys = {SharedKey(szPassword, "save file"), SharedKey(szPassword, "save database")};
        s_szPassword = szPassword;
    }
    return s_keys;
}

KeyList Parse(const std::string& szText)
{
    std::istringstream stream(szText);
    KeyList list;
    for (sSaveKeys keys; stream >> keys.szFile >> keys.szDatabase;)
        list.push_back(keys);
    return list;
}

std::string ToText(const KeyList& list)
{
    std::string szText;
    for (const sSaveKeys& keys : list)
        szText += fmt::format("{} {}\n", keys.szFile, keys.szDatabase);
    return szText;
}

} // namespace

std::vector<sSaveKeys> sSaveKeys::Get(const std::filesystem::path& szDataPath, const std::string& szSharedPassword,
                                      bool bHasSave)
{
    const bool bShared = !szSharedPassword.empty();
    engine::KeptText kept(szDataPath / "save_keys");
    if (!kept.IsReadable() && !bShared)
        throw std::runtime_error("the keys of the saves can't be read now");
    KeyList list = Parse(kept.Get().value_or(""));
    if (!bShared && !list.empty())
        return list;
    if (!bShared && bHasSave)
        throw std::runtime_error("the keys of the saves are lost");

    const sSaveKeys keys = bShared ? SharedKeys(szSharedPassword) : sSaveKeys{RandomKey(), RandomKey()};
    if (!list.empty() && list.front() == keys)
        return list;
    std::erase(list, keys);
    list.insert(list.begin(), keys);
    if (!kept.Set(ToText(list)) && !bShared) // shared ones can be made again
        throw std::runtime_error("the keys of the saves can't be written");
    return list;
}
