#include "data/activity_config.h"

#include "data/columns.h"

CActivityConfigLoader::CActivityConfigLoader()
    : CConfigTable({.szName = "Activity.csv", .szRowError = "活动配置表配置错误", .eTell = sTableForm::Never})
{
    const ColumnsOf<sActivityConfig> column(m_listColumn);
    column("ID", &sActivityConfig::nID);
}

static const RegisteredLoader<CActivityConfigLoader> s_activity;
