/*
 * Ties the columns of Promise.csv to sPromiseConfig and registers the loader; both condition
 * columns are declared as references into the Condition table, not plain numbers.
 */
#include "data/promise_config.h"

#include "data/columns.h"

CPromiseConfigLoader::CPromiseConfigLoader()
    : CConfigTable({.szName = "Promise.csv", .szRowError = "承诺配置表配置出错 , id = "})
{
    using R = sPromiseConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Condition_Accept", &R::nCondition_Accept, eGameConfigType::Condition);
    column("Condition_Finish", &R::nCondition_Finish, eGameConfigType::Condition);
}

static const RegisteredLoader<CPromiseConfigLoader> s_promise;
