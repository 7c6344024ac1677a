#include "persistence/save_keys.h"

#include "engine/app/replace_file.h"
#include "persistence/folder_claim.h"
#include "persistence/net/network_define.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <fstream>
#include <stdexcept>

namespace {

using Json = nlohmann::json;

const std::string& SharedPassword()
{
    return Server::CNetWorkDefine::szPassword_ZIP;
}

// The same on every device with the shared password; random where there is none.
std::string MakeKey(std::string_view szPurpose)
{
    constexpr int nRounds = 200000;
    std::array<uint8_t, 32> bytes;
    const std::string& szPassword = SharedPassword();
    const int nDone = szPassword.empty()
                          ? RAND_bytes(bytes.data(), int(bytes.size()))
                          : PKCS5_PBKDF2_HMAC(szPassword.data(), int(szPassword.size()),
                                              reinterpret_cast<const uint8_t*>(szPurpose.data()), int(szPurpose.size()),
                                              nRounds, EVP_sha256(), int(bytes.size()), bytes.data());
    if (nDone != 1)
        throw std::runtime_error("the keys of the saves can't be made");
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

void Make(const std::filesystem::path& path)
{
    // In this form the database takes the 32 bytes themselves, without stretching them first.
    const Json keys = {{"file", MakeKey("save file")}, {"database", fmt::format("x'{}'", MakeKey("save database"))}};
    if (!engine::ReplaceFile(path, keys.dump(1)))
        throw std::runtime_error("the keys of the saves can't be written");
}

} // namespace

sSaveKeys sSaveKeys::Get(const std::filesystem::path& szDataPath)
{
    const std::filesystem::path path =
        szDataPath / (SharedPassword().empty() ? "save_keys.json" : "save_keys_shared.json");
    if (!std::filesystem::exists(path)) {
        const CFolderClaim claim(szDataPath); // two games that start for the first time
        if (!std::filesystem::exists(path))
            Make(path);
    }
    const Json keys = Json::parse(std::ifstream(path), nullptr, false);
    if (!keys.is_object() || !keys.contains("file") || !keys.contains("database"))
        throw std::runtime_error("the keys of the saves can't be read");
    return {keys["file"], keys["database"]};
}
