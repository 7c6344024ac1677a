#include "entity/world_update.h"

#include "data/bodeng_config.h"
#include "data/table.h"
#include "data/task_config.h"
#include "engine/app/log.h"

namespace {

constexpr int32_t FOREMAN = 230100;
constexpr int32_t HIS_FIND = 239900; // a scene object, and the item that it gives
constexpr int32_t BELLWETHER = 230217;
constexpr int32_t END_STATE = std::numeric_limits<int32_t>::max();
constexpr const char* WAREHOUSE = "Warehouse";

template <class Record>
const Record* Find(const std::vector<Record>& list, int32_t nConfigID)
{
    const auto found = std::ranges::find(list, nConfigID, &Record::nConfigID);
    return found == list.end() ? nullptr : &*found;
}

// Who had beaten the Foreman couldn't get at what he guarded.
void Update_1(sDBGameWorld& db, IWorldSave& save)
{
    const sDBSceneObj* pFind = Find(db.list_DBSceneObj, HIS_FIND);
    const sDBMonster* pForeman = Find(db.list_DBMonster, FOREMAN);
    const bool bHasIt = std::ranges::any_of(db.list_DBMateriel, [](const sDBMateriel& one) {
        return one.nConfigID == HIS_FIND && one.PropTable.Get("MaterielField_Num") > 0;
    });
    if (!pFind || pFind->PropTable.Get("SceneObjField_StateID") == END_STATE || !pForeman ||
        pForeman->PropTable.Get("MonsterField_AliveState") == 0 || bHasIt)
        return;
    sDBMateriel& find = db.list_DBMateriel.emplace_back();
    find.nConfigID = find.PropTable["EntityBaseField_ConfigID"] = HIS_FIND;
    find.nDBID = find.PropTable["EntityBaseField_DBID"] = save.GetDBID();
    find.PropTable["MaterielField_Num"] = 1;
    if (!db.pDBDirector)
        return engine::log::Error("DB更新失败：版本=1");
    auto& listContainer = db.pDBDirector->listDB_Container;
    auto warehouse = std::ranges::find(listContainer, WAREHOUSE, &sDBWorldNode_Container::szContainerType);
    if (warehouse == listContainer.end()) // empty ones aren't saved
        warehouse = listContainer.insert(warehouse, {.szContainerType = WAREHOUSE});
    warehouse->listMaterielDBID.push_back(find.nDBID);
}

// Whom one can talk to now, and couldn't. He stays as he was: not there yet, at his fire, or dead.
void MakeNPC(sDBGameWorld& db, int32_t nConfigID)
{
    const auto found = std::ranges::find(db.list_DBMonster, nConfigID, &sDBMonster::nConfigID);
    if (found == db.list_DBMonster.end())
        return;
    if (!Find(db.list_DBNpc, nConfigID))
        static_cast<sDBMonster&>(db.list_DBNpc.emplace_back()) = *found;
    db.list_DBMonster.erase(found);
}

// The flap to the cellar of Handle Station leads down for ever. Who pressed on while it opened had used it up.
void GiveBackStairs(sDBGameWorld& db)
{
    constexpr int32_t FLAP = 900005, STAIRS = 900014;
    for (sDBSceneObj& thing : db.list_DBSceneObj) {
        if (thing.nConfigID == FLAP && thing.PropTable.Get("SceneObjField_StateID") == END_STATE)
            thing.PropTable["SceneObjField_StateID"] = STAIRS;
    }
}

bool Has(const std::vector<int32_t>& list, int32_t nID)
{
    return std::ranges::find(list, nID) != list.end();
}

// Who went on to the wire has told Pell of the valve already.
void EndTelling(sDBDirector& director)
{
    constexpr int32_t TELL_PELL = 1028, THE_WIRE = 1007;
    if (!Has(director.listTaskAccept, THE_WIRE) && !Has(director.listTaskFinish, THE_WIRE))
        return;
    std::erase(director.listTaskAccept, TELL_PELL);
    if (!Has(director.listTaskFinish, TELL_PELL))
        director.listTaskFinish.push_back(TELL_PELL);
}

// Topics that Pell no longer has would hide the others, and tasks that are gone would count.
void DropUnknown(sDBDirector& director)
{
    const auto drop = [](std::vector<int32_t>& list, const CConfigLoaderBase& table) {
        if (table.IsRead()) // else nobody knows
            std::erase_if(list, [&](int32_t nID) { return !table.HasKey(nID); });
    };
    drop(director.listTalkBoDeng, Table<CBoDengConfigLoader>());
    drop(director.listTaskAccept, Table<CTaskConfigLoader>());
    drop(director.listTaskFinish, Table<CTaskConfigLoader>());
}

} // namespace

void UpdateVersion(sDBGameWorld& db, IWorldSave& save)
{
    // No versions of their own: saves of the current one need them, too.
    GiveBackStairs(db);
    if (db.pDBDirector) {
        EndTelling(*db.pDBDirector);
        DropUnknown(*db.pDBDirector);
    }
    MakeNPC(db, BELLWETHER);
    if (db.nVerson < 1)
        Update_1(db, save);
}
