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
            const auto pair = SplitPair(cell.szText);
            int32_t nID = 0;
            if (pair && pair->first == "3")
                cell.Names(eContent::Template, pair->second);
            else if (pair && ParseNumber(pair->second, nID))
                cell.Names(eContent::Text, nID);
            else
                cell.Note("this is no piece of a page");
            row.listParam.emplace_back(cell.szText);
            return true;
        });
    }
}

static const RegisteredLoader<CSurvivalBookConfigLoader> s_survivalBook;
