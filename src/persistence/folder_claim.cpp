/*
 * Claims a folder with an flock on its open descriptor, held until the destructor closes it, or
 * until the process ends and the system does.
 */
#include "persistence/folder_claim.h"

#include <fmt/format.h>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

CFolderClaim::CFolderClaim(const std::filesystem::path& path)
{
    std::filesystem::create_directories(path);
    std::error_code ignored; // a disk that can't be written can still be read
    std::filesystem::permissions(path, std::filesystem::perms::owner_all, ignored);
    m_nFolder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (m_nFolder >= 0 && flock(m_nFolder, LOCK_EX | LOCK_NB) == 0)
        return;
    // errno is read first, since close may overwrite it; EWOULDBLOCK means that another holder has
    // the lock.
    const bool bInUse = errno == EWOULDBLOCK;
    close(m_nFolder);
    if (bInUse)
        throw CFolderInUse(fmt::format("another game uses {}", path.string()));
    throw std::runtime_error(fmt::format("{} can't be opened", path.string()));
}

CFolderClaim::~CFolderClaim()
{
    close(m_nFolder);
}
