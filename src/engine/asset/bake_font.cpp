/*
 * Cuts one face of an installed font down to the letters that the texts need and keeps the result
 * in the cache. The letters, the font's path, the face and the layout option make up the key, so a
 * change to one of them leads to a new file.
 */
#include "engine/asset/bake_font.h"

#include "engine/asset/bake_cache.h"

#include <fstream>

namespace engine {

namespace {

constexpr const char* FONT = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
constexpr const char* NARROW_MARKS = "--layout-features+=halt"; // see Font::Shape

// Numbers, names, and the languages that one can change to are put in later.
std::string LettersOf(const std::filesystem::path& texts)
{
    std::string letters = ReadFile(texts) + "–—‘’“”…×°简体中文繁體";
    for (char letter = ' '; letter <= '~'; ++letter)
        letters += letter;
    return letters;
}

} // namespace

std::optional<std::filesystem::path> BakeFont(const std::filesystem::path& texts, int face,
                                              const std::filesystem::path& cache)
{
    std::filesystem::create_directories(cache);
    const std::string letters = LettersOf(texts);
    const std::string key = ContentKey(letters, fmt::format("{} {} {}", FONT, face, NARROW_MARKS));
    const std::filesystem::path font = cache / (key + ".otf");
    const std::filesystem::path list = cache / (key + ".txt");
    const auto make = [&](const std::filesystem::path& file) {
        // The stream is a temporary that closes at the end of this statement, so the list is
        // complete before the tool reads it.
        std::ofstream(list) << letters;
        return RunTool({"hb-subset", fmt::format("--face-index={}", face), "--text-file=" + list.string(), NARROW_MARKS,
                        "--no-hinting", "--output-file=" + file.string(), FONT},
                       cache / "errors.txt");
    };
    // A font that is already there is returned without running the tool.
    if (!std::filesystem::exists(font) && !MakeFile(font, make))
        return {};
    return font;
}

} // namespace engine
