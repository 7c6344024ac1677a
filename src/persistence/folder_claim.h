#pragma once

#include <filesystem>
#include <stdexcept>

struct CFolderInUse : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A folder that belongs to this game alone as long as this lives. The claim of a game that was killed ends with it.
class CFolderClaim {
public:
    // Makes the folder when there is none, and hides it from other users. Throws CFolderInUse when another game has
    // claimed it.
    explicit CFolderClaim(const std::filesystem::path& path);
    ~CFolderClaim();
    CFolderClaim(const CFolderClaim&) = delete;
    CFolderClaim& operator=(const CFolderClaim&) = delete;

private:
    int m_nFolder;
};
