#include "engine/app/kept_text.h"

#include "engine/app/log.h"
#include "engine/app/replace_file.h"

#include <openssl/evp.h>

namespace engine {

namespace {

std::filesystem::path CopyOf(std::filesystem::path path)
{
    return path += ".copy";
}

std::string WithChecksum(std::string_view text)
{
    uint8_t hash[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(text.data(), text.size(), hash, &size, EVP_sha256(), nullptr);
    return fmt::format("{}\n{:02x}\n", text, fmt::join(hash, hash + size, ""));
}

std::optional<std::string> ReadWhole(const std::filesystem::path& path)
{
    const std::string bytes = ReadBytes(path).value_or("");
    const size_t end = bytes.rfind('\n', bytes.size() - 2); // of the text
    if (bytes.size() < 2 || end == std::string::npos)
        return std::nullopt;
    std::string text = bytes.substr(0, end);
    return WithChecksum(text) == bytes ? std::optional(std::move(text)) : std::nullopt;
}

} // namespace

std::optional<std::string> ReadKept(const std::filesystem::path& path)
{
    const auto first = ReadWhole(path), second = ReadWhole(CopyOf(path));
    const auto& text = first ? first : second;
    if (first && first == second)
        return text;
    for (const auto& [file, content] : {std::pair(path, first), std::pair(CopyOf(path), second)}) {
        std::error_code ignored;
        if (!content && std::filesystem::exists(file, ignored)) {
            log::Error("{} is damaged", file.string());
            SetAside(file);
        }
    }
    if (text && !WriteKept(path, *text))
        log::Warning("there is only one copy of {}", path.string());
    return text;
}

bool WriteKept(const std::filesystem::path& path, std::string_view text)
{
    const std::string bytes = WithChecksum(text);
    return ReplaceFile(path, bytes) && ReplaceFile(CopyOf(path), bytes);
}

} // namespace engine
