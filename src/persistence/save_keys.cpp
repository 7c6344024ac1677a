#include "persistence/save_keys.h"

#include "engine/app/kept_text.h"
#include "persistence/folder_claim.h"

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

KeyList Read(const std::filesystem::path& path)
{
    std::istringstream stream(engine::ReadKept(path).value_or(""));
    KeyList list;
    for (sSaveKeys keys; stream >> keys.szFile >> keys.szDatabase;)
        list.push_back(keys);
    return list;
}

bool Write(const std::filesystem::path& path, const KeyList& list)
{
    std::string szText;
    for (const sSaveKeys& keys : list)
        szText += fmt::format("{} {}\n", keys.szFile, keys.szDatabase);
    return engine::WriteKept(path, szText);
}

} // namespace

std::vector<sSaveKeys> sSaveKeys::Get(const std::filesystem::path& szDataPath, const std::string& szSharedPassword,
                                      bool bHasSave)
{
    const std::filesystem::path path = szDataPath / "save_keys";
    const sSaveKeys* pShared = szSharedPassword.empty() ? nullptr : &SharedKeys(szSharedPassword);
    const auto isComplete = [&](const KeyList& list) {
        return !list.empty() && (!pShared || list.front() == *pShared);
    };
    if (KeyList list = Read(path); isComplete(list))
        return list;

    const CFolderClaim claim(szDataPath); // two games that start for the first time
    KeyList list = Read(path);
    if (isComplete(list))
        return list;
    if (!pShared && bHasSave)
        throw std::runtime_error("the keys of the saves are lost");
    const sSaveKeys keys = pShared ? *pShared : sSaveKeys{RandomKey(), RandomKey()};
    std::erase(list, keys);
    list.insert(list.begin(), keys);
    if (!Write(path, list) && !pShared) // shared ones can be made again
        throw std::runtime_error("the keys of the saves can't be written");
    return list;
}
