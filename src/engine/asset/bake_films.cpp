/*
 * Turns recipes into films, one at a time and in the order of their paths. Reading a recipe
 * collects its slides and hashes all that they depend on into a key, which names the film in the
 * cache. When no film has that name yet, each picture is drawn by an outside program, read back as
 * pixels, faded in over the one before and handed to the writer. Faults in a recipe or a drawing
 * are gathered and cost only that film.
 */
#include "engine/asset/bake_films.h"

#include "engine/asset/bake_cache.h"
#include "engine/audio/sound_reader.h"
#include "engine/video/video_writer.h"

#include <fstream>
#include <sstream>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view VERSION = "1"; // a new one makes everything again
constexpr glm::ivec2 SIZE{768, 432};
constexpr int FRAMES = 15; // a second
constexpr int FADE = 8;    // frames

struct Slide {
    fs::path file;
    int frames = 0;
};

struct Recipe {
    // Empty when the recipe names no sound; the film is then made without one.
    fs::path sound;
    std::vector<Slide> slides;
    std::string key{VERSION}; // of everything that goes into the film
};

// Goes on after a fault, so that one run reports all that is wrong with a recipe. Lines that are
// blank or hold only a remark are skipped before the key is changed.
Recipe ReadRecipe(const fs::path& file, const BakedSounds& sounds, std::vector<std::string>& faults)
{
    Recipe recipe;
    std::ifstream stream(file);
    std::string line;
    for (int number = 1; std::getline(stream, line); ++number) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string name;
        if (!(words >> name))
            continue;
        fs::path needed = file.parent_path() / name;
        float seconds = 0;
        if (name == "sound") {
            words >> name;
            const auto found = std::ranges::find(sounds.sounds, name, &BakedSound::name);
            // An unknown sound becomes an empty path, which doesn't exist and so is reported
            // below.
            needed = recipe.sound = found == sounds.sounds.end() ? fs::path() : found->file;
        } else if (words >> seconds && seconds > 0) {
            // Rounded to whole frames: 2.5 seconds are 37.5 frames and become 38.
            recipe.slides.push_back({needed, int(std::lround(seconds * FRAMES))});
        } else {
            faults.push_back(fmt::format("{}:{}: {} shows for no time", file.string(), number, name));
        }
        if (!fs::exists(needed))
            faults.push_back(fmt::format("{}:{}: there is no {}", file.string(), number, name));
        // The line is mixed in as well as the file's bytes, so a new duration changes the key just
        // as an edited picture does.
        recipe.key = ContentKey(ReadFile(needed), ContentKey(line, recipe.key));
    }
    if (recipe.slides.empty())
        faults.push_back(fmt::format("{}:1: there is no picture in it", file.string()));
    return recipe;
}

std::vector<uint8_t> Draw(const fs::path& svg, const fs::path& png)
{
    const bool isDrawn = RunTool({"rsvg-convert", "--width", std::to_string(SIZE.x), "--height", std::to_string(SIZE.y),
                                  "--output", png.string(), svg.string()},
                                 "/dev/null");
    const std::string bytes = isDrawn ? ReadFile(png) : "";
    // Removed before anything can throw, since the next slide draws to the same path.
    fs::remove(png);
    std::vector<uint8_t> pixels;
    const auto reader = VideoReader::Open(bytes); // a picture is a short film
    // The size must be exact: Mix walks two pictures by the length of the first.
    if (!reader || reader->Size() != SIZE || !reader->ReadFrame(pixels))
        throw std::runtime_error(fmt::format("{}:1: it can't be drawn", svg.string()));
    return pixels;
}

// As much of it as there are pictures for, in stereo.
VideoReader::Samples ReadSound(const fs::path& file, size_t frames)
{
    const auto reader =
        file.empty() ? nullptr : SoundReader::Open(file.string(), std::make_shared<std::string>(ReadFile(file)));
    if (!reader)
        return {};
    const auto channels = size_t(reader->Channels());
    // Multiplied before it is divided: 30 frames at 44100 a second in stereo are 30 * 44100 / 15 *
    // 2 = 176400 values.
    std::vector<int16_t> read(frames * size_t(reader->Rate()) / FRAMES * channels);
    // A sound that ends early leaves fewer values than were asked for.
    read.resize(reader->Read(read));
    VideoReader::Samples samples{{}, reader->Rate()};
    for (size_t i = 0; i < read.size(); i += channels) {
        samples.values.push_back(read[i]);
        // The last channel of the group: in mono that is the first one again, so both sides get
        // the same.
        samples.values.push_back(read[i + channels - 1]);
    }
    return samples;
}

std::vector<uint8_t> Mix(const std::vector<uint8_t>& from, const std::vector<uint8_t>& to, float share)
{
    std::vector<uint8_t> mixed(from.size());
    for (size_t i = 0; i < mixed.size(); ++i)
        mixed[i] = uint8_t(float(from[i]) + (float(to[i]) - float(from[i])) * share);
    return mixed;
}

std::string Make(const Recipe& recipe, const fs::path& scratch)
{
    // Counted ahead because the writer wants the whole sound before the first frame.
    size_t frames = 0;
    for (const Slide& slide : recipe.slides)
        frames += size_t(slide.frames);
    VideoWriter writer(SIZE, FRAMES, ReadSound(recipe.sound, frames));
    std::vector<uint8_t> before(size_t(SIZE.x) * size_t(SIZE.y) * 4); // the first one comes out of the dark
    for (const Slide& slide : recipe.slides) {
        std::vector<uint8_t> pixels = Draw(slide.file, scratch);
        // The share runs from 1/8 in frame 0 to 8/8 in frame 7; after that the picture stands
        // still. The fade is part of the slide's own time and doesn't lengthen the film.
        for (int i = 0; i < slide.frames; ++i)
            writer.AddFrame(i < FADE ? Mix(before, pixels, float(i + 1) / FADE) : pixels);
        before = std::move(pixels);
    }
    return writer.Finish();
}

} // namespace

BakedFilms BakeFilms(const fs::path& folder, const fs::path& cache, const BakedSounds& sounds)
{
    fs::create_directories(cache);
    BakedFilms baked;
    std::vector<fs::path> files;
    std::error_code error; // without the folder there are none
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, error)) {
        if (entry.path().extension() == ".txt")
            files.push_back(entry.path());
    }
    // A directory is listed in no fixed order.
    std::ranges::sort(files);
    for (const fs::path& file : files) {
        // Faults of all recipes share one list, so only its growth tells whether this recipe has
        // some.
        const size_t faults = baked.faults.size();
        const Recipe recipe = ReadRecipe(file, sounds, baked.faults);
        const fs::path film = cache / (recipe.key + ".film");
        if (baked.faults.size() > faults)
            continue;
        try {
            if (!fs::exists(film))
                MakeFile(film, [&](const fs::path& half) {
                    std::ofstream(half, std::ios::binary) << Make(recipe, half.string() + ".png");
                    return true;
                });
            baked.films.push_back({file.stem(), film});
        } catch (const std::runtime_error& wrong) {
            // What Draw throws already has the form "file:line: reason".
            baked.faults.push_back(wrong.what());
        }
    }
    return baked;
}

} // namespace engine
