/*
 * Checks what the world's renderers put into a batch: particles, flipbooks, filled shapes, roads
 * and strewn pictures. The tests build an object from a template, let frames pass where time
 * matters, draw into a local Batch and measure its vertices. A picture is four vertices in a row,
 * so the middle between the first and the third is its middle. Expected numbers follow from the
 * sprites of the fixture's bundle, whose widths are 1, 2 and 3 units.
 */
#include "engine/asset/assets.h"
#include "engine/draw/batch.h"
#include "engine/draw/outline.h"
#include "engine/draw/particles.h"
#include "engine/draw/renderer.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/tween/flipbook.h"
#include "support/world_test.h"

#include <glm/geometric.hpp>

namespace {

using namespace engine;

class SpriteTest : public WorldTest {
protected:
    // What the only renderer of an object draws, a pixel being a unit.
    std::vector<Batch::Vertex> Drawn(std::string_view renderer)
    {
        Object& object = Make(fmt::format("<template name='t'><o>{}</o></template>", renderer));
        Batch batch;
        object.Get<Renderer>()->Draw(batch, {});
        // Copied out, since the batch ends with this call.
        return {batch.Vertices().begin(), batch.Vertices().end()};
    }

    // Pictures 1, 2 and 3 units wide.
    Bundle m_bundle{{{"Texture/t", "1 1"},
                     {"Sprite/one", "t 0 0 1 1 100 100 0 0 0 0 0 0"},
                     {"Sprite/two", "t 0 0 1 1 200 100 0 0 0 0 0 0"},
                     {"Sprite/three", "t 0 0 1 1 300 100 0 0 0 0 0 0"}}};
};

// A middle for each picture that an effect shows, a pixel being a unit.
std::vector<glm::vec2> Places(Object& effect)
{
    Batch batch;
    effect.Get<Particles>()->Draw(batch, {});
    std::vector<glm::vec2> places;
    const auto vertices = batch.Vertices();
    for (size_t i = 0; i < vertices.size(); i += 4)
        places.push_back((vertices[i].position + vertices[i + 2].position) / 2.0f);
    return places;
}

TEST_F(SpriteTest, ParticlesFlyFromWhereTheirObjectWasPutAndEndIt)
{
    Object& hit = Make(R"(<template name="hit"><o><Particles>
        <emitter sprites="one" burst="1" life="0.5 0.5" speed="2 2"/>
        <emitter sprites="one" rate="10" seconds="0.3" life="0.1 0.1"/></Particles>
       <o><Particles><emitter sprites="two" delay="0.5" burst="1" life="0.3 0.3"/></Particles></o></o></template>)");
    const Ref<Object> isThere(hit);
    hit.SetPosition({5, 3});
    hit.SetRotation(90);
    // The burst leaves during this step, at 5, 3. Moving the object afterwards must not drag along
    // what already flies.
    Frames();
    hit.SetPosition({0, 0});
    Seconds(0.25f);
    const std::vector<glm::vec2> places = Places(hit);
    ASSERT_EQ(places.size(), 2u);
    // Turned by 90 degrees, the middle of a unit picture lies at -0.5, 0.5 from its corner. In
    // 0.25 seconds at speed 2 it also flies 0.5 along the object's turned x axis, which is up.
    EXPECT_NEAR(places[0].x, 5 - 0.5f, 1e-3f) << "its pivot is a corner";
    EXPECT_NEAR(places[0].y, 3 + 0.5f + 0.5f, 0.05f);
    EXPECT_LT(glm::length(places[1]), 1) << "this one began later";
    Seconds(0.45f);
    // The burst ended at 0.5 seconds and the second emitter's last picture at about 0.4. The child
    // starts at 0.5 and lives 0.3, so at 0.7 it still keeps the whole object, and at 0.9 nothing
    // does.
    EXPECT_EQ(Places(hit).size(), 0u);
    EXPECT_TRUE(isThere) << "one below it isn't over";
    Seconds(0.2f);
    EXPECT_FALSE(isThere);
}

TEST_F(SpriteTest, AFireBurnsAlreadyAndGoesOn)
{
    Object& fire = Make(R"(<template name="fire"><o><Particles already="9">
        <emitter sprites="one, two" rate="20" life="1 1"/></Particles></o></template>)");
    for (const float seconds : {0.1f, 5.0f}) {
        Seconds(seconds);
        // A rate of 20 with a life of one second keeps about 20 alive. Without the head start
        // there would be about 2 after the first 0.1 seconds.
        EXPECT_NEAR(double(Places(fire).size()), 20, 1);
    }
}

TEST_F(SpriteTest, PicturesOfAFlipbookTakeTurns)
{
    Object& lamp = Make(R"(<template name="lamp"><o><SpriteRenderer/>
        <Flipbook sprites="one, two, , three" seconds="0.1"/></o></template>)");
    std::string shown;
    for (int i = 0; i < 8; ++i) {
        // Six frames are one picture's 0.1 seconds. Looking after three of them reads the middle
        // of its turn, away from the moment of change.
        Frames(3);
        const Sprite* sprite = lamp.Get<SpriteRenderer>()->GetSprite();
        // The width names the picture; the empty entry in the list takes its turn too, as a gap
        // with no sprite.
        shown += sprite ? fmt::format("{:.0f}", sprite->Size().x / 100) : "-";
        Frames(3);
    }
    EXPECT_EQ(shown, "12-312-3");
}

TEST(Outline, TrianglesCoverItWhicheverWayItRuns)
{
    const std::pair<Points, float> cases[] = {
        {{{0, 0}, {4, 0}, {4, 3}, {0, 3}}, 12},
        {{{0, 0}, {0, 3}, {4, 3}, {4, 0}}, 12},
        {{{0, 0}, {4, 0}, {4, 1}, {1, 1}, {1, 3}, {0, 3}}, 6},                          // an L
        {{{0, 0}, {2, 0}, {4, 0}, {4, 4}, {3, 4}, {3, 1}, {1, 1}, {1, 4}, {0, 4}}, 10}, // a U, with a point on a side
    };
    for (const auto& [outline, expected] : cases) {
        const std::vector<int> corners = Triangles(outline);
        float area = 0;
        for (size_t i = 0; i < corners.size(); i += 3) {
            const glm::vec2 a = outline[size_t(corners[i])];
            const glm::vec2 b = outline[size_t(corners[i + 1])] - a, c = outline[size_t(corners[i + 2])] - a;
            // Half the cross product of two sides is a triangle's area, taken without its sign so
            // that its direction doesn't matter. The L adds up to 4 + 2 = 6, the U to 16 - 6 = 10.
            area += std::abs(b.x * c.y - b.y * c.x) / 2;
        }
        EXPECT_FLOAT_EQ(area, expected);
    }
}

TEST_F(SpriteTest, AShapeRepeatsItsPictureBelowItOrAlongIt)
{
    const auto area = Drawn("<ShapeRenderer sprite='two' points='0 0, 6 0, 6 3, 0 3'/>");
    ASSERT_EQ(area.size(), 4u);
    // The picture is 2 wide and 1 high, so an area of 6 by 3 holds it three times each way.
    EXPECT_EQ(area[2].uv, glm::vec2(3, 3));

    const auto road = Drawn("<ShapeRenderer sprite='two' points='1 1, 1 5, 5 5' width='2' along='yes'/>");
    // Two vertices for each point of the way, first the right side and then the left, each half
    // the width away.
    ASSERT_EQ(road.size(), 6u);
    EXPECT_EQ(road[0].position, glm::vec2(2, 1));
    EXPECT_EQ(road[1].position, glm::vec2(0, 1));
    EXPECT_EQ(road[3].position, glm::vec2(0, 6)) << "the sides meet at a corner";
    // The way is 4 + 4 = 8 long, which is four times the picture's width.
    EXPECT_EQ(road[5].uv, glm::vec2(4, 1));
}

TEST_F(SpriteTest, WhatIsStrewnLiesInsideAndAlwaysInTheSamePlaces)
{
    const char* const grass =
        "<ScatterRenderer sprites='one' points='100 100, 140 100, 140 110, 110 110, 110 150, 100 150' count='50'/>";
    const auto first = Drawn(grass), second = Drawn(grass);
    ASSERT_EQ(first.size(), 200u);
    for (size_t i = 0; i < first.size(); i += 4) {
        const glm::vec2 middle = (first[i].position + first[i + 2].position) * 0.5f;
        // The two boxes together are the L; a middle in the empty part of its bounding box would
        // be in neither.
        EXPECT_TRUE(Box({100, 100}, {140, 110}).Contains(middle) || Box({100, 100}, {110, 150}).Contains(middle));
        EXPECT_EQ(first[i].position, second[i].position);
    }
}

TEST_F(SpriteTest, AWoodKeepsItsTreesApartAndItsEdgeClear)
{
    const auto trees = Drawn("<ScatterRenderer sprites='one' points='100 100, 120 100, 120 110, 100 110' apart='2' "
                             "inside='1' turn='0'/>");
    EXPECT_GT(trees.size(), 4u * 30);
    std::vector<glm::vec2> middles;
    for (size_t i = 0; i < trees.size(); i += 4) {
        const glm::vec2 middle = (trees[i].position + trees[i + 2].position) * 0.5f;
        // The outline moved inwards by 1, with 0.01 to spare for rounding.
        EXPECT_TRUE(Box({100.99f, 100.99f}, {119.01f, 109.01f}).Contains(middle));
        for (const glm::vec2 other : middles) {
            EXPECT_GE(glm::distance(middle, other), 1.99f);
            EXPECT_LE(middle.y, other.y + 0.01f) << "the lower ones lie on top";
        }
        middles.push_back(middle);
    }
}

TEST_F(SpriteTest, BandsOfOneShapeGrowFromTheSamePoints)
{
    const auto around = Drawn("<ShapeRenderer points='1 1, 1 3, 4 3, 4 1' grow='0.5'/>");
    EXPECT_EQ(around[0].position, glm::vec2(0.5f, 0.5f));
    EXPECT_EQ(around[2].position, glm::vec2(4.5f, 3.5f));
    const auto way = Drawn("<ShapeRenderer points='0 2, 4 2' width='2' grow='-0.5'/>");
    // Half the width is 1 and shrinks to 0.5, so the side runs at 2 - 0.5. The end stays at x = 0:
    // a way grows across, not along.
    EXPECT_EQ(way[0].position, glm::vec2(0, 1.5f));
}

} // namespace
