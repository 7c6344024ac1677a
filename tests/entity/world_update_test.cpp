#include "entity/world_update.h"

#include "support/memory_save.h"

#include <gtest/gtest.h>

namespace {

constexpr int FOREMAN = 230100, FIND = 239900, DEAD = 2, ALIVE = 0;

// What lies in the warehouse after a save of the first version was brought up to date: like "239900".
std::string Warehouse(int foreman, int stateOfFind, int has)
{
    MemorySave save;
    sDBGameWorld world;
    sDBSceneObj& find = world.list_DBSceneObj.emplace_back();
    find.nConfigID = FIND;
    find.PropTable["SceneObjField_StateID"] = stateOfFind;
    sDBMonster& monster = world.list_DBMonster.emplace_back();
    monster.nConfigID = FOREMAN;
    monster.PropTable["MonsterField_AliveState"] = foreman;
    sDBMateriel& item = world.list_DBMateriel.emplace_back();
    item.nConfigID = FIND;
    item.PropTable["MaterielField_Num"] = has;
    world.pDBDirector.emplace();

    for (int i = 0; i < 2; ++i) {
        UpdateVersion(world, save);
        world.nVerson = sDBGameWorld::VERSON_CUR;
    }
    std::string ids;
    for (const auto& container : world.pDBDirector->listDB_Container) {
        for (const int id : container.listMaterielDBID)
            ids += fmt::format("{} {}", container.szContainerType,
                               std::ranges::find(world.list_DBMateriel, id, &sDBMateriel::nDBID)->nConfigID);
    }
    return ids;
}

TEST(WorldUpdateTest, WhoHasBeatenTheForemanGetsWhatHeGuarded)
{
    constexpr int SHUT = 11, EMPTY = std::numeric_limits<int32_t>::max();
    EXPECT_EQ(Warehouse(DEAD, SHUT, 0), "Warehouse 239900");
    EXPECT_EQ(Warehouse(ALIVE, SHUT, 0), "");
    EXPECT_EQ(Warehouse(DEAD, EMPTY, 0), "");
    EXPECT_EQ(Warehouse(DEAD, SHUT, 1), "");
}

TEST(WorldUpdateTest, WhoCanBeTalkedToNowStaysAsHeWas)
{
    constexpr int BELLWETHER = 230217;
    MemorySave save;
    sDBGameWorld world;
    sDBMonster& monster = world.list_DBMonster.emplace_back();
    monster.nConfigID = BELLWETHER;
    monster.PropTable["MonsterField_AliveState"] = DEAD;
    world.list_DBMonster.emplace_back().nConfigID = FOREMAN;
    for (int i = 0; i < 2; ++i)
        UpdateVersion(world, save);
    ASSERT_EQ(world.list_DBMonster.size(), 1);
    ASSERT_EQ(world.list_DBNpc.size(), 1);
    EXPECT_EQ(world.list_DBNpc.front().nConfigID, BELLWETHER);
    EXPECT_EQ(world.list_DBNpc.front().PropTable.Get("MonsterField_AliveState"), DEAD);
}

TEST(WorldUpdateTest, TheStairsOfHandleStationComeBack)
{
    constexpr int FLAP = 900005, STAIRS = 900014;
    MemorySave save;
    sDBGameWorld world;
    world.nVerson = sDBGameWorld::VERSON_CUR;
    sDBSceneObj& flap = world.list_DBSceneObj.emplace_back();
    flap.nConfigID = FLAP;
    flap.PropTable["SceneObjField_StateID"] = std::numeric_limits<int32_t>::max();
    UpdateVersion(world, save);
    EXPECT_EQ(flap.PropTable.Get("SceneObjField_StateID"), STAIRS);
}

} // namespace
