#include "engine/asset/bake_cache.h"
#include "engine/asset/bake_films.h"
#include "engine/asset/bake_font.h"
#include "engine/asset/bake_pictures.h"
#include "engine/asset/bake_sounds.h"
#include "engine/asset/synth.h"
#include "engine/audio/sound_reader.h"
#include "engine/draw/font.h"
#include "engine/video/video_clip.h"

#include <gmock/gmock.h>
#include <png.h>

#include <fstream>
#include <mutex>
#include <set>

#include <sys/syscall.h>
#include <unistd.h>

static std::mutex s_mutex;
static std::set<std::string> s_flushed; // what a power cut would leave whole

extern "C" int fsync(int file)
{
    const std::scoped_lock lock(s_mutex);
    s_flushed.insert(std::filesystem::read_symlink(fmt::format("/proc/self/fd/{}", file)).stem());
    return int(syscall(SYS_fsync, file));
}

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
namespace fs = std::filesystem;

class Bake : public testing::Test {
protected:
    Bake() { fs::remove_all(root); }
    ~Bake() override { fs::remove_all(root); }

    void Write(const std::string& name, const std::string& text)
    {
        fs::create_directories((root / "in" / name).parent_path());
        std::ofstream(root / "in" / name) << text;
    }
    BakedPictures Pictures() { return BakePictures(root / "in", root / "cache", 2); }
    BakedSounds Sounds() { return BakeSounds(root / "in", root / "cache"); }

    fs::path root = fs::temp_directory_path() / fmt::format("bake_test_{}", ::getpid());
};

std::string Box(int width, int height, const std::string& color, const std::string& more = "")
{
    return fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}' {3}>\n"
                       "<path fill='{2}' d='M0 0H{0}V{1}H0Z'/></svg>",
                       width, height, color, more);
}

std::vector<uint32_t> ReadPng(const fs::path& file)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    EXPECT_TRUE(png_image_begin_read_from_file(&image, file.c_str()));
    image.format = PNG_FORMAT_RGBA;
    std::vector<uint32_t> pixels(image.width * image.height);
    png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr);
    return pixels;
}

TEST_F(Bake, AFontHasLettersOfItsOwnForTheGamesTextsAndOthersForAllElse)
{
    Write("texts.xml", "一。");
    const auto file = BakeFont(root / "in/texts.xml", 2, root / "cache");
    ASSERT_TRUE(file);
    const auto font = Font::Load("cn", ReadFile(*file));
    ASSERT_TRUE(font);
    std::vector<bool> own;
    for (const std::string letter : {"一", "a", "二", "龘"})
        own.push_back(font->Shape(letter)[0].glyph != font->Shape(letter, true)[0].glyph);
    EXPECT_EQ(own, (std::vector{true, true, false, false}));
    std::vector<uint32_t> begins;
    for (const Font::Letter& letter : font->Shape("一二龘a"))
        begins.push_back(letter.begin);
    EXPECT_EQ(begins, (std::vector<uint32_t>{0, 3, 6, 9}));
    EXPECT_EQ(font->Shape("”。")[0].advance, 0.5f) << "between two wide marks there is no hole";
    EXPECT_FALSE(Font::Load("cn", "no font"));
}

TEST_F(Bake, PutsAFolderIntoOneAtlasWithoutBleeding)
{
    Write("ui/panel.svg", Box(10, 8, "#ff0000", "data-border='1 2 3 4' data-pivot='0 1'"));
    Write("ui/icon.svg", Box(3, 3, "#00ff00"));
    Write("menu/sky.svg", Box(600, 10, "#0000ff"));
    Write("menu/soft.svg", Box(600, 10, "#0000ff", "data-scale='0.5'"));

    const BakedPictures baked = Pictures();

    ASSERT_THAT(baked.faults, ElementsAre());
    ASSERT_EQ(baked.pictures.size(), 4u);
    const BakedPicture &icon = baked.pictures[0], &panel = baked.pictures[1], &sky = baked.pictures[2];
    EXPECT_EQ(icon.texture, panel.texture);
    EXPECT_EQ(panel.pixels, glm::ivec2(20, 16));
    EXPECT_EQ(panel.size, glm::vec2(10, 8));
    EXPECT_EQ(panel.pivot, glm::vec2(0, 1));
    EXPECT_THAT(panel.border, ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(baked.textures[sky.texture].name, "sky") << "too large for an atlas";
    EXPECT_EQ(baked.pictures[3].pixels, glm::ivec2(300, 5));

    const BakedTexture& atlas = baked.textures[panel.texture];
    const std::vector<uint32_t> pixels = ReadPng(atlas.file);
    const auto at = [&](glm::ivec2 place) { return pixels[place.y * atlas.size.x + place.x]; };
    constexpr uint32_t red = 0xff0000ff, green = 0xff00ff00;
    EXPECT_EQ(at(panel.position - glm::ivec2(1, 1)), red) << "edges go on by one pixel";
    EXPECT_EQ(at(panel.position + panel.pixels), red);
    EXPECT_EQ(at(icon.position + icon.pixels), green);
    EXPECT_EQ(at(icon.position - glm::ivec2(1, 1)), green);
}

TEST_F(Bake, GivesWhatCanBeUsedARimOutsideItsInkButNotItsShadow)
{
    Write("scene/safe.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' width='40' height='20' data-rim='1' data-pivot='0 0'>"
          "<path fill='#000' d='M0 0H20V20H0Z'/><path fill-opacity='.3' d='M20 0H40V20H20Z'/></svg>");
    const BakedPictures baked = Pictures();
    ASSERT_THAT(baked.faults, IsEmpty());
    ASSERT_EQ(baked.pictures.size(), 2u);
    const BakedPicture& rim = baked.pictures[1];
    EXPECT_EQ(rim.name, "safe_rim");
    EXPECT_EQ(rim.size, glm::vec2(48, 28));
    EXPECT_EQ(rim.pivot * rim.size, glm::vec2(4, 4));

    const BakedTexture& atlas = baked.textures[size_t(rim.texture)];
    const std::vector<uint32_t> pixels = ReadPng(atlas.file);
    const auto at = [&](glm::ivec2 unit) {
        const glm::ivec2 pixel = rim.position + (unit + 4) * 2;
        return pixels[size_t(pixel.y) * atlas.size.x + pixel.x];
    };
    EXPECT_EQ(at({-2, 10}), 0xFFCFF3FF);
    EXPECT_EQ(at({22, 10}), 0xFFCFF3FF);
    EXPECT_EQ(at({30, 10}), 0u);
}

TEST_F(Bake, APowerCutLeavesNoEmptyPictureInThePlaceOfABakedOne)
{
    Write("ui/a.svg", Box(4, 4, "#ff0000"));
    for (const BakedTexture& texture : Pictures().textures)
        EXPECT_TRUE(s_flushed.contains(texture.file.filename())) << texture.file;
}

TEST_F(Bake, DrawsOnlyWhatChanged)
{
    Write("ui/a.svg", Box(4, 4, "#ff0000"));
    Write("icon/b.svg", Box(4, 4, "#00ff00"));
    const BakedPictures first = Pictures();
    const auto written = [&](const BakedTexture& texture) { return fs::last_write_time(texture.file); };
    const std::vector times{written(first.textures[0]), written(first.textures[1])};

    Write("ui/a.svg", Box(4, 4, "#0000ff"));
    const BakedPictures second = Pictures();

    EXPECT_EQ(second.textures[0].file, first.textures[0].file);
    EXPECT_EQ(written(second.textures[0]), times[0]);
    EXPECT_NE(second.textures[1].file, first.textures[1].file);
}

TEST_F(Bake, NamesFileAndReasonOfAPictureThatCannotBe)
{
    Write("a/torn.svg", "<svg width='4'\n height='4'>\n<path</svg>");
    Write("a/sizeless.svg", "<svg xmlns='http://www.w3.org/2000/svg'/>");
    Write("a/border.svg", Box(4, 4, "#fff", "data-border='3 0 3 0'"));
    Write("a/twice.svg", Box(4, 4, "#fff"));
    Write("b/twice.svg", Box(4, 4, "#fff"));

    const BakedPictures baked = Pictures();

    EXPECT_THAT(baked.faults,
                ElementsAre(HasSubstr("border.svg:1: data-border is larger"), HasSubstr("sizeless.svg:1: the root"),
                            HasSubstr("torn.svg:3: "), HasSubstr("b/twice.svg:1: there is a picture")));
    EXPECT_EQ(baked.pictures.size(), 1u);
}

// One take of a baked sound.
std::vector<int16_t> Samples(const fs::path& file, int take = 0)
{
    const auto sound = SoundReader::Open(file.string(), std::make_shared<std::string>(ReadFile(file)));
    if (!sound)
        return {};
    sound->GoToTake(take);
    std::vector<int16_t> samples(1 << 20);
    samples.resize(sound->Read(samples));
    return samples;
}

// How often it goes up through zero.
int Rises(std::span<const int16_t> samples, size_t channels = 1)
{
    int rises = 0;
    for (size_t i = channels; i < samples.size(); i += channels)
        rises += samples[i - channels] < 0 && samples[i] >= 0;
    return rises;
}

TEST_F(Bake, PlaysNotesAtTheirPitchAndLevel)
{
    Write("one.txt", "# a comment\nsound tune.mp3 # another\nlevel -6\ntempo 60\nloop 2\nstereo\n"
                     "voice a sine freq=100 release=0.01\nplay a A4:1\n"
                     "sound click.wav\nnoise release=0.05\n");
    const BakedSounds baked = Sounds();

    ASSERT_THAT(baked.faults, ElementsAre());
    ASSERT_EQ(baked.sounds.size(), 2u);
    ASSERT_EQ(baked.sounds[1].name, "tune.mp3");
    ASSERT_EQ(baked.sounds[1].recipes, "one");
    const std::vector<int16_t> samples = Samples(baked.sounds[1].file);
    constexpr size_t second = 2 * synth::sampleRate; // of both channels
    ASSERT_EQ(samples.size(), 2 * second) << "a loop has the length of its beats";
    EXPECT_NEAR(*std::ranges::max_element(samples), 32768 / 2, 600);
    EXPECT_NEAR(Rises(std::span(samples).first(second), 2), 440, 2) << "the note lasts one of the two seconds";
}

TEST_F(Bake, TakesDifferFromWhatIsWrittenAllButTheFirst)
{
    Write("step.txt", "sound step\ntakes 4 0.15\nsine freq=400 hold=0.5\n");
    const fs::path file = Sounds().sounds.at(0).file;

    std::set<int> pitches;
    for (int take = 0; take < 4; ++take) {
        const std::vector<int16_t> samples = Samples(file, take);
        EXPECT_NEAR(double(samples.size()) / synth::sampleRate, 0.6, 0.02);
        pitches.insert(Rises(std::span(samples).first(synth::sampleRate / 2)));
        EXPECT_NEAR(*pitches.rbegin(), 200, 31);
    }
    EXPECT_EQ(pitches.size(), 4u);
    EXPECT_NEAR(Rises(std::span<const int16_t>(Samples(file)).first(synth::sampleRate / 2)), 200, 1);
}

TEST_F(Bake, PlucksStringsInTuneAndLetsThemDieAway)
{
    Write("harp.txt", "sound harp\nstring freq=440 decay=1 hold=1.5\n");
    const std::vector<int16_t> samples = Samples(Sounds().sounds.at(0).file);
    const auto likeness = [&](size_t later) {
        double sum = 0;
        for (size_t i = 3200; i < 6400; ++i)
            sum += double(samples[i]) * samples[i + later];
        return sum;
    };
    constexpr double rounds = 100; // 7273 samples
    size_t best = 7240;
    for (size_t later = best; later < 7306; ++later)
        best = likeness(later) > likeness(best) ? later : best;
    EXPECT_NEAR(1200 * std::log2(rounds * synth::sampleRate / double(best) / 440), 0, 2) << "cents";

    const auto loudest = [&](double seconds) {
        return *std::ranges::max_element(std::span(samples).subspan(size_t(seconds * synth::sampleRate), 1600));
    };
    EXPECT_LT(loudest(0.8), loudest(0.1) / 20);
}

TEST_F(Bake, SpeaksVowels)
{
    Write("a.txt", "sound 0\nnoise freq=120 mouth=0 hold=1\nsound 3\nnoise freq=120 mouth=3 hold=1\n"
                   "sound 5\nnoise freq=120 mouth=5 hold=1\n");
    const BakedSounds baked = Sounds();
    int before = 0;
    for (const BakedSound& vowel : baked.sounds) {
        const int pitch = Rises(Samples(vowel.file));
        EXPECT_GT(pitch, 1.5 * before) << vowel.name;
        before = pitch;
    }
}

TEST_F(Bake, NamesFileAndLineOfAWrongRecipe)
{
    Write("a.txt", "sine\nsound good\nsine\nsound bad\nsine freq=high\nsine colour=3\nflute\nplay pad A3\nlevel\n"
                   "voice pad saw\nplay pad H3\nsound good\nsine\n");
    const BakedSounds baked = Sounds();

    EXPECT_THAT(baked.faults,
                ElementsAre(HasSubstr("a.txt:1: a recipe begins"), HasSubstr("a.txt:5: \"high\""),
                            HasSubstr("a.txt:6: \"colour=3\""), HasSubstr("a.txt:7: \"flute\""),
                            HasSubstr("a.txt:8: there is no voice \"pad\""), HasSubstr("a.txt:9: \"level\" needs"),
                            HasSubstr("a.txt:11: \"H3\""), HasSubstr("a.txt:12: there is a \"good\" already")));
    EXPECT_EQ(baked.sounds.size(), 1u);
}

TEST_F(Bake, MakesAFilmOfPicturesAndATune)
{
    Write("sounds/tune.txt", "sound tune\nsine freq=440 release=5");
    Write("one.svg", Box(768, 432, "#ff0000"));
    Write("good/film.txt", "sound tune # of the sounds\n../one.svg 1\n../one.svg 0.5");
    Write("bad/film.txt", "sound hum\n../one.svg\n../two.svg 1");
    const BakedSounds sounds = BakeSounds(root / "in/sounds", root / "cache");

    const BakedFilms good = BakeFilms(root / "in/good", root / "cache", sounds);
    EXPECT_THAT(good.faults, ElementsAre());
    ASSERT_EQ(good.films.size(), 1u);
    std::ifstream film(good.films[0].file, std::ios::binary);
    const auto clip = VideoClip::Load("film", {std::istreambuf_iterator<char>(film), {}});
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Seconds(), 1.5f, 0.1f);
    EXPECT_TRUE(clip->GetSound());

    EXPECT_THAT(BakeFilms(root / "in/bad", root / "cache", sounds).faults,
                ElementsAre(HasSubstr("film.txt:1: there is no hum"),
                            HasSubstr("film.txt:2: ../one.svg shows for no time"),
                            HasSubstr("film.txt:3: there is no ../two.svg")));
}

} // namespace
