#pragma once

#include <filesystem>

namespace engine {

// What one sees and hears of a script: ten pictures a second, NAME_0001.png and so on, and NAME.txt with each sound that
// begins, when, how loud and from whom.
class Film {
public:
    // An empty name ends the one before.
    static void Begin(const std::filesystem::path& name);
    // After each frame.
    static void Take();
};

} // namespace engine
