#include "data/fields/director.h"
#include "data/fields/monster.h"
#include "entity/entity_base.h"
#include "persistence/db_loader.h"
#include "persistence/db_saver.h"
#include "persistence/sqlite_util.h"
#include "support/sample_world.h"

#include <gtest/gtest.h>

namespace {

// Other versions of the game read these names.
TEST(SaveFormat, HasItsTablesAndColumns)
{
    const std::map<const char*, std::vector<const char*>> dicTable = {
        {"DB_Data", {"Verson", "UserID"}},
        {"MaterielTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "MaterielField_Num",
          "MaterielField_StartCreateTime", "MaterielField_Endurance", "MaterielField_CheckEnduranceTime",
          "MaterielField_ShowImportantTips"}},
        {"SceneTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "SceneField_IsReached",
          "SceneField_RefreshSceneTime"}},
        {"SceneTable_FogGrid", {"DBID", "FogGridData"}},
        {"FurnitureTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "WorldField_DeadTime",
          "FurnitureField_BelongScene"}},
        {"WorldTable_Container", {"DBID", "ContainerType", "MaterielList"}},
        {"SceneObjTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "WorldField_DeadTime",
          "SceneObjField_StateID", "SceneObjField_ContainerSize", "SceneObjField_ActivityID"}},
        {"MonsterTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "WorldField_DeadTime",
          "UnitField_Hp_MaxUpper", "UnitField_Hp_Cur", "UnitField_Friendliness", "MonsterField_HP_Percent",
          "MonsterField_AliveState"}},
        {"UnitTable_Buff", {"DBID", "BuffId", "CurCycle", "AllCycle"}},
        {"MonsterTable_Data", {"DBID", "AliveTriggerData"}},
        {"DirectorTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "WorldField_DeadTime",
          "UnitField_Hp_MaxUpper", "UnitField_Hp_Cur", "UnitField_Friendliness", "DirectorField_GameTime",
          "DirectorField_VehicleLevel", "DirectorField_Upper_PackSize", "DirectorField_UseDiamond",
          "DirectorField_SaveCount", "DirectorField_Diffculty"}},
        {"DirectorTable_GameData",
         {"Team", "CharacterList", "DropTypeList", "TaskAcceptList", "TaskFinishList", "TaskTriggerData",
          "TaskTrackList", "TalkBoDengList", "PromiseAcceptList"}},
        {"DirectorTable_Achieve", {"ID", "Count"}},
        {"CharacterTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "WorldField_DeadTime",
          "UnitField_Hp_MaxUpper", "UnitField_Hp_Cur", "UnitField_Friendliness", "CharacterField_Hungry_Cur",
          "CharacterField_Energy_Cur", "CharacterField_IsMain", "CharacterField_Hungry_MaxUpper",
          "CharacterField_Energy_MaxUpper"}},
        {"CharacterTable_Shortcut", {"DBID", "Shortcut", "Ammo", "DefalutWeapon"}},
        {"NpcTable_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "WorldField_DeadTime",
          "UnitField_Hp_MaxUpper", "UnitField_Hp_Cur", "UnitField_Friendliness", "MonsterField_HP_Percent",
          "MonsterField_AliveState"}},
        {"NpcTable_Data", {"DBID", "ExchangeList"}},
        {"EventArea_Prop",
         {"EntityBaseField_ConfigID", "EntityBaseField_DBID", "EntityBaseField_FirstLogin", "EventAreaField_State"}},
    };
    CSqliteUtil db;
    CDBSaver::Save(db, *SampleWorld(3));
    for (const auto& [szTable, listColumn] : dicTable) {
        const auto query = db.GetTableQuery(szTable);
        ASSERT_TRUE(query) << szTable;
        for (int i = 0; i < int(listColumn.size()); ++i)
            EXPECT_EQ(query->FindColumn(listColumn[i]), i) << szTable << " " << listColumn[i];
    }
}

TEST(SaveFormat, WritesNoTableForAKindWithoutRecords)
{
    CSqliteUtil db;
    CDBSaver::Save(db, sDBGameWorld());
    EXPECT_TRUE(db.IsTableExist("DB_Data"));
    for (const char* szTable : {"NpcTable_Prop", "NpcTable_Data", "WorldTable_Container", "DirectorTable_GameData"})
        EXPECT_FALSE(db.IsTableExist(szTable)) << szTable;
    CSqliteUtil again(db.GetBytes());
    EXPECT_FALSE(CDBLoader::Load(again)->pDBDirector);
}

// As the world's units are: a level of properties after another.
using CLevels =
    CSavedLevel<CSavedLevel<CSavedLevel<CEntityBase, eEntityWorldField>, eEntityUnitField>, eEntityMonsterField>;
struct Boar : CLevels {
    Boar() : CLevels(eEntityType::Monster, UnitPart_End) { Create(sEntityBaseBuild(40111)); }
};

TEST(SaveFormat, BringsAnEntityBack)
{
    constexpr int32_t SAVED[] = {EntityBaseField_ConfigID, EntityBaseField_DBID,   EntityBaseField_FirstLogin,
                                 WorldField_DeadTime,      UnitField_Hp_Cur,       UnitField_Friendliness,
                                 MonsterField_HP_Percent,  MonsterField_AliveState};
    Boar boar;
    for (const int32_t nSlot : SAVED)
        boar.SetPropNum(CPropValue::Original, nSlot, 1000 + nSlot);
    sDBGameWorld world;
    EXPECT_TRUE(boar.OnExportDataToDB(&world.list_DBMonster.emplace_back()));
    CSqliteUtil db;
    CDBSaver::Save(db, world);

    CSqliteUtil again(db.GetBytes());
    const auto pWorld = CDBLoader::Load(again);
    ASSERT_EQ(pWorld->list_DBMonster.size(), 1u);
    EXPECT_EQ(pWorld->list_DBMonster[0].nConfigID, 1000 + EntityBaseField_ConfigID);
    EXPECT_EQ(pWorld->list_DBMonster[0].nDBID, 1000 + EntityBaseField_DBID);
    Boar other;
    EXPECT_TRUE(other.OnSetDataFromDB(&pWorld->list_DBMonster[0]));
    for (const int32_t nSlot : SAVED)
        EXPECT_EQ(other.GetPropNum(CPropValue::Original, nSlot), 1000 + nSlot);
}

// Of other versions.
TEST(SaveFormat, TakesWhatItKnows)
{
    CSqliteUtil db;
    db.Execute(R"(
        CREATE TABLE DB_Data (UserID BIGINT);
        CREATE TABLE MonsterTable_Prop (Unknown TEXT, UnitField_Hp_Cur INTEGER, EntityBaseField_DBID INTEGER);
        INSERT INTO MonsterTable_Prop VALUES ('?', 30, 5), ('?', 40, 6);
        CREATE TABLE MonsterTable_Data (DBID INTEGER, AliveTriggerData BLOB);
        INSERT INTO MonsterTable_Data VALUES (5, x'0700000003000000'), (6, x'070000000300'), (99, x'0700000003000000');
        CREATE TABLE WorldTable_Container (DBID INTEGER, ContainerType TEXT, MaterielList BLOB);
        INSERT INTO WorldTable_Container VALUES (6, 'Bag', x'0100000002010000'), (6, 'Equipment', NULL);
        CREATE TABLE DirectorTable_Prop (DirectorField_GameTime INTEGER);
        INSERT INTO DirectorTable_Prop VALUES (60);
        CREATE TABLE DirectorTable_GameData (Team BLOB);
        INSERT INTO DirectorTable_GameData VALUES (x'FFFFFFFF');
        CREATE VIEW MaterielTable_Prop AS SELECT * FROM MonsterTable_Prop;
    )");
    CSqliteUtil again(db.GetBytes());
    const auto pWorld = CDBLoader::Load(again);
    EXPECT_EQ(pWorld->nVerson, 0);
    EXPECT_TRUE(pWorld->list_DBMateriel.empty());
    ASSERT_EQ(pWorld->list_DBMonster.size(), 2u);
    const sDBMonster& first = pWorld->list_DBMonster[0];
    const sDBMonster& second = pWorld->list_DBMonster[1];
    EXPECT_EQ(first.PropTable.Get("UnitField_Hp_Cur"), 30);
    EXPECT_EQ(first.PropTable.Get("MonsterField_AliveState"), 0);
    EXPECT_EQ(first.dicAliveTriggerData, (std::map<int32_t, int32_t>{{7, 3}}));
    EXPECT_TRUE(second.dicAliveTriggerData.empty());
    EXPECT_EQ(second.listDB_Container,
              (std::vector<sDBWorldNode_Container>{{6, "Bag", {1, 258}}, {6, "Equipment", {}}}));
    EXPECT_EQ(pWorld->pDBDirector->arrayTeamCharacter, (std::array<int32_t, 3>{-1, 0, 0}));
}

TEST(SaveFormat, RunsNothingThatAStrangerWroteAndReadsNoMoreThanAWorld)
{
    const char* cases[] = {
        "PRAGMA writable_schema = ON; INSERT INTO sqlite_master VALUES ('table', 'a', 'a', 3, 'CREATE TABLE a AS "
        "SELECT 1')",
        "CREATE TABLE MaterielTable_Prop (a, EntityBaseField_DBID AS (length(a))); INSERT INTO MaterielTable_Prop "
        "VALUES (1)",
        "CREATE TABLE MaterielTable_Prop (a); INSERT INTO MaterielTable_Prop"
        " WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT 300000) SELECT NULL FROM n",
        "CREATE TABLE MaterielTable_Prop (a); INSERT INTO MaterielTable_Prop VALUES (zeroblob(5000000))",
    };
    for (const char* szCase : cases) {
        CSqliteUtil db;
        CDBSaver::Save(db, sDBGameWorld());
        db.Execute(szCase);
        EXPECT_THROW(
            {
                CSqliteUtil again(db.GetBytes());
                CDBLoader::Load(again);
            },
            std::runtime_error)
            << szCase;
    }
}

} // namespace
