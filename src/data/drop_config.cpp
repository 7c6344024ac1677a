/*
 * Reads two tables of drops and rolls them. Slots declares the six numbered slots that both share;
 * each filled one becomes an sDropNode, and Roll tries every node by itself, so a roll may give
 * several things or none. DropRandom finds its row by id and character, DropType draws one of the
 * type's rows that the record still allows. The order of the columns matters, because an item's
 * column opens the node that the following ones fill.
 */
#include "data/drop_config.h"

#include "data/columns.h"
#include "engine/app/random.h"

namespace {

// "5", or "2+5" for anything between.
bool ReadRange(sDropNode& node, CCell& cell)
{
    std::vector<int32_t> listEnd;
    if (!cell.Read(listEnd))
        return false;
    node.nMin = listEnd[0];
    // A single number is both ends; numbers after the second are ignored.
    node.nMax = listEnd[listEnd.size() > 1 ? 1 : 0];
    return true;
}

// A slot without an item isn't there, whatever stands in its other columns.
template <class R>
void Slots(const ColumnsOf<R>& column)
{
    const auto add = [&](int nSlot, const char* szTitle, const char* szForm, auto read) {
        column(fmt::format("{}_{}", szTitle, nSlot), szForm, [nSlot, read](R& row, CCell& cell) {
            // If Materiel_3 is empty, the last node belongs to an earlier slot, so a filled Pro_3
            // is noted instead of overwriting that node. Returning true keeps the row.
            if (!row.listNode.empty() && row.listNode.back().nSlot == nSlot)
                return read(row.listNode.back(), cell);
            cell.Note("this slot has no item");
            return true;
        });
    };
    for (int nSlot = 1; nSlot <= 6; ++nSlot) {
        column(fmt::format("Materiel_{}", nSlot), "integer", [nSlot](R& row, CCell& cell) {
            // The node comes first, so that the slot's other columns find it at the back. Without
            // a Pro cell its chance stays 0 and it never drops.
            row.listNode.push_back({.nSlot = nSlot});
            return cell.Read(row.listNode.back().nMaterielID, eGameConfigType::Materiel);
        });
        add(nSlot, "Pro", "integer", [](sDropNode& node, CCell& cell) { return cell.Read(node.nPro); });
        add(nSlot, "Endurance", "integer",
            [](sDropNode& node, CCell& cell) { return cell.Read(node.nEndurancePercent); });
        add(nSlot, "Num", "number or least+most", ReadRange);
    }
}

std::vector<sDropRandomConfig> Roll(const std::vector<sDropNode>& listNode)
{
    std::vector<sDropRandomConfig> list;
    for (const sDropNode& node : listNode) {
        // The upper bound of Random is excluded: of 1 to 100, a chance of 30 passes 30 numbers, 0
        // none and 100 all. Likewise "2+5" calls Random(2, 6) for 2 to 5.
        if (engine::Random(1, 101) <= node.nPro)
            list.push_back({node.nMaterielID, engine::Random(node.nMin, node.nMax + 1), node.nEndurancePercent});
    }
    return list;
}

} // namespace

// szNotFound isn't set, so asking for an unknown id gives an empty list and no line in the log.
CDropRandomConfigLoader::CDropRandomConfigLoader()
    : CConfigGroupTable({.szName = "DropRandom.csv", .szRowError = "随机掉落表配置出错, id = "})
{
    using R = sDropRandomData;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("CharacterID", &R::nCharacterID, eGameConfigType::Character);
    Slots(column);
    // The last slot is a drawing's or blueprint's, and always there.
    column.Always("BluePrint_ID", "integer", [](R& row, CCell& cell) {
        // Added even for an empty cell; otherwise the two columns below would write into the last
        // numbered slot.
        row.listNode.emplace_back();
        return cell.szText.empty() || cell.Read(row.listNode.back().nMaterielID, eGameConfigType::Materiel);
    });
    column("Num_BluePrint", "integer", [](R& row, CCell& cell) {
        sDropNode& node = row.listNode.back();
        const bool bRead = cell.Read(node.nMin);
        node.nMax = node.nMin;
        return bRead;
    });
    column("Pro_BluePrint", "integer", [](R& row, CCell& cell) { return cell.Read(row.listNode.back().nPro); });
}

std::vector<sDropRandomConfig> CDropRandomConfigLoader::GetDropList(int32_t nID, int32_t nCharacterID) const
{
    const sDropRandomData* pRow = FindConfig(nID, nCharacterID);
    return pRow ? Roll(pRow->listNode) : std::vector<sDropRandomConfig>();
}

std::vector<int32_t> CDropRandomConfigLoader::GetPossible(int32_t nID) const
{
    std::vector<int32_t> listMateriel;
    // Character 0 picks the common row, so things that stand only in one character's own row
    // aren't listed.
    const sDropRandomData* pRow = FindConfig(nID, 0);
    // The conditional yields a temporary list, a copy or an empty one, which the loop keeps alive.
    for (const sDropNode& node : pRow ? pRow->listNode : std::vector<sDropNode>()) {
        if (node.nMaterielID != 0 && node.nPro > 0)
            listMateriel.push_back(node.nMaterielID);
    }
    return listMateriel;
}

CDropTypeConfigLoader::CDropTypeConfigLoader()
    : CConfigTable({.szName = "DropType.csv", .szRowError = "类型掉落表配置出错 , id = "})
{
    using R = sDropTypeData;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Type", &R::nDropType);
    Slots(column);
}

std::vector<sDropTypeConfig> CDropTypeConfigLoader::GetDropList(int32_t nDropType, IDropTypeRecord* pRecord) const
{
    const auto listLeft = Select([&](const sDropTypeData& row) {
        // Without a record no row passes, so pRecord can't be null after the check for an empty
        // list.
        return pRecord && row.nDropType == nDropType && pRecord->CanUseDropTypeID(row.nID);
    });
    if (listLeft.empty())
        return {};
    const sDropTypeData* pRow = listLeft[size_t(engine::Random(0, int32_t(listLeft.size())))];
    // The row is used up even if the roll that follows gives nothing.
    pRecord->RecordDropTypeID(pRow->nID);
    return Roll(pRow->listNode);
}

std::vector<int32_t> CDropTypeConfigLoader::GetAllDropID() const
{
    std::vector<int32_t> list;
    for (const sDropTypeData* pRow : GetAllConfig())
        list.push_back(pRow->nID);
    return list;
}

bool CDropTypeConfigLoader::HasKey(int32_t nDropType) const
{
    // The base's map is keyed by row id, so a type has to be searched for.
    return std::any_of(m_listConfig.begin(), m_listConfig.end(),
                       [&](const sDropTypeData* pRow) { return pRow->nDropType == nDropType; });
}

static const RegisteredLoader<CDropRandomConfigLoader> s_dropRandom;
static const RegisteredLoader<CDropTypeConfigLoader> s_dropType;
