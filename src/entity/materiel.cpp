#include "entity/materiel.h"

#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "data/fields/character.h"
#include "data/fields/materiel.h"
#include "data/save_records.h"
#include "data/table.h"
#include "entity/game_world.h"
#include "entity/part_needs.h"
#include "entity/played.h"

// The save's items come before everybody who has them.
static const CWorldBuildStep s_step(eWorldBuild::Materiel, [](CGameWorld& world) {
    for (const sDBMateriel& record : world.GetDBInBuild()->list_DBMateriel) {
        sEntityMaterielBuild build(record.PropTable.Get("EntityBaseField_ConfigID"));
        build.bCreateFromDB = true;
        build.nDBID = record.PropTable.Get("EntityBaseField_DBID");
        if (CMateriel* pMateriel = build.nConfigID != 0 ? CMateriel::create(build) : nullptr)
            pMateriel->OnSetDataFromDB(&record);
    }
});

CMateriel* CMateriel::create(const sEntityMaterielBuild& build)
{
    return Table<CMaterielConfigLoader>().GetConfig(build.nConfigID, 0) ? Make<CMateriel>(build) : nullptr;
}

bool CMateriel::OnCreate(const sEntityBaseBuild& build)
{
    m_pConfig = Table<CMaterielConfigLoader>().GetConfig(build.nConfigID, 0);
    SetPropNum(CPropValue::Original, MaterielField_Endurance, m_pConfig->nEndurance);
    if (build.bCreateFromDB)
        SetPropNum(CPropValue::Original, EntityBaseField_DBID, build.nDBID);
    EnterSave();
    EntitySystem().AddEntityMgr(CEntitySystem::Materiel, GetUID(), *this);
    return true;
}

int32_t CMateriel::GetNum() const
{
    return GetPropNum(CPropValue::Original, MaterielField_Num);
}

int32_t CMateriel::GetEndurancePercent() const
{
    const int32_t nNew = m_pConfig->nEndurance;
    const int32_t nLeft = GetPropNum(CPropValue::Original, MaterielField_Endurance);
    return nNew == 0 ? 0 : int32_t(float(nLeft) / float(nNew) * 100);
}

bool CMateriel::IsBroken() const
{
    using eClass = sMaterielConfig::eMaterielClass;
    const bool bWears = m_pConfig->eClass == eClass::eEquipment || m_pConfig->eClass == eClass::eWeapon;
    return bWears && m_pConfig->nEndurance != 0 && GetPropNum(CPropValue::Original, MaterielField_Endurance) < 1;
}

void CMateriel::Invoke(uint64_t uMasterUID, const sMaterielConfig::FuncMap& dicFunc)
{
    for (const auto& [szMethod, listParam] : dicFunc) {
        std::vector<std::string> listArgument{std::to_string(uMasterUID)};
        listArgument.insert(listArgument.end(), listParam.begin(), listParam.end());
        if (s_invoke)
            s_invoke(szMethod, listArgument);
    }
}

void CMateriel::OnUse(uint64_t uMasterUID)
{
    const sMaterielConfig& config = *m_pConfig; // using up the last one releases the item
    if (config.dicUseFunc.empty())
        return;
    Invoke(uMasterUID, config.dicUseFunc);
    if (!config.szSound_Use.empty())
        CAudioUtil::Instance().PlayEffect(config.szSound_Use, nullptr, false);
    if (auto* pPack = config.bUseDestroy ? Played::DirectorPart<IDirectorPackPart>() : nullptr)
        pPack->TakeOne(GetUID());
    Fire<eMSG::Game_Character_UseMateriel>({uMasterUID, config.nID}, int32_t(uMasterUID));
}

void CMateriel::ChangeMaster(uint64_t uMasterUID, const sMaterielConfig::FuncMap& dicFunc, int32_t nSign) const
{
    Invoke(uMasterUID, dicFunc);
    auto* pCharacter = EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, uMasterUID);
    if (!pCharacter)
        return;
    const std::pair<eEntityCharacterField, int32_t> listGain[] = {
        {CharacterField_Fight_AttackPower_Min, m_pConfig->nAttackPowerMin},
        {CharacterField_Fight_AttackPower_Max, m_pConfig->nAttackPowerMax},
        {CharacterField_Fight_Sunder_Armor, m_pConfig->nSunderArmor},
        {CharacterField_Fight_AttackRange, m_pConfig->nAttackRange},
        {CharacterField_Fight_AttackAngle_Start, m_pConfig->nAttackAngleStart},
        {CharacterField_Fight_AttackAngle_End, m_pConfig->nAttackAngleEnd},
        {CharacterField_Fight_AttackChargeTime, m_pConfig->nChargeTime},
        {CharacterField_Fight_AttackDoTime, m_pConfig->nAttackDoTime},
        {CharacterField_Energy_ReduceByAttack, m_pConfig->nReduceEnergy},
    };
    for (const auto& [eField, nGain] : listGain)
        pCharacter->AddPropNum(CPropValue::Gain, eField, nSign * nGain);
}

bool CMateriel::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!CSavedLevel::OnSetDataFromDB(pRecord))
        return false;
    const int32_t nEndurance = GetPropNum(CPropValue::Original, MaterielField_Endurance);
    SetPropNum(CPropValue::Original, MaterielField_Endurance, std::min<int32_t>(nEndurance, m_pConfig->nEndurance));
    return true;
}
