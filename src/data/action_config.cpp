#include "data/action_config.h"

#include "data/columns.h"

CActionConfigLoader::CActionConfigLoader()
    : CConfigGroupTable({.szName = "Action.csv",
                         .szRowError = "动作表配置错误 , id = ",
                         .szNotFound = "动作配置获取失败，id = "})
{
    using R = sActionConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("GroupId", &R::nGroupID);
    column("Type", &R::eType);
    column("Param_1", &R::szParam_1);
    column("Param_2", &R::szParam_2);
    column("Param_3", &R::szParam_3);
}
