#include "parts/blueprint_part.h"

#include <algorithm>

void CBlueprintPart::SetBlueprintActive(int32_t nID)
{
    if (!IsBlueprintActive(nID))
        m_listMaterielUpgradeID.push_back(nID);
}

bool CBlueprintPart::IsBlueprintActive(int32_t nID) const
{
    return std::ranges::find(m_listMaterielUpgradeID, nID) != m_listMaterielUpgradeID.end();
}

static const CPartMaker<CBlueprintPart> s_maker{eEntityType::Player};
