#include "ui/map/way_there.h"

#include "data/fields/scene.h"
#include "sceneobj/scene_obj.h"
#include "support/played_test.h"

namespace {

constexpr int VALLEY = 0; // the way to its map, and the ferry
constexpr int HALT = 1, STEEPWOOD = 4, TRIVET = 5, NUMBER_NINE = 23, LIDD = 25, COSY = 26, STUMP = 27, LANDING = 60,
              TRAIN = 68, HANDLE = 90, MART = 203;

struct WayThereTest : PlayedTest {
    static int WayTo(int from, int to)
    {
        const auto* way = FindWayThere(*CGameWorld::Active()->GetScene(from), {to});
        return way ? way->nSceneID : -1;
    }
    static void Open(int gate) { CSceneObj::Find(gate)->ForceGoToEndState(); }
};

TEST_F(WayThereTest, LeadsPlaceByPlaceAndPastWhatIsShut)
{
    constexpr int BEECH = 40015, BEFORE_IT = 40020, LANE = 259500;
    EXPECT_EQ(WayTo(HALT, LANDING), STEEPWOOD);
    EXPECT_EQ(WayTo(STEEPWOOD, LIDD), LIDD);
    CSceneObj::Find(BEFORE_IT)->Trigger();
    CGameWorld::Active()->GetScene(LIDD)->SetPropNum(CPropValue::Original, SceneField_IsReached, 1);
    EXPECT_EQ(WayTo(STEEPWOOD, LIDD), TRIVET)
        << "one has seen what lies across the road, and needn't go home for the map";
    Open(BEECH);
    EXPECT_EQ(WayTo(STEEPWOOD, LIDD), LIDD);
    EXPECT_NE(WayTo(LIDD, HANDLE), HANDLE) << "the lane is walled up";
    EXPECT_EQ(WayTo(LANDING, MART), VALLEY) << "by ferry";
    EXPECT_EQ(WayTo(LANDING, LIDD), STEEPWOOD) << "on foot";
    EXPECT_EQ(WayTo(NUMBER_NINE, HANDLE), LIDD);
    Open(LANE);
    EXPECT_EQ(WayTo(LIDD, HANDLE), HANDLE);
}

// Whoever has been to a place gets there by the map.
TEST_F(WayThereTest, LeadsFromHomeByTheMapOfTheValley)
{
    constexpr int WASHING = 277801;
    CGameWorld::Active()->GetScene(COSY)->SetPropNum(CPropValue::Original, SceneField_IsReached, 1);
    EXPECT_EQ(WayTo(HALT, COSY), VALLEY);
    EXPECT_EQ(WayTo(HALT, STUMP), VALLEY);
    EXPECT_EQ(WayTo(HALT, STEEPWOOD), STEEPWOOD) << "it begins beside the house";
    EXPECT_EQ(WayTo(COSY, TRAIN), -1) << "both ways into its tunnel are still shut";
    Open(WASHING);
    EXPECT_EQ(WayTo(COSY, TRAIN), STUMP);
}

} // namespace
