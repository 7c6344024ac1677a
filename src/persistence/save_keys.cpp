#include "persistence/save_keys.h"

#include "engine/app/replace_file.h"
#include "persistence/folder_claim.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <openssl/rand.h>

#include <fstream>
#include <stdexcept>

namespace {

using Json = nlohmann::json;

std::string RandomHex()
{
    std::array<uint8_t, 32> bytes;
    if (RAND_bytes(bytes.data(), int(bytes.size())) != 1)
        throw std::runtime_error("there are no random numbers for the keys of the saves");
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

void Make(const std::filesystem::path& path)
{
    // In this form the database takes the 32 bytes themselves, without stretching them first.
    const Json keys = {{"file", RandomHex()}, {"database", fmt::format("x'{}'", RandomHex())}};
    if (!engine::ReplaceFile(path, keys.dump(1)))
        throw std::runtime_error("the keys of the saves can't be written");
}

} // namespace

sSaveKeys sSaveKeys::Get(const std::filesystem::path& szDataPath)
{
    const std::filesystem::path path = szDataPath / "save_keys.json";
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
