#include "engine/draw/camera_control.h"
#include "engine/draw/screen.h"
#include "support/world_test.h"

#include <gmock/gmock.h>

namespace {

using namespace engine;

class CameraTest : public WorldTest {
protected:
    CameraTest() { Screen::SetSize({1600, 900}); }
    ~CameraTest() override { Screen::SetSize({1334, 750}); }

    static Object& Someone(glm::vec2 place)
    {
        Object& one = Object::Make("someone");
        one.SetPosition(place);
        return one;
    }
    void ExpectAt(glm::vec2 place, float near = 0.02f)
    {
        EXPECT_NEAR(eye.Position().x, place.x, near);
        EXPECT_NEAR(eye.Position().y, place.y, near);
    }
    // Where the middle of the screen is in the world.
    glm::vec2 Looks() { return camera.ToWorld(Screen::Size() / 2.0f); }

    Object& eye =
        Make(R"(<template name="eye"><o><Camera size="4.25" keepsWidth="yes"/><CameraControl/></o></template>)");
    Camera& camera = *eye.Get<Camera>();
    CameraControl& control = *CameraControl::Get();
};

TEST_F(CameraTest, SeesAsWideOnEveryScreen)
{
    for (const glm::vec2 size : {glm::vec2(1600, 900), {2340, 1080}, {1024, 768}}) {
        Screen::SetSize(size);
        EXPECT_NEAR(size.x / camera.PixelsPerUnit(), 15.1, 0.02);
    }
}

TEST_F(CameraTest, FollowsWhoIsThereAndStaysWhereItIsPutOtherwise)
{
    Object& one = Someone({4, 2});
    control.Follow({.object = one});
    control.Follow({.object = one, .offset = {0, 1}}); // in place of the first
    Seconds(1);
    ExpectAt({4, 3});

    Object& other = Someone({8, 2});
    control.Follow({.object = other, .influence = {1, 0}, .seconds = 0.5f});
    Frames(2);
    ExpectAt({4, 3}, 0.1f);
    Seconds(1.5f);
    ExpectAt({6, 3});

    const Ref<Object> gone(one);
    one.Destroy();
    Seconds(1);
    ExpectAt({8, 3});
    control.StopFollowing();
    eye.SetPosition({-3, 0});
    Seconds(1);
    ExpectAt({-3, 0}, 0);

    control.Follow({.object = gone});
    control.Follow({.object = Someone({90, 0})});
    Frames();
    ExpectAt({90, 0}, 0);
}

TEST_F(CameraTest, SeesNothingBeyondTheBordersWhileItFollows)
{
    control.SetBorders(Box{{0, 0}, {40, 6}}); // lower than the screen
    control.Follow({.object = Someone({1, 1})});
    Seconds(1);
    ExpectAt({15.11f / 2, 3});
}

TEST_F(CameraTest, PassesItsStopsAndFollowsAgain)
{
    control.Follow({.object = Someone({0, 0})});
    Object& gone = Someone({7, 7});
    int ends = 0;
    control.Visit({{.object = gone, .moveSeconds = 1, .holdSeconds = 0.5f}}, {eye, [&] { ends += 100; }});
    control.Visit({{.object = Someone({2, 0}), .moveSeconds = 1, .holdSeconds = 0.5f},
                   {.object = gone, .holdSeconds = 0.5f},
                   {.object = Someone({4, 0}), .moveSeconds = 0.5f}},
                  {eye, [&] { ++ends; }});
    EXPECT_EQ(std::exchange(ends, 0), 100) << "whoever waited for the first way is told that it is over";
    gone.Destroy();
    Seconds(1.2f);
    ExpectAt({2, 0});
    eye.SetActive(false); // nobody loses the end of it
    Seconds(5);
    EXPECT_EQ(CameraControl::Get(), &control);
    eye.SetActive(true);
    Seconds(0.7f);
    ExpectAt({2, 0});
    Seconds(0.55f);
    EXPECT_EQ(ends, 0);
    EXPECT_GT(eye.Position().x, 3.9f);
    Seconds(0.2f);
    EXPECT_EQ(ends, 1);
    Seconds(1);
    ExpectAt({0, 0});
}

TEST_F(CameraTest, LeavesForItsStopsFromWhereItHasJustBeenPut)
{
    control.Visit({{.object = Someone({10, 0}), .moveSeconds = 1}}, {});
    eye.SetPosition({9, 0}); // the player has arrived in another place
    Frames();
    EXPECT_GT(eye.Position().x, 9);
}

TEST_F(CameraTest, ShakesAtOnceAndComesToRest)
{
    eye.SetPosition({1, 1});
    const CameraControl::Shaking heavy{.strength = {0.6f, 0.3f}, .seconds = 0.8f, .vibrato = 2, .smoothness = 0.1f};
    control.Shake(heavy);
    Frames(2);
    EXPECT_GT(Looks().x, 1.4f);
    EXPECT_NEAR(Looks().y, 1, 1e-4f);
    ExpectAt({1, 1}, 0);
    float least = 9;
    for (int i = 0; i < 44; ++i) {
        Frames();
        least = std::min(least, Looks().x);
    }
    EXPECT_NEAR(least, 1 - 0.6f * 0.75f, 0.02f);
    Frames(4);
    EXPECT_NEAR(Looks().x, 1, 1e-5f);

    control.Shake(heavy);
    Frames(2);
    eye.SetActive(false);
    EXPECT_NEAR(Looks().x, 1, 1e-5f);
}

} // namespace
