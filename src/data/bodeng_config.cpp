#include "data/bodeng_config.h"

#include "data/columns.h"

CBoDengConfigLoader::CBoDengConfigLoader()
    : CConfigTable({.szName = "BoDeng.csv", .szRowError = "BoDeng配置表配置出错 , id = "})
{
    using R = sBoDengConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Title", &R::nStringTitle, &R::szStringTitle);
    column("DialogID", &R::nDialogID, eGameConfigType::Reply);
}

static const RegisteredLoader<CBoDengConfigLoader> s_boDeng;
