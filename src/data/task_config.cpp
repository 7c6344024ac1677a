#include "data/task_config.h"

#include "data/columns.h"

namespace {

// "type+id".
bool ReadObject(std::string_view szText, sTaskConfig::sTaskData& data, CCell& cell)
{
    std::vector<int32_t> listNumber;
    if (!ParseNumbers(szText, '+', listNumber) || listNumber.size() < 2)
        return false;
    data = {sTaskConfig::eTaskObj(listNumber[0]), listNumber[1]};
    if (data.eObjType == sTaskConfig::eTaskObj::NPC)
        cell.Names(eGameConfigType::Npc, data.nID);
    if (data.eObjType == sTaskConfig::eTaskObj::SceneObj)
        cell.Names(eGameConfigType::SceneObj, data.nID);
    return true;
}

} // namespace

CTaskConfigLoader::CTaskConfigLoader()
    : CConfigTable({.szName = "Task.csv",
                    .szRowError = "任务配置表配置错误，id = ",
                    .szNotFound = "访问了不存在的任务配置id , id = "})
{
    using R = sTaskConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column("GroupID", &R::nGroupID);
    column("Type", &R::eType);
    column.Text("Title", &R::nStringTitle, &R::szStringTitle);
    column.Text("DescShort", &R::nStringDesc_Short, &R::szStringDesc_Short);
    column.Text("DescLater", &R::nStringDesc_Later, &R::szStringDesc_Later);
    column("LaterCondition", &R::nLaterCondition, eGameConfigType::Condition);
    column("FirstScene", &R::listFirstScene, eGameConfigType::Scene);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
    column("PreTask", &R::listPreTask, eGameConfigType::Task);
    column("ShowCondition", &R::nShowCondition, eGameConfigType::Condition);
    column("AcceptCondition", &R::nAcceptCondition, eGameConfigType::Condition);
    column("AcceptAction", &R::nAcceptAction, eGameConfigType::Action);
    column("LoginAction", &R::nLoginAction, eGameConfigType::Action);
    column("FinishCondition", &R::nFinishCondition, eGameConfigType::Condition);
    column("FinishAction", &R::nFinishAction, eGameConfigType::Action);
    column("NextTask", &R::listNextTask, eGameConfigType::Task);
    column("TriggerList", &R::listTrigger, eGameConfigType::TaskTrigger);
    column("TriggerNext", &R::bTriggerNext);
    column("ShowFinishCondition", &R::bShowFinishConditionWnd);
    column("AcceptDialog", &R::nAcceptDialog, eGameConfigType::Reply);
    column("AcceptPlotGroup", &R::nAcceptPlotGroup, eContent::Plot);
    column("FinishDialog", &R::nFinishDialog, eGameConfigType::Reply);
    column("FinishPlotGroup", &R::nFinishPlotGroup, eContent::Plot);
    column("AcceptObj", "type+id",
           [](R& row, CCell& cell) { return ReadObject(cell.szText, row.pAcceptObjData.emplace(), cell); });
    column("FinishObj", "type+id joined by |", [](R& row, CCell& cell) {
        return EachPart(cell.szText, '|', [&](std::string_view szPart) {
            return ReadObject(szPart, row.listFinishData.emplace_back(), cell);
        });
    });
    column("FinishScene", &R::listFinishScene, eGameConfigType::Scene);
    column("bAcceptTips", &R::bShowAcceptTips);
    column("bFinishTips", &R::bShowFinishTips);
}

CTaskTriggerConfigLoader::CTaskTriggerConfigLoader()
    : CConfigTable({.szName = "TaskTrigger.csv", .szRowError = "任务触发器配置表配置出错 , id = ", .bSkipZero = true})
{
    using R = sTaskTriggerConfig;
    using Kind = R::eTaskTriggerType;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Type", &R::eType);
    column.Count("TargetNum", &R::nTargetNum);
    column("SaveID", &R::nSaveID);
    column.Param("Param_1", &R::szParam_1, &R::eType,
                 {{Kind::MonsterDead_ID, eGameConfigType::Monster},
                  {Kind::SceneObjEndState, eGameConfigType::SceneObj},
                  {Kind::EnterFinishArea, {}},
                  {Kind::MonsterDead_Type, {}},
                  {Kind::CreateMateriel, eGameConfigType::Materiel},
                  {Kind::SceneObjEnterState, eGameConfigType::SceneObj}});
    column.Param("Param_2", &R::szParam_2, &R::eType, {{Kind::SceneObjEnterState, eGameConfigType::SceneObjState}});
    column("Param_3", &R::szParam_3);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
}

static const RegisteredLoader<CTaskConfigLoader> s_task;
static const RegisteredLoader<CTaskTriggerConfigLoader> s_taskTrigger;
