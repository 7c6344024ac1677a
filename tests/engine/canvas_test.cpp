#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "support/world_test.h"

namespace {

using namespace engine;

class CanvasTest : public WorldTest {
protected:
    ~CanvasTest() override { Screen::SetSize({1334, 750}); }

    static std::string Names(const std::vector<Object*>& objects)
    {
        std::string names;
        for (const Object* object : objects)
            names += object->Name() + " ";
        return names;
    }
};

TEST_F(CanvasTest, TheRootCoversEveryScreen)
{
    Object& root =
        Make("<template name='root'><o><Canvas/><o name='corner' at='top-right' size='0 0'/></o></template>");
    struct Case {
        glm::vec2 screen;
        float scale;
    };
    const Case cases[] = {
        {{1334, 750}, 1},
        {{960, 540}, 960 / 1334.0f},
        {{2400, 1080}, 1080 / 750.0f},
        {{1391.644f, 750}, 1.02138f},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.screen.x);
        Screen::SetSize(one.screen);
        EXPECT_NEAR(root.Get<Canvas>()->ScaleFactor(), one.scale, 0.0001f);
        const glm::vec2 corner = root.Get<Canvas>()->ToScreen(root.Find("corner")->Position());
        EXPECT_NEAR(corner.x, one.screen.x, 0.01f);
        EXPECT_NEAR(corner.y, one.screen.y, 0.01f);
    }
}

TEST_F(CanvasTest, AWindowFillsWhateverItLiesIn)
{
    Object& root =
        Make("<template name='root'><o><Canvas/><o name='half' at='fill-left' size='600 0'/></o></template>");
    Object& window = Make("<template name='window'><o at='fill'><Canvas/></o></template>");
    EXPECT_EQ(window.GetRect()->Size(), glm::vec2(1334, 750));
    window.SetParent(root.Find("half"));
    EXPECT_EQ(window.GetRect()->Size(), glm::vec2(600, 750));
    EXPECT_EQ(window.Position(), glm::vec2(300, 375));
    window.SetParent(nullptr);
    EXPECT_EQ(window.GetRect()->Size(), glm::vec2(1334, 750));
    EXPECT_EQ(window.Position(), glm::vec2(667, 375));
}

TEST_F(CanvasTest, TheTopmostIsHitFirst)
{
    Object& root = Make(R"(<template name='root'><o><Canvas/>
        <o name='high' at='fill'><Canvas order='70'/><Image/></o>
        <o name='low' at='fill'><Canvas order='-1'/><Image/><o name='child' at='fill'><Canvas/><Image/></o></o>
        <o name='back' at='fill'><Image/><o name='front' at='fill'><Image/></o><o name='deaf' at='fill'><Image hits='no'/></o></o>
        <o name='group' at='fill'><Image/><CanvasGroup hits='no'/><o at='fill'><Image/></o></o>
        <o name='masked' at='fill'><Image/><o name='mask' at='left' size='100 100'><Mask/><o name='long' size='500 50'><Image/></o></o></o>
        <o name='off' at='fill' active='no'><Image/></o><o name='flat' at='fill' scale='0'><Image/></o>
        </o></template>)");
    EXPECT_EQ(Names(HitTest({667, 375})), "high masked front back child low ");
    EXPECT_EQ(Names(HitTest({50, 375})), "high long masked front back child low ");
    EXPECT_EQ(Names(HitTest({120, 375})), "high masked front back child low ");
    EXPECT_EQ(Names(HitTest({667, 751})), "");
    root.Find("low")->Get<Canvas>()->SetOrder(5, 1);
    root.Find("back")->SetSiblingIndex(99);
    root.Find("high")->Destroy();
    EXPECT_EQ(Names(HitTest({667, 375})), "child low front back masked ");

    Make("<template name='over'><o at='fill'><Canvas/><Image/></o></template>");
    root.SetActive(false);
    root.SetActive(true);
    EXPECT_EQ(Names(HitTest({667, 375})), "child low over front back masked ");
}

TEST_F(CanvasTest, OneInTheWorldStandsWhereItsTemplateSaysWithoutASizeToo)
{
    const Object& plate = Make("<template name='plate'><o pos='3 7'><Canvas world='yes'/></o></template>");
    EXPECT_EQ(plate.Position(), glm::vec2(3, 7));
}

TEST_F(CanvasTest, OneInTheWorldIsHitWhereTheTopmostCameraShowsIt)
{
    Make("<template name='eye'><o><Camera size='3.75'/></o></template>");
    Object& sign = Make("<template name='sign'><o pos='-3 0' size='1 1'><Canvas world='yes'/><Image/></o></template>");
    Canvas& canvas = *sign.Get<Canvas>();
    EXPECT_EQ(Names(HitTest({367, 375})), "sign ");
    Object& second = Make("<template name='film'><o pos='-3 0'><Camera order='1'/></o></template>");
    EXPECT_EQ(Names(HitTest({367, 375})), "") << "another camera draws over the first";
    EXPECT_EQ(Names(HitTest({667, 375})), "sign ");
    EXPECT_EQ(canvas.ToScreen(sign.Position()), glm::vec2(667, 375));
    second.Get<Camera>()->SetFar(0);
    EXPECT_EQ(canvas.ToScreen(sign.Position()), glm::vec2(367, 375));

    canvas.SetEnabled(false);
    EXPECT_EQ(Names(HitTest({367, 375})), "");
    canvas.SetEnabled(true);
    Object::Remove(canvas);
    EXPECT_EQ(Names(HitTest({367, 375})), "");
    Frames();
}

} // namespace
