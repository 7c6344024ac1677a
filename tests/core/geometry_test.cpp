#include "core/space/catmul.h"
#include "core/space/geometry.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

namespace {

TEST(Geometry, CirclesMeetShapes)
{
    EXPECT_TRUE(CMathUtil::Circle_Line_Collision({1, 1}, 1, {0, 0}, {5, 0}));
    EXPECT_TRUE(CMathUtil::Circle_Line_Collision({-1, 0}, 1, {0, 0}, {3, 3}));
    EXPECT_FALSE(CMathUtil::Circle_Line_Collision({-1, 0}, 0.9f, {0, 0}, {3, 3}));
    EXPECT_FALSE(CMathUtil::Circle_Line_Collision({0, 0}, 1, {0, 0}, {0, 0}));
    EXPECT_TRUE(CMathUtil::Circle_Circle_Collision({0, 0}, 1, {3, 0}, 2));

    const auto rectangle = [](glm::vec2 center) { // 4 wide, 2 high, around (1, 1)
        return CMathUtil::Circle_Rectangle_Collision(center, 1, {1, 1}, {1, 2}, {3, 1});
    };
    EXPECT_TRUE(rectangle({4, 1}));
    EXPECT_TRUE(rectangle({3.6f, 2.6f}));
    EXPECT_FALSE(rectangle({3.8f, 2.8f}));

    const auto sector = [](glm::vec2 center, float angle) { // looks along x, 2 far
        return CMathUtil::Circle_Sector_Collision(center, 0.5f, {0, 0}, {2, 0}, angle);
    };
    EXPECT_TRUE(sector({2.4f, 0}, 90));
    EXPECT_FALSE(sector({2.6f, 0}, 90));
    EXPECT_TRUE(sector({0.9f, 1.5f}, 90));
    EXPECT_FALSE(sector({0, 1.5f}, 90));
    EXPECT_TRUE(sector({-0.4f, 1}, 180));
    EXPECT_FALSE(sector({1, 0}, 181));
    EXPECT_FALSE(sector({1, 0}, 0));
}

TEST(Geometry, PolygonsAreCutIntoTriangles)
{
    const std::vector<glm::vec2> outline = {{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}}; // one corner points inwards
    for (const auto& points : {outline, std::vector<glm::vec2>(outline.rbegin(), outline.rend())}) {
        const auto triangles = CTrianglesUtil::Points(points);
        ASSERT_EQ(triangles.size(), 9u);
        float area = 0;
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const glm::vec2 corners[] = {points[size_t(triangles[i])], points[size_t(triangles[i + 1])],
                                         points[size_t(triangles[i + 2])]};
            area += std::abs(CTrianglesUtil::Area(corners));
        }
        EXPECT_FLOAT_EQ(area, std::abs(CTrianglesUtil::Area(points)));
    }
    EXPECT_TRUE(CTrianglesUtil::Points(std::vector<glm::vec2>{{0, 0}, {1, 1}, {2, 2}}).empty());
}

TEST(Geometry, AnglesRunCounterClockwiseAndTurnsClockwise)
{
    EXPECT_FLOAT_EQ(CVectorUtil::Angle_360({1, 0}, {0, 2}), 90);
    EXPECT_FLOAT_EQ(CVectorUtil::Angle_360({0, 1}, {1, 0}), 270);
    EXPECT_FLOAT_EQ(CVectorUtil::Angle_360({1, 1}, {1, 1}), 360);
    EXPECT_FLOAT_EQ(CVectorUtil::Angle_180({0, 1}, {1, 0}), -90);
    EXPECT_FLOAT_EQ(CVectorUtil::Angle_180({1, 0}, {-1, 0}), -180);
    EXPECT_NEAR(glm::distance(CVectorUtil::RotationMatrix({0, 1}, 90), {1, 0}), 0, 1e-6f);
}

TEST(Catmul, WalksItsWayPoints)
{
    CCatmul path;
    glm::vec2 pos, dir;
    EXPECT_FALSE(path.InitWayPoint(std::vector<glm::vec2>{{1, 1}}));
    EXPECT_FALSE(path.GetInterpByPrecent(0.5f, pos, dir));

    EXPECT_TRUE(path.InitWayPoint(std::vector<glm::vec2>{{0, 0}, {10, 0}}));
    EXPECT_TRUE(path.GetInterpByDistance(path.GetDistance() / 2, pos, dir));
    EXPECT_NEAR(glm::distance(pos, {5, 0}), 0, 1e-5f);
    EXPECT_NEAR(glm::distance(dir, {1, 0}), 0, 1e-5f);
    EXPECT_TRUE(path.GetInterpByPrecent(1.7f, pos, dir));
    EXPECT_NEAR(glm::distance(pos, {10, 0}), 0, 1e-5f);

    EXPECT_TRUE(path.InitWayPoint(std::vector<glm::vec2>{{0, 0}, {10, 0}, {10, 10}, {0, 0}}));
    glm::vec2 again;
    path.GetInterpByPrecent(0.25f, pos, dir);
    path.GetInterpByPrecent(1.25f, again, dir);
    EXPECT_NEAR(glm::distance(pos, again), 0, 1e-4f);
}

} // namespace
