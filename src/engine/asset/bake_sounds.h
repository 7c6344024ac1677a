#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Turns recipes (content/sounds, its README tells how they are written) into sound files when content is packed.
namespace engine {

struct BakedSound {
    std::string name;           // as the game asks for it, such as "sound_ui_clickitem.mp3"
    std::string recipes;        // the file that its recipe stands in, without ".txt"
    std::filesystem::path file; // WAV or, packed small, OGG, whatever the name says; a new recipe has a new one
};

struct BakedSounds {
    std::vector<BakedSound> sounds;  // in the order of their names
    std::vector<std::string> faults; // "file:line: reason"; a sound with a fault is missing
};

// Reads every .txt file below `folder`. Only what changed since the last run with this cache is rendered again.
BakedSounds BakeSounds(const std::filesystem::path& folder, const std::filesystem::path& cache);

} // namespace engine
