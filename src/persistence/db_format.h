#pragma once

#include "data/save_records.h"

#include <span>
#include <tuple>

template <class Row, class Value>
struct sDBColumn {
    std::string_view szName;
    Value Row::*pValue;
};
template <class Row, class Value>
sDBColumn(const char*, Value Row::*) -> sDBColumn<Row, Value>;

// The part of a record that is the record.
template <class Record>
struct Itself {
    Record& operator()(Record& record) const { return record; }
    const Record& operator()(const Record& record) const { return record; }
};

// The file format of a save: every table, its columns, and where in the records their values live. The writer and the
// reader are two passes over it. A pass offers:
//
//   Rows(table, record, part, columns...)        a row for each thing in that part of the record
//   Props(table, records)                        a row a record, a column a saved property
//   RowsOf(table, lists of records, part, ...)   like Rows for many records; the column "DBID" tells whose the row is
//
// A part is a list in the record, a single thing in it, or the record itself.
template <class Pass, class World>
void ForEachTable(Pass&& pass, World& world)
{
    auto& listScene = world.list_DBScene;
    auto& listFurniture = world.list_DBFurniture;
    auto& listSceneObj = world.list_DBSceneObj;
    auto& listMonster = world.list_DBMonster;
    auto& pDirector = world.pDBDirector;
    auto& listCharacter = world.list_DBCharacter;
    auto& listNpc = world.list_DBNpc;

    pass.Rows("DB_Data", world, Itself<sDBGameWorld>(), sDBColumn{"Verson", &sDBGameWorld::nVerson},
              sDBColumn{"UserID", &sDBGameWorld::nUserID});

    pass.Props("MaterielTable_Prop", world.list_DBMateriel);
    pass.Props("SceneTable_Prop", listScene);
    pass.Props("FurnitureTable_Prop", listFurniture);
    pass.Props("SceneObjTable_Prop", listSceneObj);
    pass.Props("MonsterTable_Prop", listMonster);
    pass.Props("DirectorTable_Prop", pDirector);
    pass.Props("CharacterTable_Prop", listCharacter);
    pass.Props("NpcTable_Prop", listNpc);
    pass.Props("EventArea_Prop", world.list_DBEventArea);

    pass.RowsOf("SceneTable_FogGrid", std::tie(listScene), Itself<sDBScene>(),
                sDBColumn{"FogGridData", &sDBScene::arrayFogGrid});
    pass.RowsOf("WorldTable_Container",
                std::tie(listFurniture, listSceneObj, listMonster, pDirector, listCharacter, listNpc),
                &sDBWorld::listDB_Container, sDBColumn{"ContainerType", &sDBWorldNode_Container::szContainerType},
                sDBColumn{"MaterielList", &sDBWorldNode_Container::listMaterielDBID});
    pass.RowsOf("UnitTable_Buff", std::tie(listMonster, listCharacter, listNpc), &sDBUnit::listDB_Buff,
                sDBColumn{"BuffId", &sDBUnitNode_Buff::nID}, sDBColumn{"CurCycle", &sDBUnitNode_Buff::nCurCycle},
                sDBColumn{"AllCycle", &sDBUnitNode_Buff::nAllCycle});
    pass.RowsOf("MonsterTable_Data", std::tie(listMonster, listNpc), Itself<sDBMonster>(),
                sDBColumn{"AliveTriggerData", &sDBMonster::dicAliveTriggerData});
    pass.RowsOf("NpcTable_Data", std::tie(listNpc), Itself<sDBNPC>(),
                sDBColumn{"ExchangeList", &sDBNPC::listExchangeID});
    pass.RowsOf("CharacterTable_Shortcut", std::tie(listCharacter), &sDBCharacter::pShortcut,
                sDBColumn{"Shortcut", &sDBCharacter_Shortcut::arrayShortCut},
                sDBColumn{"Ammo", &sDBCharacter_Shortcut::arrayAmmo},
                sDBColumn{"DefalutWeapon", &sDBCharacter_Shortcut::nDefaultShortCut});

    if (!pDirector)
        return;
    pass.Rows("DirectorTable_GameData", *pDirector, Itself<sDBDirector>(),
              sDBColumn{"Team", &sDBDirector::arrayTeamCharacter},
              sDBColumn{"CharacterList", &sDBDirector::listCharacter},
              sDBColumn{"DropTypeList", &sDBDirector::listDropType},
              sDBColumn{"TaskAcceptList", &sDBDirector::listTaskAccept},
              sDBColumn{"TaskFinishList", &sDBDirector::listTaskFinish},
              sDBColumn{"TaskTriggerData", &sDBDirector::dicTaskTriggerData},
              sDBColumn{"TaskTrackList", &sDBDirector::listTaskTrack},
              sDBColumn{"TalkBoDengList", &sDBDirector::listTalkBoDeng},
              sDBColumn{"PromiseAcceptList", &sDBDirector::listPromiseAccept});
    pass.Rows("DirectorTable_Achieve", *pDirector, &sDBDirector::listAchieve,
              sDBColumn{"ID", &sDBDirectorNode_Achieve::nAchieveID},
              sDBColumn{"Count", &sDBDirectorNode_Achieve::nCount});
}

// A list, something that may be there or not, and a single thing, all as a range.
template <class T>
auto Each(T& one)
{
    if constexpr (requires { one.has_value(); })
        return std::span(one ? &*one : nullptr, one ? 1 : 0);
    else if constexpr (requires { one.data(); })
        return std::span(one);
    else
        return std::span(&one, 1);
}
