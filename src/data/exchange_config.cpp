#include "data/exchange_config.h"

#include "data/columns.h"

CExchangeConfigLoader::CExchangeConfigLoader()
    : CConfigTable({.szName = "Exchange.csv",
                    .szRowError = "交易配置表配置错误，id = ",
                    .szNotFound = "交易配置没有获取到对应的配置，id="})
{
    using R = sExchangeConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("MaterielID", &R::nMaterielID, eGameConfigType::Materiel);
    column.Count("MaterielNum", &R::nNum);
    column("NPC", &R::nNpcID, eGameConfigType::Npc);
    column.Text("Intro", &R::nStringIntro, &R::szStringIntro);
    column("Friendliness", &R::nFriendliness);
    // The way of paying follows from what is set: a condition before a value before diamonds.
    column("Value", "integer", [](R& row, CCell& cell) {
        const bool bRead = cell.Read(row.nValue);
        if (row.nValue != 0)
            row.eType = R::eExchangeType::Value;
        return bRead;
    });
    column("Condition", "integer", [](R& row, CCell& cell) {
        const bool bRead = cell.Read(row.nCondition, eGameConfigType::Condition);
        if (row.nCondition != 0)
            row.eType = R::eExchangeType::Condition;
        return bRead;
    });
    column("Diamond", "integer", [](R& row, CCell& cell) {
        const bool bRead = cell.Read(row.nDiamond);
        row.bCanUseDiamond = row.nDiamond != 0;
        return bRead;
    });
    column("Limitless", &R::bLimitless);
}

std::vector<const sExchangeConfig*> CExchangeConfigLoader::GetConfigListByNpcID(int32_t nNpcID) const
{
    return Select([&](const sExchangeConfig& row) { return row.nNpcID == nNpcID; });
}

static const RegisteredLoader<CExchangeConfigLoader> s_exchange;
