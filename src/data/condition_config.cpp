#include "data/condition_config.h"

#include "data/columns.h"

CConditionConfigLoader::CConditionConfigLoader()
    : CConfigGroupTable({.szName = "Condition.csv", .szRowError = "条件配置表配置出错 error , id = "})
{
    using R = sConditionConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("GroupID", &R::nGroupID);
    column("Type", &R::eType);
    column("Param_1", &R::szParam_1);
    column("Param_2", &R::szParam_2);
    column("Param_3", &R::szParam_3);
    column.NonZero("Destroy", &R::bDestroy);
    column("FailReason", &R::nFailReason, eContent::Text);
}
