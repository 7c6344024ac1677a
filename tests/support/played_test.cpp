#include "support/played_test.h"

#include "data/monster_config.h"
#include "data/scene_config.h"
#include "entity/scene.h"
#include "support/tables.h"

static void AddRowsOfTheField(int nField, int nHushed, int nBoar)
{
    sSceneConfig field;
    field.nID = nField;
    field.szTemplate = "arena_field";
    field.fSceneWidth = 78;
    field.fSceneHeight = 56;
    sSceneConfig& added = AddRow<CSceneConfigLoader>(field);
    added.pTree.Data = &added;

    AddRow<CMonsterConfigLoader>({.nID = nHushed,
                                  .nType = 1,
                                  .szStringName = "Hushed",
                                  .nHP = 60,
                                  .nWalkSpeed = 70,
                                  .nRunSpeed = 215,
                                  .nAttackValue_1 = 12,
                                  .nAttackType_1 = 5,
                                  .nReduceEndurance_1 = 1,
                                  .eStrength_1 = eFightStrength::Slight,
                                  .nAttackValue_2 = 20,
                                  .nAttackType_2 = 5,
                                  .nReduceEndurance_2 = 1,
                                  .eStrength_2 = eFightStrength::Normal,
                                  .nBelongScene = nField,
                                  .listDropRandom = {1301},
                                  .nCamp = 2,
                                  .nBelongGroup = 4011,
                                  .listAliveTrigger = {1},
                                  .listOberserGroup = {4011}});
    AddRow<CMonsterConfigLoader>({.nID = nBoar,
                                  .nType = 2,
                                  .szStringName = "Boar",
                                  .nHP = 95,
                                  .nWalkSpeed = 85,
                                  .nRunSpeed = 290,
                                  .nAttackValue_1 = 18,
                                  .nAttackType_1 = 1,
                                  .nReduceEndurance_1 = 1,
                                  .eStrength_1 = eFightStrength::Normal,
                                  .nAttackValue_2 = 30,
                                  .nAttackType_2 = 1,
                                  .nReduceEndurance_2 = 2,
                                  .eStrength_2 = eFightStrength::Heavy,
                                  .nBelongScene = nField,
                                  .listDropRandom = {1302},
                                  .nCamp = 3,
                                  .nBelongGroup = 402,
                                  .listAliveTrigger = {3},
                                  .listOberserGroup = {402}});
}

void PlayedTest::GoToField()
{
    if (!Table<CSceneConfigLoader>().HasKey(FIELD))
        AddRowsOfTheField(FIELD, HUSHED, BOAR);
    CGameWorld& world = *CGameWorld::Active();
    if (!world.GetScene(FIELD)) {
        sEntitySceneBuild build(FIELD);
        build.pGameWorld = &world;
        CScene::create(build);
    }
    ASSERT_TRUE(world.GoToScene(FIELD, 0));
}
