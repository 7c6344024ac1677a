#include "data/attack_area_config.h"

#include "data/columns.h"

CAttackAreaConfigLoader::CAttackAreaConfigLoader()
    : CConfigTable({.szName = "AttackArea.csv",
                    .szRowError = "场景攻击区域配置表配置出错 error , id = ",
                    .szNotFound = "场景攻击区域配置表访问了一个不存在的id, id = "})
{
    using R = sAttackAreaConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("AttackType", &R::nAttackType);
    column("AttackPower_Min", &R::nAttackPower_Min);
    column("AttackPower_Max", &R::nAttackPower_Max);
    column.Map("AttackBuff", &R::dicAttackBuff, '+', eGameConfigType::Buff);
    column("AttackGap", &R::fAttackGap);
    column("AttackStrength", &R::eStrength);
}

static const RegisteredLoader<CAttackAreaConfigLoader> s_attackArea;
