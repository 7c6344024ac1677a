#include "parts/map_part.h"

#include "data/scene_config.h"
#include "data/table.h"

static const CPartMaker<CMapPart> s_maker{eEntityType::Director};

static const sMapAreaConfig::sConnectConfig* FindWay(int32_t nFrom, int32_t nTo)
{
    const sMapAreaConfig* pArea = Table<CMapAreaConfigLoader>().GetConfig(nFrom);
    return pArea ? pArea->dicConnectArea.Find(nTo) : nullptr;
}

bool CMapPart::IsAreaConnect(int32_t nID_1, int32_t nID_2) const
{
    return FindWay(nID_1, nID_2);
}

bool CMapPart::GetCanThrough(int32_t nID_1, int32_t nID_2) const
{
    const auto* pWay = FindWay(nID_1, nID_2);
    return pWay && pWay->bDefaultThrough;
}
