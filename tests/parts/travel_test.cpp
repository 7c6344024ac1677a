#include "data/fields/director.h"
#include "data/fields/unit.h"
#include "entity/director.h"
#include "parts/map_part.h"
#include "parts/team_part.h"
#include "parts/vehicle_part.h"
#include "support/game_test.h"

namespace {

class TravelTest : public GameTest {
protected:
    TravelTest()
    {
        CClientGlobal::CreateClientGlobal();
        m_director = CDirector::create(sEntityDirectorBuild(0));
    }

    CDirector* m_director;
};

TEST_F(TravelTest, WaysLeadOneWayAndMayBeShut)
{
    const auto& map = *m_director->GetPart<CMapPart>();
    EXPECT_TRUE(map.IsAreaConnect(1, 2));
    EXPECT_TRUE(map.GetCanThrough(1, 2));
    EXPECT_FALSE(map.IsAreaConnect(1, 3));
    EXPECT_FALSE(map.GetCanThrough(1, 3));
    EXPECT_TRUE(map.IsAreaConnect(3, 6));
    EXPECT_FALSE(map.GetCanThrough(3, 6)) << "there, but shut";
}

TEST_F(TravelTest, WhoHasJoinedGoesOutAlive)
{
    auto& team = *m_director->GetPart<CTeamPart>();
    CCharacter& second = *CCharacter::create(sEntityCharacterBuild(2));
    uint64_t who = 7;
    std::string reason = "none yet";
    EXPECT_FALSE(team.IsRecruitCharacterExist(2, who));
    EXPECT_FALSE(team.IsCharacterCanGoOut(who, reason));
    EXPECT_EQ(reason, "");
    team.AddRecruitCharacter(second.GetUID());
    EXPECT_TRUE(team.IsRecruitCharacterExist(2, who));
    EXPECT_TRUE(team.IsCharacterCanGoOut(who, reason));
    second.SetPropNum(CPropValue::Original, UnitField_Hp_Cur, 0);
    EXPECT_FALSE(team.IsCharacterCanGoOut(who, reason));
    EXPECT_NE(reason, "");
}

// A better one gives its own bonuses instead of the old ones, not besides them.
TEST_F(TravelTest, AVehicleGivesRoomAndSpeed)
{
    auto& vehicle = *m_director->GetPart<CVehiclePart>();
    const auto gain = [&](int32_t slot) { return m_director->GetPropNum(CPropValue::Gain, slot); };
    for (const auto& [level, room, speed] : {std::tuple{1, 5, 5}, {3, 20, 60}, {2, 10, 25}}) {
        vehicle.UpgradeToLevel(level);
        EXPECT_EQ(gain(DirectorField_PackSize), room);
        EXPECT_EQ(gain(DirectorField_GoOutSpeed), speed);
    }
    vehicle.UpgradeToLevel(77);
    EXPECT_EQ(vehicle.GetCurLevel(), 2);

    sDBDirector saved;
    m_director->OnExportDataToDB(&saved);
    m_director->Release();
    CDirector& later = *CDirector::create(sEntityDirectorBuild(0));
    later.OnSetDataFromDB(&saved);
    EXPECT_EQ(later.GetPropNum(CPropValue::Gain, DirectorField_PackSize), 10);
}

} // namespace
