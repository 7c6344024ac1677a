#include "data/scene_obj_config.h"

#include "data/columns.h"
#include "data/game_data_center.h"
#include "data/scene_config.h"

CSceneObjConfigLoader::CSceneObjConfigLoader()
    : CConfigTable({.szName = "SceneObj.csv", .szRowError = "场景物件配置表配置错误,id = "})
{
    using R = sSceneObjConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("StateList", &R::listState, eGameConfigType::SceneObjState);
    column("GridSize", &R::nGridSize);
    column("BelongScene", &R::nBelongScene, eGameConfigType::Scene);
    column("ScenePic", &R::szScenePic, eContent::Sprite);
    column("UIPic", &R::szUIPic, eContent::Sprite);
    column("RespawnByScene", &R::bRespawnByScene);
    column("BindTask", &R::listBindTask, eGameConfigType::Task);
    column("RespawnByActivity", &R::bRespawnByActivity);
    column("ActivityID", &R::nActivityID);
}

void CSceneObjConfigLoader::OrganizeConnectConfig()
{
    const auto* pSceneLoader = Source().dataCenter.Get<CSceneConfigLoader>();
    for (sSceneObjConfig* pObj : m_listConfig) {
        const sSceneConfig* pScene = pSceneLoader->GetConfig(pObj->nBelongScene);
        if (const auto* pData = pScene && pScene->pSceneData ? pScene->pSceneData->GetSceneobjData(pObj->nID) : nullptr)
            pObj->v2SpawnPos = pData->v2Pos;
    }
}

CSceneObjStateConfigLoader::CSceneObjStateConfigLoader()
    : CConfigTable({.szName = "SceneObjState.csv",
                    .szRowError = "物件状态配置表配置错误，id = ",
                    .eTell = sTableForm::AsWritten})
{
    using R = sSceneObjStateConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column("Class", &R::eClass);
    column("View", &R::szViewOrder);
    column("eOperate", &R::eOperation);
    column("fOperateTime", &R::fOperateTime);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
    column("NeedFront", &R::bNeedFront);
    column.Text("UnOperate", &R::nStringUnOperate, &R::szStringUnOperate);
    column.Text("Tips", &R::nStringTips, &R::szStringTips);
    column.Param("StateParam", &R::szParam, &R::eClass,
                 {{eSceneObjState::Condition_Com, eGameConfigType::Condition},
                  {eSceneObjState::Condition_Drop, eGameConfigType::Materiel},
                  {eSceneObjState::PlayerHeadTalk, eContent::Text},
                  {eSceneObjState::PlayerHeadTalk_Loop, eContent::Text},
                  {eSceneObjState::PlotTrigger, eContent::Plot},
                  {eSceneObjState::Furniture_Build, eGameConfigType::Furniture},
                  {eSceneObjState::Furniture_Work, eGameConfigType::Furniture},
                  {eSceneObjState::BoDeng, eGameConfigType::Materiel},
                  {eSceneObjState::ShowPaper, eContent::Text},
                  {eSceneObjState::UIShow_TipsWnd, eContent::Text},
                  {eSceneObjState::UIShow_Activity, eGameConfigType::Furniture}});
    // The one kind that names two things in it.
    column.Always("StateParam", "text=seconds+condition", [](R& row, CCell& cell) {
        if (row.eClass == eSceneObjState::PlayerHeadTalk_Loop_Condition) {
            cell.PartNames(eContent::Text, cell.szText.substr(0, cell.szText.find('=')));
            cell.PartNames(eGameConfigType::Condition, cell.szText.substr(cell.szText.rfind('+') + 1));
        }
        return true;
    });
    column("DropRandom", &R::listDropRandom, eGameConfigType::DropRandom);
    column("DropType", &R::listDropType, eGameConfigType::DropType);
    column("StartAction", &R::listStartAction, eGameConfigType::Action);
    column("EndAction", &R::listEndAction, eGameConfigType::Action);
    column("EventID", &R::nEventID, eGameConfigType::Event);
    column("ScenePic", &R::szScenePic, eContent::Sprite);
    column("UIPic", &R::szUIPic, eContent::Sprite);
    column("RecordEventID", &R::nRecordEventID, eGameConfigType::Event);
    column("ShowRecordType", &R::eRecord);
}

static const RegisteredLoader<CSceneObjConfigLoader> s_sceneObj;
static const RegisteredLoader<CSceneObjStateConfigLoader> s_sceneObjState;
