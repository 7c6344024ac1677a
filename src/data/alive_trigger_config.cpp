#include "data/alive_trigger_config.h"

#include "data/columns.h"

CAliveTriggerConfigLoader::CAliveTriggerConfigLoader()
    : CConfigTable({.szName = "AliveTrigger.csv", .szRowError = "存活触发器配置表配置出错 , id = ", .bSkipZero = true})
{
    using R = sAliveTriggerConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Type", &R::eType);
    column.Count("TargetNum", &R::nTargetNum);
    column("SaveID", &R::nSaveID);
    column.Param("Param_1", &R::szParam_1, &R::eType, {{R::eAliveTriggerType::CGameTime, {}}});
    column("Param_2", &R::szParam_2);
    column("Param_3", &R::szParam_3);
}

static const RegisteredLoader<CAliveTriggerConfigLoader> s_aliveTrigger;
