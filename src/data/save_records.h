#pragma once

#include "data/entity_fields.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One saved world as plain data. Entities and their parts copy themselves into it and read themselves from it; nothing in
// it is shared with the living world, because it is written to the disk by another thread.

enum class eGameDiffculty : int32_t { Null = 0, Easy = 1, Survival = 2 };

// The saved properties of a record by name, in the order in which they were first named. The names are those of the
// properties' enumerations: texts that live as long as the program.
class CDBPropTable {
public:
    // Adds the name with 0 when it is new.
    int32_t& operator[](std::string_view szName)
    {
        for (auto& [szKnown, nValue] : m_listProp) {
            if (szKnown == szName)
                return nValue;
        }
        return m_listProp.emplace_back(szName, 0).second;
    }
    int32_t Get(std::string_view szName) const
    {
        const int32_t* pValue = Find(szName);
        return pValue ? *pValue : 0;
    }
    // None when the record doesn't have it.
    const int32_t* Find(std::string_view szName) const
    {
        const auto isIt = [&](const auto& prop) { return prop.first == szName; };
        const auto found = std::find_if(m_listProp.begin(), m_listProp.end(), isIt);
        return found == m_listProp.end() ? nullptr : &found->second;
    }

    auto begin() { return m_listProp.begin(); }
    auto end() { return m_listProp.end(); }
    auto begin() const { return m_listProp.begin(); }
    auto end() const { return m_listProp.end(); }

    bool operator==(const CDBPropTable&) const = default;

private:
    std::vector<std::pair<std::string_view, int32_t>> m_listProp;
};

struct sDBEntityBase {
    // Both are known once a save was loaded. On the way into a save the table alone counts.
    int32_t nConfigID = 0;
    int32_t nDBID = 0;
    CDBPropTable PropTable;

    sDBEntityBase() { AddKeys(FieldsOf(eEntityBaseField())); }
    bool operator==(const sDBEntityBase&) const = default;

protected:
    // What a record doesn't name when it is made isn't read from a save.
    void AddKeys(const sFieldLevel& level)
    {
        for (const auto& saved : level.listSaved)
            PropTable[saved.szName] = 0;
    }
};

struct sDBWorldNode_Container {
    int32_t nDBID = 0; // of the owner
    std::string szContainerType;
    std::vector<int32_t> listMaterielDBID;
    bool operator==(const sDBWorldNode_Container&) const = default;
};

struct sDBUnitNode_Buff {
    int32_t nDBID = 0; // of the unit
    int32_t nID = 0;
    int32_t nCurCycle = 0;
    int32_t nAllCycle = 0;
    bool operator==(const sDBUnitNode_Buff&) const = default;
};

// Items in a character's quick slots, by DBID; 0 is an empty slot.
struct sDBCharacter_Shortcut {
    int32_t nDBID = 0; // of the character, once loaded
    int32_t nDefaultShortCut = 0;
    std::array<int32_t, 3> arrayShortCut{};
    std::array<int32_t, 3> arrayAmmo{};
    bool operator==(const sDBCharacter_Shortcut&) const = default;
};

struct sDBDirectorNode_Achieve {
    int32_t nAchieveID = 0;
    int32_t nCount = 0;
    bool operator==(const sDBDirectorNode_Achieve&) const = default;
};

struct sDBMateriel : sDBEntityBase {
    sDBMateriel() { AddKeys(FieldsOf(eEntityMaterielField())); }
    bool operator==(const sDBMateriel&) const = default;
};

struct sDBScene : sDBEntityBase {
    std::vector<uint8_t> arrayFogGrid; // a byte a cell

    sDBScene() { AddKeys(FieldsOf(eEntitySceneField())); }
    bool operator==(const sDBScene&) const = default;
};

struct sDBEventArea : sDBEntityBase {
    sDBEventArea() { AddKeys(FieldsOf(eEntityEventAreaField())); }
    bool operator==(const sDBEventArea&) const = default;
};

// The account's player. It comes from the server and is in no save.
struct sDBPlayer : sDBEntityBase {
    sDBPlayer() { PropTable["PlayerField_Diamond"] = 0; }
    bool operator==(const sDBPlayer&) const = default;
};

// Whatever stands in a scene.
struct sDBWorld : sDBEntityBase {
    std::vector<sDBWorldNode_Container> listDB_Container;

    sDBWorld() { AddKeys(FieldsOf(eEntityWorldField())); }
    bool operator==(const sDBWorld&) const = default;
};

struct sDBFurniture : sDBWorld {
    sDBFurniture() { AddKeys(FieldsOf(eEntityFurnitureField())); }
    bool operator==(const sDBFurniture&) const = default;
};

struct sDBSceneObj : sDBWorld {
    sDBSceneObj()
    {
        PropTable["SceneObjField_StateID"] = 0; // stands first in the file
        AddKeys(FieldsOf(eEntitySceneObjField()));
    }
    bool operator==(const sDBSceneObj&) const = default;
};

struct sDBUnit : sDBWorld {
    std::vector<sDBUnitNode_Buff> listDB_Buff;

    sDBUnit() { AddKeys(FieldsOf(eEntityUnitField())); }
    bool operator==(const sDBUnit&) const = default;
};

struct sDBMonster : sDBUnit {
    std::map<int32_t, int32_t> dicAliveTriggerData; // what its triggers of respawn remember, by their id

    sDBMonster() { AddKeys(FieldsOf(eEntityMonsterField())); }
    bool operator==(const sDBMonster&) const = default;
};

struct sDBNPC : sDBMonster {
    std::vector<int32_t> listExchangeID;
    bool operator==(const sDBNPC&) const = default;
};

struct sDBCharacter : sDBUnit {
    sDBCharacter_Shortcut pShortcut;

    sDBCharacter() { AddKeys(FieldsOf(eEntityCharacterField())); }
    bool operator==(const sDBCharacter&) const = default;
};

struct sDBDirector : sDBUnit {
    std::vector<int32_t> listCharacter;          // recruited, by config id
    std::array<int32_t, 3> arrayTeamCharacter{}; // config ids; 0 is an empty place
    std::vector<int32_t> listDropType;
    std::vector<int32_t> listTalkBoDeng;
    std::vector<int32_t> listTaskAccept;
    std::vector<int32_t> listTaskFinish;
    std::vector<int32_t> listTaskTrack; // groups of tasks
    std::map<int32_t, int32_t> dicTaskTriggerData;
    std::vector<int32_t> listPromiseAccept;
    std::vector<sDBDirectorNode_Achieve> listAchieve;

    sDBDirector() { AddKeys(FieldsOf(eEntityDirectorField())); }
    bool operator==(const sDBDirector&) const = default;
};

struct sDBGameWorld {
    enum eDBEntity : int32_t { Materiel, Scene, Furniture, SceneObj, Monster, Director, Character, NPC, EventArea };
    static constexpr int32_t VERSON_CUR = 1;

    int32_t nVerson = 0;
    int64_t nUserID = 0;                              // whose world it is; set when it is saved
    eGameDiffculty eDiffculty = eGameDiffculty::Null; // of a new world; a saved one keeps it with the director
    std::vector<sDBMateriel> list_DBMateriel;
    std::vector<sDBScene> list_DBScene;
    std::vector<sDBFurniture> list_DBFurniture;
    std::vector<sDBSceneObj> list_DBSceneObj;
    std::vector<sDBMonster> list_DBMonster; // but the NPCs
    std::vector<sDBNPC> list_DBNpc;
    std::vector<sDBCharacter> list_DBCharacter;
    std::optional<sDBDirector> pDBDirector;
    std::vector<sDBEventArea> list_DBEventArea;

    bool operator==(const sDBGameWorld&) const = default;
};
