#include "data/vote_config.h"

#include "data/columns.h"

CVoteConfigLoader::CVoteConfigLoader()
    : CConfigTable({.szName = "Vote.csv", .szRowError = "投票配置表配置出错 , level = "})
{
    using R = sVoteConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Always("GroupID", "integer", [](R& row, CCell& cell) { return cell.Read(row.nGroupID); });
    // The texts themselves, not their ids.
    column("Title_Text", "text", [](R& row, CCell& cell) {
        row.szStringTitle = cell.Source().texts.GetStringAfterReplace(cell.szText);
        return true;
    });
    column("Desc_Text", "text", [](R& row, CCell& cell) {
        row.szStringDesc = cell.Source().texts.GetStringAfterReplace(cell.szText);
        return true;
    });
    column("Type", &R::eType);
    for (int i = 0; i < 5; ++i) {
        column(fmt::format("Content_{}", i), "text", [](R& row, CCell& cell) {
            row.listChoose.emplace_back(cell.szText);
            return true;
        });
    }
}

std::vector<const sVoteConfig*> CVoteConfigLoader::GetConfigByGroupID(int32_t nGroupID) const
{
    return Select([&](const sVoteConfig& row) { return row.nGroupID == nGroupID; });
}

static const RegisteredLoader<CVoteConfigLoader> s_vote;
