#include "data/action_config.h"

#include "data/columns.h"

CActionConfigLoader::CActionConfigLoader()
    : CConfigGroupTable(
          {.szName = "Action.csv", .szRowError = "动作表配置错误 , id = ", .szNotFound = "动作配置获取失败，id = "})
{
    using R = sActionConfig;
    using Kind = R::eActionType;
    const ColumnsOf<R> column(m_listColumn);
    column("GroupId", &R::nGroupID);
    column("Type", &R::eType);
    column.Param("Param_1", &R::szParam_1, &R::eType,
                 {{Kind::SceneShowOrHide, eGameConfigType::Scene},
                  {Kind::WaitForSecond, {}},
                  {Kind::PlayerHeadTalk, eContent::Text},
                  {Kind::MonsterHeadTalk, eGameConfigType::Monster},
                  {Kind::SceneObjTrigger, eGameConfigType::SceneObj},
                  {Kind::AddItemToNPCReward, eGameConfigType::Npc},
                  {Kind::MarkMainCharacter, eGameConfigType::Character},
                  {Kind::PlayPlotGroup, eContent::Plot},
                  {Kind::AddRecruitCharacter, eGameConfigType::Character},
                  {Kind::OpenNPCRewardWnd, eGameConfigType::Npc},
                  {Kind::SceneObjGoToEndState, eGameConfigType::SceneObj},
                  {Kind::PlayEffectSound_2D, eContent::Sound},
                  {Kind::ShowUIWnd_Game_Exchange, eGameConfigType::Npc},
                  {Kind::RecordBoDengTalk, eGameConfigType::Bodeng},
                  {Kind::AddMaterielToPack, {}},
                  {Kind::ChangeMonsterAliveState, eGameConfigType::Monster},
                  {Kind::ReduceMaterielFromPack, {}},
                  {Kind::SceneObjForceNextState, eGameConfigType::SceneObj},
                  {Kind::AcceptPromiseAndShowUI, eGameConfigType::Promise}});
    column.Param("Param_2", &R::szParam_2, &R::eType,
                 {{Kind::SceneShowOrHide, {}},
                  {Kind::MonsterHeadTalk, eContent::Text},
                  {Kind::AddItemToNPCReward, eGameConfigType::Materiel},
                  {Kind::AddMaterielToPack, eGameConfigType::Materiel},
                  {Kind::ChangeMonsterAliveState, {}},
                  {Kind::ReduceMaterielFromPack, eGameConfigType::Materiel}});
    column.Param("Param_3", &R::szParam_3, &R::eType,
                 {{Kind::AddItemToNPCReward, {}}, {Kind::AddMaterielToPack, {}}, {Kind::ReduceMaterielFromPack, {}}});
}

static const RegisteredLoader<CActionConfigLoader> s_action;
