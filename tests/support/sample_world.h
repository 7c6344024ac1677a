/*
 * Fills a world record with numbers from a seeded generator, so that the same arguments give the
 * same world again. The helpers build on each other as the record types do: Base, World, Unit,
 * Monster. They share one running nDBID, whose remainders decide how long the lists are, so that
 * empty ones occur as well as filled ones. Moving a call changes the values of all that come after
 * it.
 */
#pragma once

#include "data/save_records.h"

#include <memory>
#include <random>

// A world with so many records of every kind (but one director), each with values of its own in every place that a save
// remembers.
inline std::unique_ptr<sDBGameWorld> SampleWorld(int nEach, uint32_t nSeed = 1)
{
    auto pWorld = std::make_unique<sDBGameWorld>();
    pWorld->nVerson = sDBGameWorld::VERSON_CUR;
    std::mt19937 random(nSeed);
    int32_t nDBID = 0;
    // The upper half of the generator's range becomes negative, so both signs occur.
    const auto Number = [&] { return int32_t(random()); };
    const auto Numbers = [&](size_t nCount) {
        std::vector<int32_t> list(nCount);
        std::generate(list.begin(), list.end(), Number);
        return list;
    };
    const auto Base = [&](sDBEntityBase& record) {
        for (auto& [szName, nValue] : record.PropTable)
            nValue = Number();
        // Written over the random value, so numbers are unique across all kinds. The fields and
        // the property table agree afterwards.
        record.nDBID = record.PropTable["EntityBaseField_DBID"] = ++nDBID;
        record.nConfigID = record.PropTable["EntityBaseField_ConfigID"];
    };
    const auto World = [&](sDBWorld& record) {
        Base(record);
        // Number 5 gets two containers, Equipment and then Bag, with one value each, as 5 % 4 is
        // 1. Number 6 gets none.
        for (int i = nDBID % 3; i > 0; --i)
            record.listDB_Container.push_back({nDBID, i == 1 ? "Bag" : "Equipment", Numbers(nDBID % 4)});
    };
    const auto Unit = [&](sDBUnit& record) {
        World(record);
        for (int i = nDBID % 3; i > 0; --i)
            record.listDB_Buff.push_back({nDBID, Number(), Number(), Number()});
    };
    const auto Monster = [&](sDBMonster& record) {
        Unit(record);
        // Odd numbers only; the others keep the table empty.
        if (nDBID % 2)
            record.dicAliveTriggerData = {{nDBID, Number()}, {-nDBID, -1}};
    };
    for (int i = 0; i < nEach; ++i) {
        Base(pWorld->list_DBMateriel.emplace_back());
        sDBScene& scene = pWorld->list_DBScene.emplace_back();
        Base(scene);
        // Scenes 1, 17, 33 and so on have fog, so with nEach at 1 there is none.
        if (i % 16 == 1)
            scene.arrayFogGrid.assign(5000, uint8_t(i));
        World(pWorld->list_DBFurniture.emplace_back());
        World(pWorld->list_DBSceneObj.emplace_back());
        Monster(pWorld->list_DBMonster.emplace_back());
        sDBNPC& npc = pWorld->list_DBNpc.emplace_back();
        Monster(npc);
        npc.listExchangeID = Numbers(nDBID % 3);
        sDBCharacter& character = pWorld->list_DBCharacter.emplace_back();
        Unit(character);
        character.pShortcut = {nDBID, Number(), {Number(), 0, Number()}, {0, Number(), 0}};
        Base(pWorld->list_DBEventArea.emplace_back());
    }
    // Made last: each round above uses eight numbers, so with nEach at 1 the director is number 9.
    sDBDirector& director = pWorld->pDBDirector.emplace();
    Unit(director);
    // Unit may have added some: with nEach at 2 he is number 17, and 17 % 3 is 2.
    director.listDB_Buff.clear(); // he has none
    director.listCharacter = Numbers(3);
    director.arrayTeamCharacter = {Number(), 0, 0};
    director.listDropType = Numbers(5);
    director.listTalkBoDeng = Numbers(1);
    director.listTaskAccept = Numbers(2);
    director.listTaskFinish = Numbers(30);
    director.listTaskTrack = Numbers(1);
    director.dicTaskTriggerData = {{7, 3}, {258, -1}};
    director.listAchieve = {{1, Number()}, {2, Number()}};
    return pWorld;
}
