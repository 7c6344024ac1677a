#include "engine/app/replace_file.h"

#include <fcntl.h>
#include <unistd.h>

namespace engine {

namespace {

bool WriteThrough(const std::filesystem::path& path, std::string_view bytes)
{
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    ssize_t written = 0;
    while (!bytes.empty() && (written = write(file, bytes.data(), bytes.size())) > 0)
        bytes.remove_prefix(size_t(written));
    const bool isOnDisk = bytes.empty() && fsync(file) == 0;
    return close(file) == 0 && isOnDisk;
}

} // namespace

bool ReplaceFile(const std::filesystem::path& path, std::string_view bytes)
{
    std::filesystem::path half = path;
    half += ".new";
    std::error_code error;
    if (WriteThrough(half, bytes)) {
        std::filesystem::rename(half, path, error);
        if (!error)
            return true;
    }
    std::filesystem::remove(half, error);
    return false;
}

} // namespace engine
