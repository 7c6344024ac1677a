/*
 * Reads what furniture can make from Produce.csv, grouped by furniture, and finds a single product
 * within such a group.
 */
#include "data/produce_config.h"

#include "data/columns.h"

CProduceConfigLoader::CProduceConfigLoader()
    : CConfigGroupTable({.szName = "Produce.csv", .szRowError = "生产配置表配置出错，id = "})
{
    using R = sProduceConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("FurnitureID", &R::nFurnitureID, eGameConfigType::Furniture);
    column("ProductID", &R::nProductID, eGameConfigType::Materiel);
    column.Count("ProductNum", &R::nProductNum);
    column("UnlockMateriel", &R::nUnlockMateriel, eGameConfigType::Materiel);
    // The file holds minutes and the row seconds: a cell of 5 becomes 300. Code that uses
    // nProductTime must not convert again.
    column("ProductTime", "minutes", [](R& row, CCell& cell) {
        const bool bRead = cell.Read(row.nProductTime);
        row.nProductTime *= 60;
        return bRead;
    });
}

const sProduceConfig* CProduceConfigLoader::GetConfig(int32_t nFurnitureID, int32_t nModelID) const
{
    // Searches only this furniture's rows; the first match wins, and an empty group gives null.
    const Group group = GetGroup(nFurnitureID);
    const auto found =
        std::find_if(group.begin(), group.end(), [&](const auto* pRow) { return pRow->nProductID == nModelID; });
    return found == group.end() ? nullptr : *found;
}

static const RegisteredLoader<CProduceConfigLoader> s_produce;
