/*
 * Bakes the light of small places written as markup and compares pixels of the resulting PNG with
 * the expected brightness, then draws a lit place offscreen and reads the colours back. The first
 * two tests go through Bake, which wraps objects in a template and hands it to BakeLight with a
 * folder of the fixture's own. The last one bakes nothing: it names a ready picture as the light
 * and asks which shapes it darkens. That test changes the device and the screen size, which are
 * shared, and puts them back at its end.
 */
#include "engine/asset/assets.h"
#include "engine/asset/bake_light.h"
#include "engine/asset/png_file.h"
#include "engine/draw/batch.h"
#include "engine/draw/device.h"
#include "engine/draw/screen.h"
#include "support/pixel.h"
#include "support/world_test.h"

#include <fstream>

namespace {

using namespace engine;
namespace fs = std::filesystem;

class LightTest : public WorldTest {
protected:
    // Each test starts with an empty folder, so a file baked by one is never found again by the
    // next.
    LightTest() { fs::create_directories(m_folder); }
    ~LightTest() override { fs::remove_all(m_folder); }

    // Gives the path of the baked picture, or nothing if the objects hold no light to bake.
    std::optional<fs::path> Bake(const std::string& objects)
    {
        Faults faults;
        const std::string place = "<template name='place'><o>" + objects + "</o></template>";
        return BakeLight(ReadMarkup(place, "test", faults), BakedPictures(), m_folder);
    }

    // The process id keeps test runs that go on at the same time out of each other's folders.
    fs::path m_folder = fs::temp_directory_path() / fmt::format("light_test_{}", getpid());
};

constexpr const char* PLACE = R"(
    <PlaceLight from="0 0" to="12 4" color="#404040" shade="#202020" sun="1 0"/>
    <o><LightArea color="#808080" points="0 0, 2 0, 2 4, 0 4"/></o>
    <o pos="4 2"><Lamp strength="0.5" radius="3"/></o>
    <o name="wall"><ShapeRenderer points="5 0, 5.5 0, 5.5 4, 5 4" cutsLight="yes"/></o>
    <o name="roof"><ShapeRenderer points="9 1, 10 1, 10 3, 9 3" shade="1" layer="2"/></o>)";

TEST_F(LightTest, LampsShineAsFarAsWallsAndWhatIsHighThrowsShade)
{
    // Greys as fractions: #404040 is 64/255, about 0.25, and a lamp of 0.5 on top makes 0.75. The
    // shade #202020 is about 0.125.
    const struct {
        glm::vec2 place;
        float light; // 1 is white
        const char* what;
    } cases[] = {
        {{8, 2}, 0.25f, "the colour of the place"},  {{0.5f, 2}, 0.5f, "that of an area"},
        {{4, 2}, 0.75f, "a lamp is added to it"},    {{5.06f, 2}, 0.59f, "and shines a little into a wall"},
        {{5.4f, 2}, 0.25f, "but not through it"},    {{6, 2}, 0.25f, "or behind it"},
        {{10.5f, 2}, 0.125f, "the shade of a roof"}, {{9.5f, 2}, 0.25f, "which lies in none itself"},
    };
    const auto file = Bake(PLACE);
    ASSERT_TRUE(file);
    Pixels light = ReadPng(*file);
    ASSERT_EQ(light.size, glm::ivec2(300, 100));
    for (const auto& one : cases) {
        // 12 by 4 units at 25 pixels each give 300 by 100. Rows count from the top while y goes
        // up, so y = 2 is row 99 - 50 = 49.
        const uint32_t pixel = light.Row(99 - int(one.place.y * 25))[int(one.place.x * 25)];
        // All colours are grey, so one channel is enough. A full byte stands for BRIGHTEST, not
        // for 1.
        EXPECT_NEAR(float(pixel & 0xFF) / 255 * Batch::BRIGHTEST, one.light, 0.02f) << one.what;
    }
}

TEST_F(LightTest, IsMadeAgainOnlyWhenSomethingOfItChanged)
{
    const auto first = Bake(PLACE);
    // The path itself tells whether the light is the same: a bench leaves it as it was, a lamp
    // gives another.
    EXPECT_EQ(Bake(fmt::format("{}<o name='bench'><SpriteRenderer/></o>", PLACE)), first);
    EXPECT_NE(Bake(fmt::format("{}<o><Lamp/></o>", PLACE)), first);
    EXPECT_FALSE(Bake("<o name='bench'><SpriteRenderer/></o>")) << "an icon has no light";
}

TEST_F(LightTest, FallsOnAllButWhatLivesAndWhatShines)
{
    const Bundle bundle(ArchiveEntries{{"Texture/dark", "1 1"}});
    // The last 0 leaves a driver alone that is already set outside.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Device::Open("test", {60, 10});
    Screen::SetSize(Device::Size());
    // Five squares ten units wide, each probed at its middle. The light picture is black, so what
    // stays at #808080 is held up by "least".
    Make(R"(<template name="place"><o pos="30 5"><Camera size="5"/></o>
        <o><PlaceLight picture="dark" to="60 10" least="#808080"/></o>
        <o><ShapeRenderer points="0 0, 10 0, 10 10, 0 10"/></o>
        <o><ShapeRenderer points="10 0, 20 0, 20 10, 10 10" layer="1"/></o>
        <o><ShapeRenderer points="20 0, 30 0, 30 10, 20 10" layer="3" color="#EEEEEE"/></o>
        <o><ShapeRenderer points="30 0, 40 0, 40 10, 30 10" light="itself" color="#DDDDDD"/></o>
        <o><ShapeRenderer points="40 0, 50 0, 50 10, 40 10" light="seen"/></o></template>)");
    Frames();
    EXPECT_EQ(PixelAt({5, 5}), "000000") << "the ground";
    EXPECT_EQ(PixelAt({15, 5}), "808080") << "a person";
    EXPECT_EQ(PixelAt({25, 5}), "EEEEEE") << "fog";
    EXPECT_EQ(PixelAt({35, 5}), "DDDDDD") << "a spark";
    EXPECT_EQ(PixelAt({45, 5}), "808080") << "a chest";
    Device::Close();
    Screen::SetSize({1334, 750});
}

} // namespace
