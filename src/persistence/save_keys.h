#pragma once

#include <filesystem>
#include <string>
#include <vector>

// The two keys of a save. They are made once and kept in the game's folder, where only its owner can read them: who loses
// them loses the saves.
//
// A game without servers has keys of its own. With servers a save travels from device to device, so there the keys come
// from the password that all devices share.
struct sSaveKeys {
    std::string szFile;     // scrambles the file
    std::string szDatabase; // encrypts the database in it

    // All that saves were ever written with here: a password that changed still opens the older ones. The next save takes
    // the first. Throws std::runtime_error when they can't be had; where a save waits for its keys, no new ones are made.
    static std::vector<sSaveKeys> Get(const std::filesystem::path& szDataPath, const std::string& szSharedPassword,
                                      bool bHasSave);

    bool operator==(const sSaveKeys&) const = default;
};
