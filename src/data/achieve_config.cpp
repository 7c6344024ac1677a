#include "data/achieve_config.h"

#include "data/columns.h"

CAchieveConfigLoader::CAchieveConfigLoader()
    : CConfigTable({.szName = "Achieve.csv", .szRowError = "成就表配置错误 , id = "})
{
    using R = sAchieveConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Type", &R::eType);
    column.Text("Name", &R::nStringName, &R::szStringName);
    column("Icon", &R::szIcon, eContent::Sprite);
    column("TargetCount", "integers joined by +", [](R& row, CCell& cell) {
        std::vector<int32_t> listCount;
        const bool bRead = cell.Read(listCount);
        for (const int32_t nCount : listCount)
            row.listAchieveNode.push_back({nCount});
        return bRead;
    });
    // One a count. Without any there are no steps at all.
    column.Always("TargetLevel", "as many integers joined by + as in TargetCount", [](R& row, CCell& cell) {
        if (cell.szText.empty())
            return row.listAchieveNode.clear(), true;
        std::vector<int32_t> listLevel;
        return cell.Read(listLevel) && cell.Pair(row.listAchieveNode, listLevel, [](R::sNode& node, int32_t nLevel) {
            node.eTargetLevel = R::eAchieveLevel(nLevel);
        });
    });
    column("Param_1", &R::nParam_1);
    column("Param_2", &R::nParam_2);
}

static const RegisteredLoader<CAchieveConfigLoader> s_achieve;
