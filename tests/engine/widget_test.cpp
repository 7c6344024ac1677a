#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "support/pixel.h"
#include "support/world_test.h"

namespace {

using namespace engine;

class WidgetTest : public WorldTest {
protected:
    WidgetTest() { Font::SetDefault(m_font.get()); }

    std::unique_ptr<Font> m_font = Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
};

TEST_F(WidgetTest, ATextFitsItsRectangleOnTheNextLine)
{
    Object& tip = Make(R"(<template name="tip"><o active="no" size="200 10"><VerticalGroup padding="10"/><SizeFitter/>
        <o name="text" size="180 10"><Text text="Keep" size="20"/><SizeFitter/></o></o></template>)");
    Text& text = *tip.Find("text")->Get<Text>();
    RebuildLayout(tip);
    const float line = text.PreferredHeight();
    EXPECT_GT(line, 20);
    EXPECT_EQ(tip.GetRect()->Height(), line + 20);

    text.SetText("Keep talking and nobody in the valley freezes");
    EXPECT_GT(text.PreferredWidth(), 180);
    RebuildLayout(tip);
    EXPECT_EQ(tip.GetRect()->Height(), 3 * line + 20);
}

TEST_F(WidgetTest, TextsWithAnIdFollowTheLanguage)
{
    Text::SetTable([](int id) { return fmt::format("yes {}", id); });
    Object& button = Make("<template name='b'><o active='no' size='9 9'><Text id='51'/></o></template>");
    Text& text = *button.Get<Text>();
    EXPECT_EQ(text.GetText(), "yes 51");
    Text::SetTable([](int id) { return fmt::format("ja {}", id); });
    EXPECT_EQ(text.GetText(), "ja 51");
    text.SetText("no");
    Text::SetTable({});
    EXPECT_EQ(text.GetText(), "no");
}

// Pictures read back from an off-screen device.
class PictureTest : public WidgetTest {
protected:
    PictureTest()
    {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        Device::Open("test", {667, 375});
        Screen::SetSize(Device::Size());
    }
    ~PictureTest() override
    {
        Device::Close();
        Screen::SetSize({1334, 750});
    }
};

TEST_F(PictureTest, TheInterfaceLiesOverTheWorldInItsOrder)
{
    auto dot = std::make_unique<Texture>(glm::ivec2(1, 1), Texture::Form::Color);
    dot->SetPixels({255, 255, 255, 255});
    Sprite sprite(*dot, {100, 100});
    Object& world = Make(R"(<template name="world"><o><Camera size="3.75"/></o>
        <o name="near"><SpriteRenderer order="5" color="#00FF00"/></o>
        <o name="far" pos="0.5 0"><SpriteRenderer color="#0000FF"/></o>
        <o name="sign" pos="-3 0" size="1 1"><Canvas world="yes"/><Image color="#FFFF00"/></o></template>)");
    Object::FindRoot("near")->Get<SpriteRenderer>()->SetSprite(sprite);
    Object::FindRoot("far")->Get<SpriteRenderer>()->SetSprite(sprite);
    Object& screen = Make(R"(<template name="screen"><o><Canvas/>
        <o name="half" at="fill-left" size="300 0"><CanvasGroup alpha="0.5"/><Image color="#FF0000"/></o>
        <o name="mask" at="top-right" size="100 100"><Mask/><o at="center" size="400 20"><Image color="#FF00FF"/></o></o>
        <o name="bar" at="bottom-right" size="100 100"><Image type="filled" fill="0.5" from="right"/></o>
        </o></template>)");
    Frames();
    EXPECT_EQ(PixelAt({333, 187}), "00FF00") << "the near sprite";
    EXPECT_EQ(PixelAt({370, 187}), "0000FF") << "the far one sticks out";
    EXPECT_EQ(PixelAt({183, 187}), "FFFF00") << "a canvas in the world";
    EXPECT_EQ(PixelAt({50, 187}), "800000") << "half of red on black";
    EXPECT_EQ(PixelAt({640, 350}), "FF00FF");
    EXPECT_EQ(PixelAt({600, 350}), "000000") << "hidden by the mask";
    EXPECT_EQ(PixelAt({655, 10}), "FFFFFF");
    EXPECT_EQ(PixelAt({625, 10}), "000000") << "the part of the bar that isn't filled";
    EXPECT_EQ(HitTest({183, 187}), std::vector<Object*>{Object::FindRoot("sign")});

    world.Get<Camera>()->SetFar(0);
    Frames();
    EXPECT_EQ(PixelAt({333, 187}), "000000");
    world.Destroy();
    screen.Find("half")->Get<Image>()->SetAlpha(0.5f);
    Frames();
    EXPECT_EQ(PixelAt({50, 187}), "400000") << "no camera, and a quarter of red";
}

class TornPicture : public Renderer {
public:
    void Draw(Batch&, const Matrix&) override { throw std::runtime_error("torn"); }
};
class TornImage : public Graphic {
public:
    void Draw(Batch&, const Matrix&, Color) override { throw std::runtime_error("torn"); }
};

TEST_F(PictureTest, WhatCannotBeDrawnSpoilsNothingElse)
{
    Object& screen = Make(R"(<template name="screen"><o><Camera/></o><o name="screen"><Canvas/><o name="torn"/>
        <o at="bottom-left" size="100 100"><Image color="#FF0000"/></o></o></template>)");
    screen.Add<TornPicture>();
    Object::FindRoot("screen")->Find("torn")->Add<TornImage>();
    Frames(2);
    EXPECT_EQ(PixelAt({9, 9}), "FF0000");
}

TEST_F(PictureTest, LettersOfAHiddenPageAreDrawnAhead)
{
    Object& screen = Make(R"(<template name="screen"><o><Canvas/><o name="page" at="fill" active="no">
        <Text text="水壶谷里的人们一直在说话，因为沉默是一种病。" outline="#000000"/></o></o></template>)");
    Frames();
    EXPECT_LT(m_font->PictureCount(), 30u) << "some in each frame";
    Frames(5);
    const size_t ahead = m_font->PictureCount();
    screen.Find("page")->SetActive(true);
    Frames();
    EXPECT_GT(ahead, 30u);
    EXPECT_EQ(m_font->PictureCount(), ahead);
}

} // namespace
