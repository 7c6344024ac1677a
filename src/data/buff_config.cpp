#include "data/buff_config.h"

#include "data/columns.h"

CBuffConfigLoader::CBuffConfigLoader()
    : CConfigTable({.szName = "Buff.csv", .szRowError = "Buff配置表配置出错 error , id = "})
{
    using R = sBuffConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Name", &R::nName, &R::szName);
    column.Text("UITitle", &R::nStringUITitle, &R::szStringUITitle);
    column("Icon_Big", &R::szIcon_Big, eContent::Sprite);
    column("Icon_Small", &R::szIcon_Small, eContent::Sprite);
    column("BuffJudge", &R::BuffJudge);
    column("TimeType", &R::TimeType);
    column("KeepTime", &R::nKeepCycle);
    column("ResetType", &R::ResetType);
    column("ResetValue", &R::nResetValue);
    column("EffectID", &R::vecEffect, eGameConfigType::Effect);
    column("SolveGoodID", &R::nSolveGoodID, eGameConfigType::Materiel);
    column("TimeBuffTime", &R::nTimeBuffCycle);
    column("TimeBuffID", &R::nTimeBuffID, eGameConfigType::Buff);
    column("NextBuffID", &R::nNextBuffID, eGameConfigType::Buff);
    column("SolveBuffID", &R::nSolveBuffID, eGameConfigType::Buff);
    column("CoverBuffID", &R::vecCoverBuffID, eGameConfigType::Buff);
    column("HinderBuffID", &R::vecHinderBuffID, eGameConfigType::Buff);
    column.Text("Desc", &R::nDesc, &R::szDesc);
    column.Text("SolveDesc", &R::nSolveDesc, &R::szSolveDesc);
    column("Show", &R::bShow);
    column("StartAction", &R::listStartAction, eGameConfigType::Action);
    column("LoginAction", &R::listLoginAction, eGameConfigType::Action);
    column("EndAction", &R::listEndAction, eGameConfigType::Action);
    column("Audio_Add", &R::szAudio_Add, eContent::Sound);
    column("Audio_Keep", &R::szAudio_Keep, eContent::Sound);
    column("Audio_Remove", &R::szAudio_Remove, eContent::Sound);
}

CEffectConfigLoader::CEffectConfigLoader()
    : CConfigTable({.szName = "Effect.csv", .szRowError = "影响表effect.csv配置错误, id = "})
{
    using R = sEffectConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Desc", &R::nDesc, &R::szDesc);
    column("TimeType", &R::TimeType);
    column("CycleTime", &R::nCycleTime);
    column("Operation", &R::nOperation);
    column("ActivePrarm", &R::szActivePrarm);
    column("CyclePrarm", &R::szCyclePrarm);
    column("ShutDownPrarm", &R::szShutDownPrarm);
}

static const RegisteredLoader<CBuffConfigLoader> s_buff;
static const RegisteredLoader<CEffectConfigLoader> s_effect;
