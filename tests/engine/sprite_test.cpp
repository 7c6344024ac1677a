#include "engine/asset/assets.h"
#include "engine/draw/flipbook.h"
#include "support/world_test.h"

#include <png.h>

namespace {

using namespace engine;

std::string OnePixel()
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = image.height = 1;
    image.format = PNG_FORMAT_RGBA;
    const uint32_t white = 0xFFFFFFFF;
    std::string png(1000, '\0');
    png_alloc_size_t size = png.size();
    EXPECT_TRUE(png_image_write_to_memory(&image, png.data(), &size, 0, &white, 0, nullptr));
    png.resize(size);
    return png;
}

class SpriteTest : public WorldTest {
protected:
    // Pictures 1, 2 and 3 units wide.
    Bundle m_bundle{{{"Texture/t", OnePixel()},
                     {"Sprite/one", "t 0 0 1 1 100 100 0 0 0 0 0 0"},
                     {"Sprite/two", "t 0 0 1 1 200 100 0 0 0 0 0 0"},
                     {"Sprite/three", "t 0 0 1 1 300 100 0 0 0 0 0 0"}}};
};

TEST_F(SpriteTest, PicturesOfAFlipbookTakeTurns)
{
    Object& lamp = Make(R"(<template name="lamp"><o><SpriteRenderer/>
        <Flipbook sprites="one, two, , three" seconds="0.1"/></o></template>)");
    std::string shown;
    for (int i = 0; i < 8; ++i) {
        Frames(3);
        const Sprite* sprite = lamp.Get<SpriteRenderer>()->GetSprite();
        shown += sprite ? fmt::format("{:.0f}", sprite->Size().x / 100) : "-";
        Frames(3);
    }
    EXPECT_EQ(shown, "12-312-3");
}

} // namespace
