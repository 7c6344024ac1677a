/*
 * Adds a bare scene and two monsters to the game's tables at run time, then builds that scene in
 * the active world and moves there. The rows belong to the tables and the scene to a world, so
 * each is looked up separately and made only where it is lacking. A world has to be active before
 * GoToField is called.
 */
#include "support/field.h"

#include "data/monster_config.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/scene.h"

#include <gtest/gtest.h>

namespace {

// Adds a row to a table of the game. What is there already stays as it is.
//
//   AddRow<CMonsterConfigLoader>({.nID = 9001, .nHP = 60});
template <class Loader, class Record = std::remove_cvref_t<decltype(*std::declval<Loader>().GetConfig(0))>>
Record& AddRow(Record row)
{
    // The using declarations make these members of the loader reachable from here. A pointer
    // formed through Open still has the type of a member of the class that declares it, so it
    // works on a plain Loader, and no Open is ever made.
    struct Open : Loader {
        using Loader::KeepRow;
        using Loader::m_listRow;
    };
    Loader& loader = *CClientGlobal::CreateClientGlobal()->GetGameDataCenter()->Get<Loader>();
    // Read before the row is moved from.
    const int32_t nKey = row.nID;
    Record& added = (loader.*&Open::m_listRow).emplace_back(std::move(row));
    (loader.*&Open::KeepRow)(nKey);
    return added;
}

// The monsters name the scene's number as theirs, so the three rows belong together and are added
// in one go.
void AddRowsOfTheField(int nField, int nHushed, int nBoar)
{
    sSceneConfig field;
    field.nID = nField;
    field.szTemplate = "arena_field";
    field.fSceneWidth = 78;
    field.fSceneHeight = 56;
    sSceneConfig& added = AddRow<CSceneConfigLoader>(field);
    // The tree points at the row itself, so this can be set only once the row is in the table. A
    // pointer to the local `field` would dangle as soon as this function returns.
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
    // The stronger of the two: 95 HP against 60, a run of 290 against 215, and a second blow that
    // is Heavy and reduces endurance by 2 instead of 1.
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

} // namespace

void Field::GoToField()
{
    // The scene's key answers for the monsters too. Without this check a second call would append
    // all three rows again.
    if (!Table<CSceneConfigLoader>().HasKey(FIELD))
        AddRowsOfTheField(FIELD, HUSHED, BOAR);
    CGameWorld& world = *CGameWorld::Active();
    // A new world lacks the scene even when an earlier test has added the rows.
    if (!world.GetScene(FIELD)) {
        sEntitySceneBuild build(FIELD);
        build.pGameWorld = &world;
        CScene::create(build);
    }
    // ASSERT_TRUE leaves only this function, so after a failure the caller still runs on.
    ASSERT_TRUE(world.GoToScene(FIELD, 0));
}
