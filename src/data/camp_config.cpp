#include "data/camp_config.h"

#include "data/columns.h"

CCampConfigLoader::CCampConfigLoader()
    : CConfigTable({.szName = "Camp.csv",
                    .szRowError = "阵营配置表配置出错, id = ",
                    .szNotFound = "访问了一个不存在的阵营id，id = "})
{
    using R = sCampConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("RivalList", &R::listRivalCamp, eGameConfigType::Camp);
}

static const RegisteredLoader<CCampConfigLoader> s_camp;
