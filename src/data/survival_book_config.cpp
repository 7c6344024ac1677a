#include "data/survival_book_config.h"

#include "data/columns.h"

CSurvivalBookConfigLoader::CSurvivalBookConfigLoader()
    : CConfigTable({.szName = "SurvivalBook.csv",
                    .szRowError = "生存手册配置表出错,id = ",
                    .szNotFound = "访问了生存手册配置表一个不存在的id ,id=",
                    .bSkipZero = true})
{
    using R = sSurvivalBookConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Title", &R::nStringTitle, &R::szStringTitle);
    for (int i = 1; i <= 12; ++i) {
        column(fmt::format("Content_{}", i), "type=param", [](R& row, CCell& cell) {
            row.listParam.emplace_back(cell.szText);
            return true;
        });
    }
}
