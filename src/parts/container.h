#pragma once

#include "entity/materiel.h"

#include <limits>
#include <vector>

struct sDBWorld;

enum class eContainerType : int32_t {
    Warehouse = 0,
    Bag = 1,
    SceneObj = 2,  // what is found in something
    Working = 3,   // what a piece of furniture works on
    Equipment = 4, // what one wears or holds
    Sale = 5,
    Exchange = 6, // what lies on offer
    Drop = 7,     // what someone leaves behind
    Reward = 8,
    Drawing = 9, // what one has learned to make
    End = 10,
};

// A list of stacks that belongs to someone, each in a cell. Stacks of one item grow together as long as they are as good as
// new; worn pieces stay apart. The stacks are entities of their own: what leaves a container still exists.
class CContainer {
public:
    static constexpr int32_t UNLIMITED = -1;
    static constexpr int32_t ALL = std::numeric_limits<int32_t>::max(); // of a stack

    CContainer(eContainerType eType, CEntityBase& master);

    eContainerType GetType() const { return m_eType; }
    const std::vector<uint64_t>& GetAllMateriel() const { return m_listUIDs; }
    bool Has(uint64_t uUID) const;

    // Where recipes, task items and things worth a word go is decided by the bag and the warehouse. False when it wasn't
    // taken; an empty stack is released. Nobody asks here whether there is room.
    bool AddMateriel(uint64_t uUID);
    // No rules, and nothing grows together: for loading, and for those who do much and tidy afterwards.
    bool AddMaterielWithoutRefresh(uint64_t uUID);
    bool RemoveMateriel(uint64_t uUID, bool bRefresh = true);
    void DeleteAllMateriel();
    void RefreshContainer();

    int32_t GetMaterielNum(int32_t nModelID) const;
    // The first stack of an item; 0 when there is none.
    uint64_t FindMateriel(int32_t nModelID) const;
    // How many more of an item have room.
    int32_t GetCanAddNum(int32_t nModelID) const;
    // Takes so many of an item away, from the first stack on, and says how many there were.
    int32_t TakeMateriel(int32_t nModelID, int32_t nNum);
    // So many of a stack, as a stack of their own that is as worn as the rest. None when the stack isn't here.
    CMateriel* TakeOut(uint64_t uUID, int32_t nNum);
    // So many of a stack, or as many as there is room for, go to another place; it says how many went. With force there is always
    // room.
    int32_t MoveMateriel(uint64_t uUID, int32_t nNum, CContainer& to, bool bForce = false);

    int32_t GetGridSize() const { return m_nGridSize; }
    void SetGridSize(int32_t nSize) { m_nGridSize = nSize; }
    // Less than none when it is fuller than it should be.
    int32_t GetGridLeft() const;
    // Whether a stack ends where the item says.
    bool IsLimitCover() const;

    // Its own part of the record of whoever has it. Loading finds the stacks by their numbers in the save.
    void OnSetDataFromDB(const sDBWorld& record);
    void OnExportDataToDB(sDBWorld& record) const;

private:
    bool LearnDrawing(CMateriel& materiel);
    bool IsDirectors() const { return m_eType == eContainerType::Bag || m_eType == eContainerType::Warehouse; }
    void Merge(CMateriel& into, size_t nFrom, int32_t nMost);

    const eContainerType m_eType;
    CEntityBase& m_master;
    std::vector<uint64_t> m_listUIDs;
    int32_t m_nGridSize;
};
