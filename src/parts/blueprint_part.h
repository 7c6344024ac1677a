#pragma once

#include "entity/player.h"

#include <vector>

// The blueprints that the account may build from. They are known in every world and forgotten when the game ends.
class CBlueprintPart : public CPart<CPlayer, PlayerPart_Blueprint> {
public:
    void SetBlueprintActive(int32_t nID);
    bool IsBlueprintActive(int32_t nID) const;

private:
    std::vector<int32_t> m_listMaterielUpgradeID; // ids of items, in the order in which they came
};
