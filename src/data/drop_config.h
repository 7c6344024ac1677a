#pragma once

#include "data/config_loader.h"
#include "data/drop.h"

// A thing that may drop.
struct sDropNode {
    int nSlot = 0; // of its columns
    int32_t nMaterielID = 0;
    int32_t nPro = 0; // chance in percent
    int32_t nMin = 0; // both included
    int32_t nMax = 0;
    int32_t nEndurancePercent = 100;
};

struct sDropRandomData {
    int32_t nID = 0;
    int32_t nCharacterID = 0; // who gets this row; 0 for everybody without one
    std::vector<sDropNode> listNode;
};

struct sDropTypeData {
    int32_t nID = 0;
    int32_t nDropType = 0;
    std::vector<sDropNode> listNode;
};

class CDropRandomConfigLoader : public CConfigGroupTable<sDropRandomData, eGameConfigType::DropRandom> {
public:
    CDropRandomConfigLoader();

    // One roll. Empty for a drop that isn't there, or isn't for this character.
    std::vector<sDropRandomConfig> GetDropList(int32_t nID, int32_t nCharacterID) const;
    // All that anybody may find.
    std::vector<int32_t> GetPossible(int32_t nID) const;
};

// Drops of which a world gives each row once.
class CDropTypeConfigLoader : public CConfigTable<sDropTypeData, eGameConfigType::DropType> {
public:
    CDropTypeConfigLoader();

    // One roll of one of the type's rows that are left. Empty when none is, and without a record.
    std::vector<sDropTypeConfig> GetDropList(int32_t nDropType, IDropTypeRecord* pRecord) const;
    std::vector<int32_t> GetAllDropID() const;
    // Others name the types, not the rows.
    bool HasKey(int32_t nDropType) const override;
};
