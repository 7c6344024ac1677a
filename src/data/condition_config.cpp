#include "data/condition_config.h"

#include "data/columns.h"

CConditionConfigLoader::CConditionConfigLoader()
    : CConfigGroupTable({.szName = "Condition.csv", .szRowError = "条件配置表配置出错 error , id = "})
{
    using R = sConditionConfig;
    using Kind = R::eConditionType;
    const ColumnsOf<R> column(m_listColumn);
    column("GroupID", &R::nGroupID);
    column("Type", &R::eType);
    column.Param("Param_1", &R::szParam_1, &R::eType,
                 {{Kind::Materiel, {}},
                  {Kind::Task, eGameConfigType::Task},
                  {Kind::MonsterAlive, eGameConfigType::Monster},
                  {Kind::SceneObjState, eGameConfigType::SceneObj},
                  {Kind::Drawing, eGameConfigType::Materiel},
                  {Kind::SceneObjStateEnd, eGameConfigType::SceneObj}});
    column.Param("Param_2", &R::szParam_2, &R::eType,
                 {{Kind::Materiel, eGameConfigType::Materiel},
                  {Kind::MonsterAlive, {}},
                  {Kind::SceneObjState, eGameConfigType::SceneObjState}});
    column.Param("Param_3", &R::szParam_3, &R::eType, {{Kind::Materiel, {}}});
    column.NonZero("Destroy", &R::bDestroy);
    column("FailReason", &R::nFailReason, eContent::Text);
}

static const RegisteredLoader<CConditionConfigLoader> s_condition;
