/*
 * Reads whole files and swaps in new contents by a rename. ReplaceFile writes and syncs a
 * neighbouring file first, renames it over the target, then syncs the folder, because the new name
 * is kept there.
 */
#include "engine/app/replace_file.h"

#include <array>
#include <fstream>

#include <fcntl.h>
#include <unistd.h>

namespace engine {

std::optional<std::string> ReadBytes(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    std::string bytes;
    // The last read comes up short and fails, yet gcount() still counts its bytes: 70000 come as
    // 65536 and then 4464.
    for (std::array<char, 65536> part; file.read(part.data(), part.size()) || file.gcount() > 0;)
        bytes.append(part.data(), size_t(file.gcount()));
    return file.is_open() && !file.bad() ? std::optional(std::move(bytes)) : std::nullopt;
}

namespace {

bool WriteThrough(const std::filesystem::path& path, std::string_view bytes)
{
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    ssize_t written = 0;
    // write may take only a part, so the rest is offered again.
    while (!bytes.empty() && (written = write(file, bytes.data(), bytes.size())) > 0)
        bytes.remove_prefix(size_t(written));
    const bool isOnDisk = bytes.empty() && fsync(file) == 0;
    // close comes first in the condition, so the descriptor is given back even when the sync
    // failed.
    return close(file) == 0 && isOnDisk;
}

} // namespace

bool Flush(const std::filesystem::path& path)
{
    const int file = open(path.empty() ? "." : path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return false;
    const bool isOnDisk = fsync(file) == 0;
    return close(file) == 0 && isOnDisk;
}

bool ReplaceFile(const std::filesystem::path& path, std::string_view bytes, OldFile old)
{
    // In the same folder, as a rename can't cross file systems: "a/b" is written as "a/Tempb".
    const std::filesystem::path half = path.parent_path() / ("Temp" + path.filename().string());
    std::error_code error;
    if (WriteThrough(half, bytes)) {
        if (old == OldFile::IsSetAside)
            SetAside(path);
        std::filesystem::rename(half, path, error);
        if (!error)
            return Flush(path.parent_path());
    }
    std::filesystem::remove(half, error);
    return false;
}

void SetAside(const std::filesystem::path& path)
{
    std::error_code ignored; // a disk that can't be written keeps it anyway
    std::filesystem::rename(path, Aside(path), ignored);
}

std::filesystem::path Aside(const std::filesystem::path& path)
{
    return path.string() + ".damaged";
}

} // namespace engine
