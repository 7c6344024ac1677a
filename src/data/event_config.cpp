#include "data/event_config.h"

#include "data/columns.h"

CEventConfigLoader::CEventConfigLoader()
    : CConfigTable({.szName = "Event.csv",
                    .szRowError = "事件配置表配置错误, id = ",
                    .szNotFound = "访问了一个不存在的事件id = "})
{
    using R = sEventConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("EventType", &R::nEventType);
    column("Icon", &R::szIcon, eContent::Sprite);
    column.Text("Record", &R::nStringRecord, &R::szStringRecord);
    column.Text("Title", &R::nStringTitle, &R::szStringTitle);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
    column.Text("Detail", &R::nStringDetail, &R::szStringDetail);
    column("SmallmapIcon", &R::szSmallmapIcon, eContent::Sprite);
}

CEventAreaConfigLoader::CEventAreaConfigLoader()
    : CConfigTable({.szName = "EventArea.csv",
                    .szRowError = "事件区域配置表配置错误, id = ",
                    .szNotFound = "访问了一个不存在的事件区域id = "})
{
    using R = sEventAreaConfig;
    using Condition = R::sConditionConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Title", &R::nStringTitle, &R::szStringTitle);
    column("Icon", "text", [](R& row, CCell& cell) {
        row.szIcon = cell.Source().texts.GetStringAfterReplace(cell.szText);
        cell.Names(eContent::Sprite, row.szIcon);
        return true;
    });
    // A condition for each; the next three columns have a part for each condition.
    column("TargetType", "integers joined by +", [](R& row, CCell& cell) {
        std::vector<int32_t> listType;
        const bool bRead = cell.Read(listType);
        for (const int32_t nType : listType)
            row.listConditionConfig.push_back(
                {.nIndex = int32_t(row.listConditionConfig.size()), .eType = cell.ToKind<R::eTargetType>(nType)});
        return bRead;
    });
    column.Always("Param", "as many texts joined by + as in TargetType", [](R& row, CCell& cell) {
        std::vector<std::string> listParam(row.listConditionConfig.size());
        return (cell.szText.empty() || cell.Read(listParam)) &&
               cell.Pair(row.listConditionConfig, listParam, [&](Condition& one, std::string& szParam) {
                   one.szParam = std::move(szParam);
                   const bool bKill = one.eType == R::eTargetType::KillMonster_ID;
                   if (!bKill && one.eType != R::eTargetType::SceneObj_End)
                       return;
                   int32_t nID = 0;
                   if (!ParseNumber(one.szParam, nID))
                       cell.Tell(fmt::format("事件区域条件配置出错，id = {}", cell.Key()));
                   cell.Names(bKill ? eGameConfigType::Monster : eGameConfigType::SceneObj, nID);
               });
    });
    column("TargetMateriel", "as many integers joined by + as in TargetType", [](R& row, CCell& cell) {
        std::vector<int32_t> listID;
        return cell.Read(listID, eGameConfigType::Materiel) &&
               cell.Pair(row.listConditionConfig, listID,
                         [](Condition& one, int32_t nID) { one.nBindMaterielID = nID; });
    });
    column("TargetDesc", "as many text ids joined by + as in TargetType", [](R& row, CCell& cell) {
        std::vector<int32_t> listID;
        return cell.Read(listID, eContent::Text) &&
               cell.Pair(row.listConditionConfig, listID,
                         [&](Condition& one, int32_t nID) { one.szStringDesc = cell.Source().texts.GetString(nID); });
    });
    column("DefaultState", &R::eDefaultState);
    column("AreaType", &R::eType);
}

const sEventAreaConfig::sConditionConfig* CEventAreaConfigLoader::GetConditionConfig(int32_t nEventAreaID,
                                                                                     int32_t nConditionIndex) const
{
    const sEventAreaConfig* pArea = GetConfig(nEventAreaID);
    const bool bHas = pArea && nConditionIndex >= 0 && size_t(nConditionIndex) < pArea->listConditionConfig.size();
    return bHas ? &pArea->listConditionConfig[size_t(nConditionIndex)] : nullptr;
}

static const RegisteredLoader<CEventConfigLoader> s_event;
static const RegisteredLoader<CEventAreaConfigLoader> s_eventArea;
