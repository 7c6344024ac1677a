#pragma once

#include <filesystem>
#include <string>

// The two keys of the saves: settings of the installation, in a file that only its owner can read. Who loses them loses
// the saves, so they are made once, when there is no such file, and one that can't be read is never replaced.
//
// A game without servers has keys of its own. With servers a save travels from device to device, so there the keys come
// from the password that all devices share.
struct sSaveKeys {
    std::string szFile;     // scrambles the file
    std::string szDatabase; // opens the database in it

    // Throws std::runtime_error when they can't be had.
    static sSaveKeys Get(const std::filesystem::path& szDataPath);
};
