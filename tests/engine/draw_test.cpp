#include "engine/asset/packed_picture.h"
#include "engine/draw/batch.h"
#include "engine/draw/device.h"
#include "engine/draw/mesh_renderer.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/text_layout.h"
#include "support/pixel.h"
#include "support/world_test.h"

#include <deque>

namespace {

using namespace engine;

std::unique_ptr<Font> OpenFont()
{
    return Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
}

TEST(TextLayout, WrapsAtWordsAndBetweenChineseCharacters)
{
    const auto font = OpenFont();
    const TextLayout one(*font, "Keep talking", {});
    const TextLayout two(*font, "Keep talking", {.width = one.Size().x - 1});
    EXPECT_EQ(two.Size().y, 2 * one.Size().y);
    EXPECT_LT(two.Size().x, one.Size().x);
    EXPECT_EQ(two.CaretAt(5).x, 0) << "the second word begins the second line";

    const TextLayout chinese(*font, "水壶谷的人。", {.width = 24 * 5 + 1});
    EXPECT_EQ(chinese.Size().y, 2 * one.Size().y);
    EXPECT_EQ(chinese.CaretAt(4).x, 0) << "a full stop takes the character before it along";
    EXPECT_EQ(chinese.Characters(), 6);

    const TextLayout lines(*font, "a\n\nb", {});
    EXPECT_EQ(lines.Size().y, 3 * one.Size().y);
    EXPECT_EQ(lines.CharacterAt({100, -2.5f * one.Size().y}), 4);
}

TEST(TextLayout, LeavesNoLetterAloneOnTheLastLineUnlessSomebodyTypes)
{
    const auto font = OpenFont();
    const std::string_view text = "水壶谷的人都在说话。"; // one more than fits, and the full stop takes it along
    EXPECT_EQ(TextLayout(*font, text, {.width = 24 * 9 + 1}).CaretAt(7).x, 0);
    EXPECT_EQ(TextLayout(*font, text, {.width = 24 * 9 + 1, .tags = false}).CaretAt(8).x, 0);
}

TEST(TextLayout, PartsTwoLinesWhereTheSentencePauses)
{
    const auto font = OpenFont();
    const struct {
        const char* text;
        int second; // the character that begins the second line
    } cases[] = {
        {"什么都不缺。不过听见人声，真好。", 6},
        {"他说：“什么都不缺。”听见人声真好", 11},
        {"好。今天什么都不缺听见人声真是好", 11}, // a line of one word would look odd, and so would half a word
        {"什么都不缺不过听见人声真是好啊", 11},
    };
    for (const auto& one : cases)
        EXPECT_EQ(TextLayout(*font, one.text, {.width = 24 * 12 + 1}).CaretAt(one.second).x, 0) << one.text;
}

TEST(TextLayout, BeginsNoLineWithTheDotInsideAName)
{
    const auto font = OpenFont();
    EXPECT_NE(TextLayout(*font, "费利克斯·费恩", {.width = 24 * 4 + 1}).CaretAt(4).x, 0);
}

TEST(TextLayout, LeavesNoHoleBetweenTwoWideMarks)
{
    const auto font = Font::Open("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc");
    const float letter = TextLayout(*font, "说", {}).Size().x;
    EXPECT_FLOAT_EQ(TextLayout(*font, "」。", {}).Size().x, 1.5f * letter);
    EXPECT_FLOAT_EQ(TextLayout(*font, "」说。", {}).Size().x, 3 * letter);
}

TEST(TextLayout, KeepsPunctuationWithWhatItBelongsTo)
{
    const struct {
        const char* text;
        int width;  // in Chinese characters
        int second; // the character that begins the second line
    } cases[] = {
        {"水壶谷的人", 3, 3},     {"水壶谷，的人", 3, 2}, {"水壶谷,的人", 3, 2},
        {"水壶（谷）的人", 3, 2}, {"水壶“谷”的人", 3, 2},
    };
    const auto font = OpenFont();
    for (const auto& one : cases) {
        const TextLayout text(*font, one.text, {.width = 24 * float(one.width) + 1});
        EXPECT_EQ(text.CaretAt(one.second).x, 0) << one.text;
        EXPECT_GT(text.CaretAt(one.second - 1).x, 0) << one.text;
    }
}

TEST(TextLayout, KnowsColourTagsAndShowsEverythingElse)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<color=#FF0000>a<color=#00FF00FF>b</color></color>c", "abc"},
        {"1 < 2 <b>x</b> <color=red>", "1 < 2 <b>x</b> <color=red>"},
        {"</color><color=#FF0000", "</color><color=#FF0000"},
    };
    const auto font = OpenFont();
    for (const auto& [text, plain] : cases) {
        EXPECT_EQ(WithoutTags(text), plain);
        EXPECT_EQ(TextLayout(*font, text, {}).Characters(), int(std::string_view(plain).size()));
    }
    EXPECT_EQ(TextLayout(*font, "<color=#FF0000>", {.tags = false}).Characters(), 15);
}

TEST(Batch, DrawsFromManyTexturesInOneCall)
{
    std::deque<Texture> textures;
    const Box box{{0, 0}, {1, 1}};
    Batch batch;
    const auto draw = [&](int times) {
        for (int i = 0; i < times; ++i) {
            for (Texture& texture : textures)
                batch.Quad(texture, {}, box, box, Color::White);
            batch.Quad(Texture::White(), {}, box, box, Color::White);
        }
        return batch.Calls();
    };
    for (int i = 0; i < 3; ++i)
        textures.emplace_back(glm::ivec2(4), Texture::Form::Color);
    EXPECT_EQ(draw(100), 1);
    batch.SetClip(box);
    batch.SetClip(std::nullopt);
    EXPECT_EQ(draw(1), 1) << "nothing was clipped meanwhile";
    batch.SetClip(box);
    EXPECT_EQ(draw(1), 2);
    for (int i = 0; i < 30; ++i)
        textures.emplace_back(glm::ivec2(4), Texture::Form::Color);
    EXPECT_GT(draw(1), 3);
}

TEST(TextLayout, DrawsKeptLettersAgainUntilTheyChange)
{
    const auto font = OpenFont();
    const TextLayout text(*font, "<color=#FF0000>水</color>壶", {});
    const Box box{{0, 0}, text.Size()};
    Batch batch;
    const auto draw = [&](const TextLayout::Look& look) {
        const size_t before = batch.Vertices().size();
        text.Draw(batch, {}, box, look);
        return batch.Vertices().size() - before;
    };
    EXPECT_EQ(draw({}), 8u);
    EXPECT_EQ(draw({}), 8u);
    EXPECT_EQ(draw({.characters = 1}), 4u);
    EXPECT_EQ(draw({.outline = Color::Black, .outlineWidth = 1}), 16u);
    EXPECT_EQ(batch.Calls(), 1);

    // A window that grows doesn't draw its letters anew for every size.
    const size_t pictures = font->PictureCount();
    for (float scale = 1.1f; scale < 2; scale += 0.01f)
        text.Draw(batch, {{scale, 0}, {0, scale}, {0, 0}}, box, {});
    EXPECT_LE(font->PictureCount(), pictures + 4);

    // So many sizes that the texture of the letters is full, and another one takes over.
    const int edition = font->Edition();
    for (int pixels = 100; font->Edition() == edition; ++pixels)
        font->PictureOf(font->Shape("水")[0].glyph, pixels, 0);
    EXPECT_EQ(draw({}), 8u);
}

class DeviceTest : public testing::Test {
protected:
    DeviceTest() { setenv("SDL_VIDEODRIVER", "offscreen", 0); }
    ~DeviceTest() override
    {
        Device::Close();
        Device::losesContext = false;
    }

    static std::vector<uint8_t> Pixels(std::initializer_list<uint32_t> colors) // AABBGGRR
    {
        std::vector<uint8_t> bytes;
        for (const uint32_t color : colors) {
            for (int shift = 0; shift < 32; shift += 8)
                bytes.push_back(uint8_t(color >> shift));
        }
        return bytes;
    }
};

constexpr uint32_t RED = 0xFF0000FF, GREEN = 0xFF00FF00, GRAY = 0xFF808080;

// On a phone, what the graphics library made for one window is gone in the next.
TEST_F(DeviceTest, ShowsTheSameInEveryWindowAndSize)
{
    Device::losesContext = true;
    Texture halves({8, 1}, Texture::Form::Color);
    halves.SetPixels({0, 0}, {4, 1}, Pixels({RED, RED, RED, RED}));
    halves.SetPixels({4, 0}, {4, 1}, Pixels({GREEN, GREEN, GREEN, GREEN}));
    halves.SetRepeats(true);
    const std::array<int32_t, 6> triangles{0, 1, 2, 0, 2, 3};
    for (const glm::ivec2 size : {glm::ivec2(40, 20), glm::ivec2(400, 200)}) {
        Device::Open("test", {80, 40});
        Device::SetSize(size);
        EXPECT_EQ(Device::Size(), size);
        Device::Clear();
        const glm::vec2 end(size);
        const std::array<Batch::Vertex, 4> corners{
            {{{0, 0}, {0, 0}}, {{end.x, 0}, {2, 0}}, {end, {2, 1}}, {{0, end.y}, {0, 1}}}};
        Batch batch;
        batch.Mesh(halves, {}, corners, triangles);
        batch.Flush(size);
        EXPECT_EQ(PixelAt({size.x * 5 / 8, size.y - 1}), "FF0000") << "beyond the edge of the texture it begins anew";
        EXPECT_EQ(PixelAt({size.x * 7 / 8, size.y - 1}), "00FF00");
        Device::Close();
    }
}

TEST_F(DeviceTest, KeepsNoSecondCopyOfAPicture)
{
    Device::Open("test", {4, 1});
    Texture texture({2, 1}, Texture::Form::Color);
    texture.SetPixels(Pixels({RED, RED}));
    texture.Use();
    EXPECT_EQ(texture.HeldBytes(), 0u);
    texture.SetPixels({1, 0}, {1, 1}, Pixels({GREEN}));
    Batch batch;
    batch.Quad(texture, {}, {{0, 0}, {4, 1}}, {{0, 0}, {1, 1}}, Color::White);
    batch.Flush({4, 1});
    EXPECT_EQ(PixelAt({0, 0}), "FF0000");
    EXPECT_EQ(PixelAt({3, 0}), "00FF00");
}

// A picture of a bundle is there in every window, and leaves when nobody looks at it.
TEST_F(DeviceTest, ReadsPicturesAgainWheneverTheyAreSeen)
{
    engine::Pixels picture({100, 200}); // its upper half is red, its lower half a green that one sees through
    std::fill_n(picture.colors.begin(), 100 * 100, RED);
    std::fill_n(picture.Row(100), 100 * 100, 0x8000FF00);
    engine::Pixels small({50, 100});
    std::fill(small.colors.begin(), small.colors.end(), GRAY);
    const Bundle bundle({{"Texture/halves", "100 200"},
                         {"Pixels/halves", PackPicture(picture)},
                         {"Half/halves", PackPicture(small)},
                         {"Texture/none", "no picture"},
                         {"Texture/broken", "100 200"},
                         {"Pixels/broken", PackPicture(picture).substr(10)}});
    const Ref<Texture> texture = FindAsset<Texture>("halves"), broken = FindAsset<Texture>("broken");
    ASSERT_TRUE(texture && broken);
    EXPECT_FALSE(FindAsset<Texture>("none"));
    const auto draw = [&](Texture& drawn) {
        Device::Clear();
        Batch batch;
        batch.Quad(drawn, {}, {{0, 0}, {100, 200}}, {{0, 0}, {1, 1}}, Color::White);
        batch.Flush(Device::Size());
        return PixelAt({50, 150}) + PixelAt({50, 50});
    };
    for (const bool isLarge : {true, false, true}) {
        Device::Open("test", isLarge ? glm::ivec2(2000, 1000) : glm::ivec2(100, 200));
        for (int i = 0; i < 2; ++i) {
            EXPECT_EQ(draw(*texture), isLarge ? "FF0000008000" : "808080808080");
            RunFrame(1 / 60.0f);
            Texture::FreeUnseen(0, 100 * 200 * 4);
            EXPECT_TRUE(texture->IsInGraphicsMemory());
            Texture::FreeUnseen(1, 0);
            EXPECT_TRUE(texture->IsInGraphicsMemory());
            Texture::FreeUnseen(0, 0);
            EXPECT_FALSE(texture->IsInGraphicsMemory());
        }
        EXPECT_EQ(draw(*broken), "000000000000");
        Device::Close();
    }
}

TEST_F(DeviceTest, MultipliesByTheLightOfThePlaceButNeverBelowTheLeast)
{
    const struct {
        Color least;
        bool adds;
        const char* dark; // where the light is 0, and where it is brighter than white
        const char* bright;
    } cases[] = {
        {Color::Black, false, "000000", "ADADAD"},
        {Rgb(0x808080), false, "404040", "ADADAD"},
        {Color::White, false, "808080", "808080"},
        {Color::White, true, "808080", "808080"},
    };
    Device::Open("test", {16, 4});
    Texture light({4, 1}, Texture::Form::Color), gray({1, 1}, Texture::Form::Color);
    light.SetPixels(Pixels({0, 0, ~0u, ~0u}));
    gray.SetPixels(Pixels({GRAY}));
    for (const auto& one : cases) {
        Device::Clear();
        Batch batch;
        batch.SetLight({&light, {{0.0625f, 0}, {0, 1}, {0, 0}}});
        for (int i = 0; i <= one.adds; ++i) { // what is added to itself is twice as bright
            batch.SetLeast(one.least, one.adds);
            batch.Quad(gray, {}, {{0, 0}, {16, 4}}, {{0, 0}, {1, 1}}, Color::White.WithAlpha(one.adds ? 0.5f : 1));
        }
        batch.Flush({16, 4});
        EXPECT_EQ(PixelAt({0, 0}), one.dark);
        EXPECT_EQ(PixelAt({15, 0}), one.bright);
    }
}

TEST_F(DeviceTest, IsBrighterWhereOneSeesInTheHueOfThePlace)
{
    Device::Open("test", {16, 4});
    Texture light({1, 1}, Texture::Form::Color);
    light.SetPixels(Pixels({0xFF102040}));
    Device::Clear();
    Batch batch;
    batch.SetLight({&light, {}, {{2, 2}, 8, 1}});
    batch.SetLeast(Color::Black);
    batch.Quad(Texture::White(), {}, {{0, 0}, {16, 4}}, {{0, 0}, {1, 1}}, Color::White);
    batch.Flush({16, 4});
    EXPECT_EQ(PixelAt({0, 0}), "FF7F3F");
    EXPECT_EQ(PixelAt({15, 0}), "562B16");
}

using RendererTest = WorldTest;

TEST_F(RendererTest, StandsByLayerThenOrderThenDepthFirst)
{
    Object& scene = Make(R"(<template name="scene"><o>
        <o name="high"><SpriteRenderer layer="1" order="-5"/></o>
        <o name="hero"><SpriteRenderer/><o name="hand"><SpriteRenderer/></o></o>
        <o name="tree"><MeshRenderer/></o>
        <o name="ground"><SpriteRenderer order="-1"/></o></o></template>)");
    const auto names = [] {
        std::string all;
        for (const Renderer& renderer : Renderer::Running())
            all += renderer.GetObject().Name() + " ";
        return all;
    };
    EXPECT_EQ(names(), "ground hero hand tree high ");
    scene.Find("hero")->SetActive(false);
    EXPECT_EQ(names(), "ground tree high ");
    scene.Find("hero")->SetActive(true);
    EXPECT_EQ(names(), "ground hero hand tree high ");
}

} // namespace
