#include "engine/asset/bake_films.h"
#include "engine/asset/bake_pictures.h"
#include "engine/asset/bake_sounds.h"
#include "engine/video/video_clip.h"

#include <gmock/gmock.h>
#include <png.h>
#include <sndfile.h>

#include <fstream>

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

std::vector<float> ReadWav(const fs::path& file, SF_INFO& info)
{
    SNDFILE* wav = sf_open(file.c_str(), SFM_READ, &info);
    std::vector<float> samples(wav ? info.frames * info.channels : 0);
    if (wav)
        sf_read_float(wav, samples.data(), static_cast<sf_count_t>(samples.size()));
    sf_close(wav);
    return samples;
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
    SF_INFO info{};
    const std::vector<float> samples = ReadWav(baked.sounds[1].file, info);
    EXPECT_EQ(info.frames, 2 * info.samplerate) << "a loop has the length of its beats";
    EXPECT_EQ(info.channels, 2);
    EXPECT_NEAR(*std::ranges::max_element(samples), 0.5f, 0.02f);
    int rises = 0;
    for (size_t i = 2; i < samples.size() / 2; i += 2) // the note lasts one of the two seconds
        rises += samples[i - 2] < 0 && samples[i] >= 0;
    EXPECT_NEAR(rises, 440, 2);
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
