/*
 * Opening locks the folder, reads both copies and mends a missing, damaged or differing one from
 * the other; Set() writes both in turn. The first copy is preferred because it is written first,
 * so after an interruption between the two it is the newer.
 */
#include "engine/app/kept_text.h"

#include "engine/app/log.h"
#include "engine/app/replace_file.h"

#include <openssl/evp.h>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

namespace {

std::string WithChecksum(std::string_view text)
{
    uint8_t hash[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(text.data(), text.size(), hash, &size, EVP_sha256(), nullptr);
    return fmt::format("{}\n{:02x}\n", text, fmt::join(hash, hash + size, ""));
}

} // namespace

KeptText::KeptText(std::filesystem::path path) : m_path(std::move(path)), m_copy(m_path.string() + ".copy")
{
    std::error_code ignored; // without a folder there is no text, and Set() fails
    std::filesystem::create_directories(m_path.parent_path(), ignored);
    m_folder = open(m_path.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Waits until whoever holds the folder closes it; close() in the destructor lets the next one
    // in.
    flock(m_folder, LOCK_EX);

    const Copy first = Read(m_path), second = Read(m_copy);
    m_text = first.text ? first.text : second.text;
    if (first.isLocked || second.isLocked) {
        log::Error("{} can't be read now", (first.isLocked ? m_path : m_copy).string());
        // If neither gave a text, Set() must refuse from now on, or it would overwrite what can't
        // be read.
        m_isReadable = m_text.has_value();
    } else if (m_text && first.text != second.text && !Set(*m_text)) {
        log::Warning("there is only one copy of {}", m_path.string());
    }
}

KeptText::~KeptText()
{
    close(m_folder);
}

KeptText::Copy KeptText::Read(const std::filesystem::path& file)
{
    std::error_code ignored;
    if (std::filesystem::status(file, ignored).type() == std::filesystem::file_type::not_found)
        return {};
    const auto bytes = ReadBytes(file);
    if (!bytes)
        return {.isLocked = true};
    // The search skips the final line break and finds the one before the hash: "ab" makes 68
    // bytes, the search begins at 66 and stops at 2. Without one the whole is taken, and the
    // checksum doesn't match.
    const std::string_view text = std::string_view(*bytes).substr(0, bytes->find_last_of('\n', bytes->size() - 2));
    if (WithChecksum(text) == *bytes)
        return {.text = std::string(text)};
    log::Error("{} is damaged", file.string());
    SetAside(file);
    return {};
}

bool KeptText::Set(std::string_view text)
{
    const std::string bytes = WithChecksum(text);
    return m_isReadable && ReplaceFile(m_path, bytes) && ReplaceFile(m_copy, bytes);
}

} // namespace engine
