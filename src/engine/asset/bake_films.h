#pragma once

#include "engine/asset/bake_sounds.h"

// Makes films of drawn pictures when content is packed. A recipe is a text file:
//
//   sound music_kettle.mp3        # of content/sounds; its length doesn't matter
//   kettle_1.svg 2.5              # a picture beside the recipe, and how many seconds it shows
//   kettle_2.svg 2                # each fades into the next
namespace engine {

struct BakedFilm {
    std::string name;           // the recipe's, without its ending
    std::filesystem::path file; // in the cache; a new content has a new file name
};

struct BakedFilms {
    std::vector<BakedFilm> films;    // in the order of their names
    std::vector<std::string> faults; // "file:line: reason"; a film with a fault is missing
};

// Reads every .txt file in `folder`. Only what changed since the last run with this cache is made again.
BakedFilms BakeFilms(const std::filesystem::path& folder, const std::filesystem::path& cache,
                     const BakedSounds& sounds);

} // namespace engine
